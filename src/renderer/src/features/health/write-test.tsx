/*
 * Starts, follows and stops a run of test writes, and shows the last confirmed number beside the
 * one found at the start. The state lives in one cached reading: the answers to start and stop are
 * written into it, and the card draws from there. Starting passes through a warning dialog, while
 * stopping asks nothing. The button is for administrators; others see the figures.
 */
import { useQueryClient } from '@tanstack/react-query'
import { Activity, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { WriteTestStatus } from '../../../../shared/answers/core.ts'
import { grouped } from '../../../../shared/formats.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { CatalogueDialog, FormButtons } from '../../components/catalogue-dialog.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { useIsAdmin } from '../../lib/app-status.ts'
import { call } from '../../lib/call.ts'
import { keyOf, useRead } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'
import { HealthCard, HealthFact, HealthFacts } from './health-card.tsx'

const REFRESH_EVERY_MS = 1000
/** The data process ends a run by itself after that many entries. */
const ROWS_PER_RUN = 1800

/** Proves on this PC that a confirmed write outlives a power cut. */
export function WriteTest() {
  const { t } = useTranslation('health')
  const isAdmin = useIsAdmin()
  const client = useQueryClient()
  // Writing an answer under the reading's own key updates the pill, the button and the figures
  // without waiting for another reading. After a start it also brings in running, which sets off
  // the repeat below.
  const keep = (status: WriteTestStatus) =>
    client.setQueryData(keyOf('health.writeTestStatus'), status)
  const { data: status, error } = useRead('health.writeTestStatus', {
    // Reads again each second while the last status is running. The first status that says
    // otherwise ends the repeat, also when the run stopped by itself.
    every: (last) => (last?.running ? REFRESH_EVERY_MS : undefined),
  })
  // Whether the warning dialog is open. The card's button opens it unless a run is known to be
  // going, so also while the status is still loading.
  const [asks, setAsks] = useState(false)
  // No size is sent: ROWS_PER_RUN only fills the sentence in the dialog, so it has to be kept
  // equal to the data process's limit by hand.
  const start = useAction(
    () => call('health.writeTestStart', {}),
    (answer) => {
      keep(answer)
      // The answer closes the dialog; an error is shown inside it, next to the button for another
      // try.
      setAsks(false)
    },
  )
  const stop = useAction(() => call('health.writeTestStop', {}), keep)
  return (
    <HealthCard
      title={t('writeTest.title')}
      icon={<Activity />}
      pill={
        status && {
          tone: status.running ? 'info' : 'mute',
          text: t(status.running ? 'writeTest.running' : 'writeTest.stopped'),
        }
      }
      foot={
        <>
          <span className="paragraph">{t('writeTest.how')}</span>
          {isAdmin && (
            // One button for both, so that the focus stays where the person acts.
            <ActionButton
              variant="outline"
              size="sm"
              pending={stop.pending}
              onClick={() => (status?.running ? void stop.run() : setAsks(true))}
            >
              {t(status?.running ? 'writeTest.stop' : 'writeTest.start')}
            </ActionButton>
          )}
        </>
      }
    >
      <p className="paragraph text-ink-2">{t('writeTest.intro')}</p>
      <ErrorNote error={error ?? stop.error} />
      {status && (
        <HealthFacts>
          <HealthFact label={t('writeTest.lastConfirmed')}>
            <Ltr className="font-bold tabular-nums">{status.lastConfirmed}</Ltr>
          </HealthFact>
          <HealthFact label={t('writeTest.foundAtStart')}>
            <Ltr className="tabular-nums">{status.foundAtStart}</Ltr>
          </HealthFact>
        </HealthFacts>
      )}
      <CatalogueDialog
        icon={<TriangleAlert />}
        tone="warn"
        title={t('writeTest.confirm.title')}
        open={asks}
        onOpenChange={(open) => {
          // Drops the error of an earlier attempt, which would otherwise still stand there at the
          // next opening. The card's button opens the dialog through setAsks alone, so the
          // clearing has to happen on closing.
          start.reset()
          setAsks(open)
        }}
      >
        <p className="paragraph">
          <Sentence
            text={t('writeTest.confirm.body')}
            parts={{ count: <Ltr className="font-bold">{grouped(ROWS_PER_RUN)}</Ltr> }}
          />
        </p>
        <ErrorNote error={start.error} />
        <FormButtons>
          <ActionButton pending={start.pending} onClick={() => void start.run()}>
            {t('writeTest.start')}
          </ActionButton>
        </FormButtons>
      </CatalogueDialog>
    </HealthCard>
  )
}
