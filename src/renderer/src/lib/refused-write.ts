import { type Query, useQueryClient } from '@tanstack/react-query'

import type { ErrorCode } from '../../../shared/errors.ts'
import { answerLost, isAppError } from './call.ts'
import { useOnPage } from './on-page.ts'
import { toast } from './toast.ts'
import { useErrorText } from './use-error-text.ts'

/** No event tells of these alarms, and the way out of each is in its band. */
const BY_AN_ALARM: readonly ErrorCode[] = ['clock_behind', 'date_gap', 'chain_broken']

/** Gives the step that follows every refusal of a write, whatever its screen does besides. */
export function useRefusedWrite() {
  const client = useQueryClient()
  const onPage = useOnPage()
  const textOf = useErrorText()
  return (refusal: unknown) => {
    if (!isAppError(refusal) || !refusal.ofWrite) return
    // It may have been made all the same, and the person is sent to the lists to find out. A status
    // that failed too would take the form away, and the next try with it.
    if (answerLost(refusal)) void client.invalidateQueries({ predicate: (one) => !isStatus(one) })
    if (BY_AN_ALARM.includes(refusal.code)) void client.invalidateQueries({ predicate: isStatus })
    // With its form closed meanwhile, what was never noted would pass for noted.
    if (!onPage.current || isDialogFading()) toast('error', textOf(refusal))
  }
}

const isStatus = ({ queryKey: [channel] }: Query) => channel === 'app.status'

const isDialogFading = () => document.querySelector('[role="dialog"][data-closed]') !== null
