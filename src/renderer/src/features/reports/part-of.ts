/**
 * How many per cent a part is, rounded half up. Null where no share can be told: the whole is
 * nothing, or the part was taken back.
 */
export function partOf(partC: number, wholeC: number): number | null {
  if (wholeC <= 0 || partC < 0) return null
  return Math.min(Math.floor((200 * partC + wholeC) / (2 * wholeC)), 100)
}
