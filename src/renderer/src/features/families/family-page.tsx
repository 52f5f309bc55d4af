/*
 * Shows the page of one payer, found by the id in the address. FamilyPage turns the address into
 * an id; FamilyView reads the family and hands it, or its payer, to the sections. The catalogue is
 * not waited for, and its error goes to the students section alone. A focus asked for by the page
 * before arrives in the navigation state and is passed to that same section.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronRight } from 'lucide-react'
import { type ReactNode, useEffect } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useLocation, useNavigate, useParams } from 'react-router'

import { ErrorNote, Loading } from '../../components/notes.tsx'
import { PageHeader } from '../../components/page-header.tsx'
import { Alert } from '../../components/ui/alert.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { idInAddress } from '../../lib/address-id.ts'
import { focusOf, usePendingFocus } from '../../lib/pending-focus.ts'
import { reading } from '../../lib/readings.ts'
import { useCatalogue } from '../catalogue/catalogue.ts'
import { ContactsSection } from '../follow-up/contacts-section.tsx'
import { LastContact } from '../follow-up/last-contact.tsx'
import { PaymentsSection } from '../payments/payments-section.tsx'
import { ReceiptsSection } from '../payments/receipts-section.tsx'
import { StatementSection } from '../reports/statement-section.tsx'
import { FamilyHeader } from './family-header.tsx'
import { PayerSection } from './payer-section.tsx'
import { StudentsSection } from './students-section.tsx'

/** Everything about one payer: a family, or an adult who pays for themself. */
export function FamilyPage() {
  const { t } = useTranslation('people')
  // Null stands for an address without a usable id: the page then says so, and no family is read.
  const payerId = idInAddress(useParams().payerId)
  // The key gives each payer a fresh view. Without it, going from /families/3 to /families/4 would
  // keep the same instance, and what was half typed for one payer could show on the other.
  if (payerId !== null) return <FamilyView key={payerId} payerId={payerId} />
  return (
    <NoFamily>
      <Alert variant="destructive">{t('family.badAddress')}</Alert>
    </NoFamily>
  )
}

function FamilyView({ payerId }: { payerId: number }) {
  // useKeepFamily writes the answer of a write under this same query key, so the page shows it
  // without waiting for a new reading.
  const family = useQuery(reading('people.getFamily', { payerId }))
  const catalogue = useCatalogue()
  // Stands above the early returns because hooks must run in the same order at each render. The
  // asked focus is thus taken up while the family is still loading.
  const focusLater = useAskedFocus()

  // Once shown, it outlives a new reading that fails: something may be half typed on it.
  if (!family.data) {
    // No data and no error means that the first reading is still under way.
    if (!family.error) return <Loading />
    return (
      <NoFamily>
        <ErrorNote error={family.error} />
      </NoFamily>
    )
  }
  const { payer } = family.data
  return (
    <>
      <div className="flex flex-col gap-3 pt-1">
        <Breadcrumb>
          <Bidi className="cut">{payer.name}</Bidi>
        </Breadcrumb>
        <FamilyHeader family={family.data} />
      </div>
      <PaymentsSection payer={payer} followUp={<LastContact payer={payer} />} />
      <StudentsSection
        family={family.data}
        catalogueError={catalogue.error}
        focusLater={focusLater}
      />
      <ReceiptsSection payer={payer} />
      <ContactsSection payer={payer} />
      <StatementSection payer={payer} />
      {payer.kind === 'family' && <PayerSection payer={payer} />}
    </>
  )
}

/**
 * The focus that the page before has asked for. It is asked once: coming back to this address, or
 * unlocking the screen on it, must not take the focus again.
 */
function useAskedFocus() {
  const { state, pathname } = useLocation()
  const navigate = useNavigate()
  const asked = focusOf(state)
  const focusLater = usePendingFocus(asked)
  useEffect(() => {
    // Going to the same path without a state replaces the history entry by one that no longer
    // holds the request. Only the pathname is kept, so a query in the address would be dropped
    // here.
    if (asked) void navigate(pathname, { replace: true })
  }, [asked, navigate, pathname])
  return focusLater
}

/**
 * The frame for when there is no payer to name: a bad address, or a first reading that failed. The
 * general title stands where the name would.
 */
function NoFamily({ children }: { children: ReactNode }) {
  const { t } = useTranslation('people')
  return (
    <>
      <Breadcrumb>{t('family.title')}</Breadcrumb>
      <PageHeader title={t('family.title')} />
      {children}
    </>
  )
}

/**
 * The last step is the page itself, so it is marked as current and is not a link.
 */
function Breadcrumb({ children }: { children: ReactNode }) {
  const { t } = useTranslation('people')
  return (
    <nav aria-label={t('family.breadcrumb')} className="text-sm">
      <ol className="flex items-center gap-1.5">
        <li>
          <Link
            to="/families"
            aria-label={t('family.backToList')}
            className="text-ink-2 hover:underline"
          >
            {t('families.title')}
          </Link>
        </li>
        <li aria-hidden className="flex">
          <ChevronRight className="size-3.5 turns text-ink-2" />
        </li>
        <li aria-current="page" className="flex min-w-0 font-medium">
          {children}
        </li>
      </ol>
    </nav>
  )
}
