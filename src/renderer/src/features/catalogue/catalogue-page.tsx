/*
 * Shows the catalogue in tabs, the current one being named by `?tab=` in the address.
 * `CataloguePage` mounts `CatalogueView` only once there is a catalogue, so the view and its tabs
 * need not handle its absence. The view works out which tabs this user has, picks one and draws
 * its component with the same three props as the others. It also provides `say` through
 * `NoticeContext`, so that a write made inside a tab can have its message shown above the content.
 */
import { useId, useReducer, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useSearchParams } from 'react-router'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { DoneNote, ErrorNote, Loading } from '../../components/notes.tsx'
import { PageHeader } from '../../components/page-header.tsx'
import { CheckboxField } from '../../components/tick-fields.tsx'
import { Button } from '../../components/ui/button.tsx'
import { TabsNav } from '../../components/view-links.tsx'
import { useRead } from '../../lib/readings.ts'
import type { Submission } from '../../lib/submission.ts'
import { useCatalogue, useCatalogueWrite } from './catalogue.ts'
import { GroupsTab } from './groups-tab.tsx'
import { BanksTab, CategoriesTab, ExpenseKindsTab } from './named-lists.tsx'
import { NewButton } from './new-button.tsx'
import { NoticeContext } from './notice.ts'
import { OffersTab } from './offers-tab.tsx'
import { ReasonsTab } from './reasons-tab.tsx'
import { useRights } from './rights.ts'
import { type Tab, tabsOf } from './tabs.ts'
import { TeachersTab } from './teachers-tab.tsx'

export function CataloguePage() {
  const { t } = useTranslation(['catalogue', 'shell'])
  const { data: catalogue, error } = useCatalogue()
  // The catalogue is tested before the error, so one that is already held stays on screen when a
  // later reading fails.
  if (catalogue) return <CatalogueView catalogue={catalogue} />
  return (
    <>
      <PageHeader eyebrow={t('shell:nav.sometimes')} title={t('title')} />
      {error ? <ErrorNote error={error} /> : <Loading />}
    </>
  )
}

/**
 * `satisfies` demands an entry for each `Tab`, so a new tab without a component fails to compile.
 * It also keeps each component's own type, against which the props of `Content` are checked.
 */
const CONTENT = {
  offers: OffersTab,
  groups: GroupsTab,
  teachers: TeachersTab,
  reasons: ReasonsTab,
  categories: CategoriesTab,
  expenseKinds: ExpenseKindsTab,
  banks: BanksTab,
} satisfies Record<Tab, unknown>

function CatalogueView({ catalogue }: { catalogue: Catalogue }) {
  const { t } = useTranslation(['catalogue', 'cash', 'shell', 'teachers'])
  const rights = useRights(catalogue)
  const { data: settings } = useRead('settings.get')
  const [address] = useSearchParams()
  const [showArchived, setShowArchived] = useState(false)

  // Cheques count as off until the settings are read, so the tabs may change once they arrive.
  const tabs = tabsOf(rights.isAdmin, settings?.billing.methods.cheque ?? false)
  // Searched among the tabs this user has, not among all names. A missing name, an unknown one and
  // a tab that is not open to this user all lead to `offers`.
  const tab = tabs.find((name) => name === address.get('tab')) ?? 'offers'
  const Content = CONTENT[tab]
  // Partial, as the remaining tabs carry no number. What is archived is left out of the counts
  // even while the box that shows it is ticked.
  const counts: Partial<Record<Tab, number>> = {
    offers: currentOf(catalogue.offers),
    groups: currentOf(catalogue.groups),
    teachers: currentOf(catalogue.teachers),
    categories: currentOf(catalogue.categories),
  }
  // Written inline so that it can read the current `tab`; whoever calls `say` gives only the text.
  // React keeps the dispatch function the same between renders, so the context value does not
  // change with each message.
  const [notice, say] = useReducer(
    (last: Notice, text: string): Notice => ({ text, tab, number: last.number + 1 }),
    { text: '', tab, number: 0 },
  )
  // Speaks through `onSaved` and not `notice`, because this hook runs above the `NoticeContext`
  // that this component itself provides. The words follow the flag in the answer, not the one that
  // was asked for.
  const mayEdit = useCatalogueWrite(
    'catalogue.setSecretaryMayEdit',
    (enabled: boolean) => ({ enabled }),
    { onSaved: (after) => say(t(after.secretaryMayEdit ? 'rights.nowOn' : 'rights.nowOff')) },
  )

  return (
    <NoticeContext value={say}>
      <PageHeader
        eyebrow={t('shell:nav.sometimes')}
        title={t('title')}
        subtitle={
          !rights.isAdmin && t(rights.catalogue ? 'rights.secretaryOn' : 'rights.secretaryOff')
        }
        actions={
          <>
            {rights.isAdmin && (
              <RightsSwitch enabled={catalogue.secretaryMayEdit} write={mayEdit} />
            )}
            {rights.isAdmin && tab === 'teachers' && (
              <Button asChild variant="outline">
                <Link to="/teacher-pay">{t('teachers:pay.fromCatalogue')}</Link>
              </Button>
            )}
            <NewButton {...{ tab, catalogue, rights }} />
          </>
        }
      />
      <div className="flex flex-wrap items-center gap-x-6 gap-y-3">
        <TabsNav
          label={t('tabs.label')}
          className="grow"
          links={tabs.map((name) => ({
            to: `/catalogue?tab=${name}`,
            label: name === 'expenseKinds' ? t('cash:kinds.tab') : t(`tabs.${name}`),
            current: name === tab,
            replace: true,
            count: counts[name],
          }))}
        />
        <CheckboxField
          label={t('showArchived')}
          checked={showArchived}
          onChange={(event) => setShowArchived(event.target.checked)}
        />
      </div>
      <ErrorNote error={mayEdit.error} />
      {notice.text && notice.tab === tab && <DoneNote key={notice.number}>{notice.text}</DoneNote>}
      <Content {...{ catalogue, rights, showArchived }} />
    </NoticeContext>
  )
}

interface RightsSwitchProps {
  enabled: boolean
  write: Submission<boolean, Catalogue>
}

/** Lets the secretary change the catalogue. It shows what is stored, so it moves with the answer. */
function RightsSwitch({ enabled, write }: RightsSwitchProps) {
  const { t } = useTranslation('catalogue')
  const hintId = useId()
  return (
    <div title={t('rights.switchHint')} className="border-e border-line-strong pe-3">
      <CheckboxField
        role="switch"
        label={t('rights.switch')}
        aria-describedby={hintId}
        aria-busy={write.pending}
        checked={enabled}
        onChange={({ target, nativeEvent }) => {
          // The second click of a double click may come after a quick answer.
          const isSecond = nativeEvent instanceof MouseEvent && nativeEvent.detail > 1
          // `detail` counts clicks in quick succession: the first has 1 and is sent, the second
          // has 2 and is dropped. A switch moved with the keyboard has 0, so it is sent as well.
          if (!isSecond) void write.run(target.checked)
        }}
      />
      <span id={hintId} className="sr-only">
        {t('rights.switchHint')}
      </span>
    </div>
  )
}

/** What the last write did, said on the tab that was shown then. */
interface Notice {
  /**
   * Empty until something has been said, and no note is drawn for it.
   */
  text: string
  /**
   * Compared with the current tab when drawing: moving to another tab hides the note, and coming
   * back lets it show again unless a newer message has replaced it.
   */
  tab: Tab
  /** The same words said again are drawn anew, so that a screen reader says them again. */
  number: number
}

const currentOf = (items: readonly { archived: boolean }[]) =>
  items.filter(({ archived }) => !archived).length
