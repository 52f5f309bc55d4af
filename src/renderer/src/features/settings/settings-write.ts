import { useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'

import type { Settings } from '../../../../shared/answers/core.ts'
import { keyOf } from '../../lib/readings.ts'
import { type Content, sendWrite, useWrite } from '../../lib/write.ts'

type SettingsWrite = Extract<Parameters<typeof useWrite>[0], `settings.set${string}`>

/** Every write of a setting answers all of them, in place of those that the screens show. */
export function useSettingsWrite<Name extends SettingsWrite, Input>(
  channel: Name,
  request: (input: Input) => Content<Name>,
  onSaved?: (settings: Settings, input: Input) => void,
) {
  const client = useQueryClient()
  return useWrite(channel, request, (answer, input: Input) => {
    const settings: Settings = answer
    client.setQueryData(keyOf('settings.get'), settings)
    onSaved?.(settings, input)
  })
}

/** The same for a form that sends several writes, one after another. */
export function useSettingsSend() {
  const client = useQueryClient()
  return useCallback(
    async <Name extends SettingsWrite>(channel: Name, content: Content<Name>) => {
      const settings: Settings = await sendWrite(channel, content)
      client.setQueryData(keyOf('settings.get'), settings)
    },
    [client],
  )
}
