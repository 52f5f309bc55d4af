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
    const tell = () => toast('error', textOf(refusal))
    // With its form closed meanwhile, what was never noted would pass for noted.
    const isGone = !onPage.current
    if (isGone) tell()
    if (BY_AN_ALARM.includes(refusal.code)) void client.invalidateQueries({ predicate: isStatus })
    if (!answerLost(refusal)) return
    // It may have been made all the same, and the person is sent to the lists to find out. A status
    // that failed too would take the form away, and the next try with it.
    void client.invalidateQueries({ predicate: (one) => !isStatus(one) }).then(() => {
      // A list that can't be read may have taken the form away, and the warning with it.
      const failed = client.getQueryCache().findAll({ type: 'active', predicate: hasFailed })
      if (!isGone && !onPage.current && failed.length > 0) tell()
    })
  }
}

const isStatus = ({ queryKey: [channel] }: Query) => channel === 'app.status'

const hasFailed = ({ state }: Query) => state.status === 'error'
