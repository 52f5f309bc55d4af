import type { ChildProcess } from 'node:child_process'

import type { DataMessage } from '../../src/shared/messages.ts'

/**
 * Loaded into the host before its own code: tells when the first answer leaves for the page. It
 * travels as text, so that the built program doesn't pay for reading TypeScript.
 */
export const FIRST_ANSWER = `data:text/javascript,${encodeURIComponent(`(${String(tell)})()`)}`

function tell(): void {
  process.getBuiltinModule('node:diagnostics_channel').subscribe('child_process', (created) => {
    const { process: data } = created as { process: ChildProcess }
    data.on('message', (message) => {
      if ((message as DataMessage).type === 'response') process.send?.(Date.now())
    })
  })
}
