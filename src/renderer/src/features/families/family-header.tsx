/*
 * Heads a family's page with the payer's name, phones, payment state and actions. The payer comes
 * from the family handed in, but the state pill and the reminder each read the dues by the payer's
 * id and judge them with moneyStateOf, so the two agree. Until the dues are there neither shows,
 * while the name and the pay button do not wait.
 */
import { Phone as PhoneIcon } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { Family, PayerRow } from '../../../../shared/answers/people.ts'
import { Avatar } from '../../components/avatar.tsx'
import { PageHeader } from '../../components/page-header.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Phone } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { ReminderButton } from '../follow-up/reminder-button.tsx'
import { usePayerDues } from '../payments/money-readings.ts'
import { moneyStateOf } from '../payments/money-state.ts'
import { PayButton } from '../payments/pay-button.tsx'
import { phonesOf } from './person.ts'

export function FamilyHeader({ family }: { family: Family }) {
  const { t } = useTranslation('people')
  const { payer } = family
  const isAdult = payer.kind === 'self'
  return (
    <div className="flex items-center gap-3">
      <Avatar name={payer.name} size="lg" tone={isAdult ? 'warm' : 'gray'} />
      <div className="min-w-0 flex-1">
        <PageHeader
          title={<Bidi>{payer.name}</Bidi>}
          badge={<FamilyState family={family} />}
          subtitle={
            <Pieces className="text-sm">
              {isAdult && t('family.kindSelf')}
              {phonesOf(payer).map((phone, at) => (
                <span key={phone} className="flex items-center gap-2">
                  {at === 0 && <PhoneIcon aria-hidden className="size-3.5" />}
                  <Phone phone={phone} />
                </span>
              ))}
              {payer.nameAlt && <Bidi>{payer.nameAlt}</Bidi>}
            </Pieces>
          }
          actions={
            <>
              <Reminder payer={payer} />
              <PayButton payer={payer} />
            </>
          }
        />
      </div>
    </div>
  )
}

function FamilyState({ family: { payer, students } }: { family: Family }) {
  const { t } = useTranslation('people')
  const dues = usePayerDues(payer.id).data
  // A missing answer must not pass for a clear one, so there is no pill without dues.
  if (!dues) return null
  const state = moneyStateOf(dues)
  if (state !== 'clear') {
    // Late gets the strong tone, any other state that is not clear the softer one. The state's own
    // name completes the text key, so a new state needs a text under family.state.
    const tone = state === 'late' ? 'bad' : 'warn'
    return <StatusPill tone={tone}>{t(`family.state.${state}`)}</StatusPill>
  }
  // Owing nothing counts as clear only if at least one student has an active enrolment. With no
  // students, or only enrolments of another status, this is false and the pill is muted.
  const attends = students.some(({ enrolments }) =>
    enrolments.some(({ status }) => status === 'active'),
  )
  return attends ? (
    <StatusPill tone="ok">{t('family.state.clear')}</StatusPill>
  ) : (
    <StatusPill tone="mute">{t('family.state.none')}</StatusPill>
  )
}

/** A family that owes nothing has nothing to be reminded of. */
function Reminder({ payer }: { payer: PayerRow }) {
  const dues = usePayerDues(payer.id).data
  // Gives undefined without dues and false once they are clear; React draws nothing for either.
  return dues && moneyStateOf(dues) !== 'clear' && <ReminderButton payer={payer} />
}
