/*
 * Shows the settings group that the address asks for and keeps those opened earlier mounted. Group
 * and section are derived from the query on each render, so following a link is enough to switch.
 * Through the context the groups learn what is current and get a function to report their counts
 * of changes, which come back as marks in the menu.
 */
import { type ReactNode, useCallback, useLayoutEffect, useMemo, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'

import { useIsAdmin } from '../../lib/app-status.ts'
import { AccountsSection } from './accounts/accounts-section.tsx'
import { type GroupId, GROUPS, groupOf, sectionOf } from './address.ts'
import { CentreSection } from './centre/centre-section.tsx'
import { GroupsContext, SettingsGroup } from './group.tsx'
import { BillingSection } from './months/billing-section.tsx'
import { FollowUpSection } from './months/follow-up-section.tsx'
import { PaymentMethodsSection } from './months/payments-section.tsx'
import { PrintersSection } from './receipts/printers-section.tsx'
import { ReceiptStartSection } from './receipts/receipt-start-card.tsx'
import { SettingsFrame } from './settings-frame.tsx'

/**
 * Built once for the module: when the page renders again, React meets the same elements and can
 * skip the sections unless their own state or context changed.
 */
const CONTENT: Record<GroupId, ReactNode> = {
  centre: <CentreSection />,
  receipts: (
    <>
      <PrintersSection />
      <ReceiptStartSection />
    </>
  ),
  months: (
    <>
      <BillingSection />
      <PaymentMethodsSection />
      <FollowUpSection />
    </>
  ),
  accounts: <AccountsSection />,
}

/** One group at a time. Those already opened stay behind it, with what was typed in them. */
export function SettingsPage() {
  const { t } = useTranslation('settings')
  const { search } = useLocation()
  const isAdmin = useIsAdmin()
  const current = groupOf(search, isAdmin)
  const target = sectionOf(search)
  const [opened, setOpened] = useState<readonly GroupId[]>([current])
  // Setting state while rendering makes React render again before anything is shown, so a newly
  // chosen group is there at once. The includes test ends the loop: ["centre"] with "months"
  // current becomes ["centre", "months"], and the next pass adds nothing.
  if (!opened.includes(current)) setOpened([...opened, current])

  // A group with a count of 0 gets no mark in the menu, just like one that has not reported.
  const [changes, setChanges] = useState<Partial<Record<GroupId, number>>>({})
  // Returns the known object when the count is the same, so a repeated report causes no further
  // update. Its identity is stable, which lets effects depend on it.
  const report = useCallback(
    (id: GroupId, count: number) =>
      setChanges((known) => (known[id] === count ? known : { ...known, [id]: count })),
    [],
  )
  // Kept the same while only the counts change; otherwise each report would render every reader of
  // the context again.
  const groups = useMemo(() => ({ current, target, report }), [current, target, report])

  useLayoutEffect(() => {
    // A section that was asked for comes into view by itself, once it is read.
    if (!target) window.scrollTo(0, 0)
  }, [current, target])

  const subtitles: Record<GroupId, string> = {
    centre: t('centre.intro'),
    receipts: t('receipts.intro'),
    months: t('months.intro'),
    accounts: t(isAdmin ? 'accounts.introAdmin' : 'accounts.intro'),
  }
  return (
    <SettingsFrame current={current} changed={GROUPS.filter((id) => changes[id])}>
      <GroupsContext value={groups}>
        {GROUPS.filter((id) => opened.includes(id)).map((id) => (
          <SettingsGroup
            key={id}
            id={id}
            title={t(`${id}.title`)}
            subtitle={subtitles[id]}
            titled={id === 'months'}
          >
            {CONTENT[id]}
          </SettingsGroup>
        ))}
      </GroupsContext>
    </SettingsFrame>
  )
}
