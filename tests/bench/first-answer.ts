import type { ChildProcess } from 'node:child_process'
import { subscribe } from 'node:diagnostics_channel'

import type { DataMessage } from '../../src/shared/messages.ts'

/** Loaded into the host before its own code: tells when the first answer leaves for the page. */
subscribe('child_process', (created) => {
  const { process: data } = created as { process: ChildProcess }
  data.on('message', (message) => {
    if ((message as DataMessage).type === 'response') process.send?.(Date.now())
  })
})
