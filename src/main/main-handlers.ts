import type { DesktopShell } from '../shell/shell.ts'
import type { Additions, MainHandlers } from './ipc.ts'

/** Everything that the host answers itself. */
export function mainHandlers(shell: DesktopShell): {
  handlers: MainHandlers
  additions: Additions
} {
  return {
    handlers: {
      'followUp.copyReminder': async ({ payerId, language }, { ask }) => {
        const { text } = await ask('followUp.reminder', { payerId, language })
        await shell.putOnClipboard(text)
        return {}
      },
    } as unknown as MainHandlers,
    additions: {},
  }
}
