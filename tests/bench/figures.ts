/** One line of the report: what was measured, beside the least that it can cost, from the same run. */
export function print(
  what: string,
  unit: string,
  { taken, floor, of }: { taken: number; floor?: number; of?: string },
): void {
  const beside = floor === undefined ? '' : ` (${of}: ${floor.toFixed(1)} ${unit})`
  console.log(`${what}: ${taken.toFixed(1)} ${unit}${beside}`)
}

export const microseconds = (run: () => unknown) =>
  milliseconds(() => {
    for (let i = 0; i < 10_000; i += 1) run()
  }) / 10

/** The middle one of nine runs, so that neither a cold start nor a busy machine counts. */
export const milliseconds = (run: () => unknown, runs = 9) =>
  middle(
    Array.from({ length: runs }, () => {
      const start = performance.now()
      run()
      return performance.now() - start
    }),
  )

/** The same for what answers later, one run after another. */
export async function millisecondsLater(
  run: (index: number) => Promise<unknown>,
  runs = 9,
): Promise<number> {
  const times: number[] = []
  for (let i = 0; i < runs; i += 1) {
    const start = performance.now()
    await run(i)
    times.push(performance.now() - start)
  }
  return middle(times)
}

export const middle = (times: number[]) =>
  times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)]!
