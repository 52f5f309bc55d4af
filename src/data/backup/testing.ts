import { newId, openCentre, type TestCentre } from '../testing.ts'

/** Makes entries that say nothing, so that the chain grows. */
export function writeEntries(centre: TestCentre, count = 1): void {
  for (let i = 0; i < count; i += 1) {
    const nothing = () => {}
    centre.service.write({ kind: 'test', clientId: newId(), request: null }, nothing, nothing)
  }
}

/** A centre with an entry, so that there is something to lose. */
export function openBusyCentre(options?: Parameters<typeof openCentre>[0]): TestCentre {
  const centre = openCentre(options)
  writeEntries(centre)
  return centre
}
