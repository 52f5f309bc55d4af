/*
 * Shows a short table of families to remind about unpaid money, with how long they have been late,
 * the sum, the last contact and a button for the reminder. The unpaid answer goes through
 * toRemind, which puts each family in one place and in order of urgency, and the first few become
 * rows. The rows read nothing for themselves: they work from their entry and from the day given in
 * the same answer. The full list is behind the card's link.
 */
import { Clock } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { UnpaidPayer } from '../../../../shared/answers/dues.ts'
import { Avatar } from '../../components/avatar.tsx'
import { NameList } from '../../components/name-list.tsx'
import { EmptyState } from '../../components/notes.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { StatusPill } from '../../components/status.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Day } from '../../components/values.tsx'
import { bidiText } from '../../i18n/isolate.ts'
import { Bidi } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { ReminderButton } from '../follow-up/reminder-button.tsx'
import { useUnpaid } from '../payments/money-readings.ts'
import { HomeCard } from './home-card.tsx'
import { type RemindEntry, toRemind } from './secretary-day.ts'

/**
 * Cuts the list after it is ordered: with 2 families that promised to pay today and 7 others late,
 * the 2 and the first 3 of the late ones are shown.
 */
const REMIND_SHOWN = 5

/** The families to call first. */
export function RemindToday() {
  const { t } = useTranslation('shell')
  const { data: unpaid, error } = useUnpaid()
  // An error wins over data still held from before, so old debts are not shown beside it.
  // Undefined means not known, while an empty list means that nobody is to be reminded and gets
  // its own message.
  const entries = unpaid && !error ? toRemind(unpaid) : undefined
  return (
    <HomeCard title={t('home.remind.title')} to="/unpaid" link={t('home.remind.all')} error={error}>
      {entries &&
        (entries.length === 0 ? (
          <EmptyState compact icon={<Clock />} title={t('home.remind.none')}>
            {t('home.remind.noneHint')}
          </EmptyState>
        ) : (
          <Table className="[--amount-width:8ch]">
            <TableHeader>
              <TableRow>
                <TableHead>{t('home.remind.family')}</TableHead>
                <TableHead>{t('home.remind.since')}</TableHead>
                <TableHead className="text-end">{t('home.remind.amount')}</TableHead>
                <TableHead className="ps-4">{t('home.remind.contact')}</TableHead>
                <TableHead className="w-0">
                  <span className="sr-only">{t('home.remind.actions')}</span>
                </TableHead>
              </TableRow>
            </TableHeader>
            <TableBody>
              {entries.slice(0, REMIND_SHOWN).map((entry) => (
                <FamilyRow key={entry.family.payer.id} entry={entry} today={unpaid!.today} />
              ))}
            </TableBody>
          </Table>
        ))}
    </HomeCard>
  )
}

/**
 * `today` comes with the unpaid answer, the same day toRemind compares promises with. Taking it
 * from elsewhere could put a family first without the pill that says why.
 */
function FamilyRow({ entry: { family, late }, today }: { entry: RemindEntry; today: string }) {
  const { t } = useTranslation(['shell', 'people'])
  // The sum is that of the entry toRemind kept. A family with 200_00 late and 50_00 due soon has
  // one row, showing 200_00 and the date it is late since; the two are not added up. For a family
  // that is only due soon, lateSince is not shown.
  const { payer, studentNames, lateSince, totalC } = family
  return (
    <TableRow>
      <TableCell className="whitespace-normal">
        <Link to={`/families/${payer.id}`} className="group flex items-center gap-3">
          <Avatar name={payer.name} tone="gray" />
          <span className="flex flex-col">
            <span className="font-semibold group-hover:underline">
              <Bidi>{payer.name}</Bidi>
            </span>
            <span className="text-sm text-ink-2">
              <NameList names={studentNames} />
            </span>
          </span>
        </Link>
      </TableCell>
      <TableCell>
        {late ? (
          <StatusPill tone="bad">
            <Day date={lateSince} />
          </StatusPill>
        ) : (
          <StatusPill tone="warn">{t('home.remind.dueSoon')}</StatusPill>
        )}
      </TableCell>
      <TableCell className="text-end">
        <Money centimes={totalC} className="font-semibold" />
      </TableCell>
      <TableCell className="ps-4">
        <LastContact family={family} today={today} />
      </TableCell>
      <TableCell>
        <ReminderButton
          payer={payer}
          size="sm"
          aria-label={`${t('people:family.reminder')} ${bidiText(payer.name)}`}
        />
      </TableCell>
    </TableRow>
  )
}

/** A promise counts more than what was said last. */
function LastContact({ family, today }: { family: UnpaidPayer; today: string }) {
  const { t } = useTranslation(['shell', 'followup'])
  const { promisedOn, promiseBroken, lastContact } = family
  // Tested first, so a promise for today hides both a broken one and the last contact. It matches
  // the rule that moves these families to the top.
  if (promisedOn === today) {
    return (
      <StatusPill plain tone="attn">
        {t('home.remind.promisedToday')}
      </StatusPill>
    )
  }
  // A broken promise is told even if there was a later contact, whose outcome then stays unseen
  // here.
  if (promiseBroken) {
    return (
      <StatusPill plain tone="bad">
        {t('home.remind.broken')}
      </StatusPill>
    )
  }
  // The dash is for the eye only; a screen reader gets the words instead.
  if (!lastContact) {
    return (
      <>
        <span aria-hidden>—</span>
        <span className="sr-only">{t('home.remind.noContact')}</span>
      </>
    )
  }
  // The outcome is part of the translation key, so each possible outcome needs a text under
  // `followup:outcome`.
  return (
    <Pieces className="w-max text-sm">
      {t(`followup:outcome.${lastContact.outcome}`)}
      <Day date={lastContact.on} />
    </Pieces>
  )
}
