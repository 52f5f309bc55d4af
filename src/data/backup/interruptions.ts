/*
 * Replaces functions of node:fs and the exec of DatabaseSync by wrappers while the work runs, and
 * puts them back even when it throws. The replacement holds for the whole process, so two runs
 * must not overlap.
 */
import fs from 'node:fs'
import { syncBuiltinESMExports } from 'node:module'
import { DatabaseSync } from 'node:sqlite'

type AnyFunction = (...values: unknown[]) => unknown

const CHANGES_TO_FILES = [
  'openSync',
  'writeSync',
  'fsyncSync',
  'renameSync',
  'unlinkSync',
  'rmSync',
  'mkdirSync',
  'utimesSync',
  'open',
  'write',
  'fsync',
] as const

/** Runs some work and steps in before each thing that it does to the disk, itself or by SQLite. */
export async function atEachStep(work: () => Promise<unknown>, stepIn: () => void): Promise<void> {
  const undo: (() => void)[] = []
  let steppingIn = false
  const watch = (owner: object, name: string) => {
    const functions = owner as Record<string, AnyFunction>
    const original = functions[name]!
    functions[name] = function (this: unknown, ...values) {
      // What stepIn does to files passes through the same wrappers, and would call it again
      // without end.
      if (!steppingIn) {
        steppingIn = true
        stepIn()
        steppingIn = false
      }
      return original.apply(this, values)
    }
    undo.push(() => (functions[name] = original))
  }
  for (const name of CHANGES_TO_FILES) watch(fs, name)
  watch(DatabaseSync.prototype, 'exec')
  // Named imports from node:fs see the replacements only after this.
  syncBuiltinESMExports()
  try {
    await work()
  } finally {
    for (const step of undo) step()
    syncBuiltinESMExports()
  }
}
