/*
 * Shows the reasons of the catalogue in one card for each use, with a dialog to change one of
 * them. The list is filtered and sorted once, then divided among the cards, which keep that order.
 * A click in a card passes the id of the reason up to the tab, which holds the single dialog for
 * all cards. Without the right to change the catalogue no handler is passed down, and the cards
 * leave out their menu column.
 */
import { useTranslation } from 'react-i18next'

import type { CatalogueReason } from '../../../../shared/answers/catalogue.ts'
import { REASON_USES, type ReasonUse } from '../../../../shared/types/limits.ts'
import { Section } from '../../components/section.tsx'
import {
  ArchivedPill,
  EditButton,
  Empty,
  MenuCell,
  MenuHead,
  NameLines,
  rowLook,
} from '../../components/table-parts.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { formatPercent } from '../../i18n/formats.ts'
import { Ltr } from '../../i18n/isolated.tsx'
import { useByName, useLocalName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { useRowDialog } from '../../lib/row-dialog.ts'
import { ReasonDialog } from './reason-dialog.tsx'
import type { TabProps } from './tabs.ts'

/** The reasons by what they explain; those for a lower price hold more and stand first. */
export function ReasonsTab({ catalogue, rights, showArchived }: TabProps) {
  const { t } = useTranslation('catalogue')
  const byName = useByName()
  const nameOf = useLocalName()
  // Holds the id of the row, not the reason itself, so the dialog shows the reason as the current
  // catalogue has it.
  const dialog = useRowDialog<number>()
  // Archived reasons are left out unless asked for, and the rest are sorted by the name shown in
  // the current language.
  const reasons = byName(
    catalogue.reasons.filter(({ archived }) => showArchived || !archived),
    nameOf,
  )
  // The search covers the whole catalogue, not the filtered list: a reason that has just been
  // archived is still found while archived ones are hidden.
  const changed = catalogue.reasons.find(({ id }) => id === dialog.what)
  // On wide screens the first card spans two rows of the grid and the others stand beside it, so
  // the look depends on the order of REASON_USES.
  return (
    <section
      aria-label={t('tabs.reasons')}
      tabIndex={-1}
      className="grid items-start gap-4 lg:grid-cols-2 lg:*:first:row-span-2"
    >
      {REASON_USES.map((use) => (
        <ReasonsCard
          key={use}
          use={use}
          reasons={reasons.filter((reason) => reason.use === use)}
          onEdit={rights.catalogue ? dialog.show : undefined}
        />
      ))}
      {changed && <ReasonDialog reason={changed} {...dialog.opening} />}
    </section>
  )
}

interface ReasonsCardProps {
  use: ReasonUse
  reasons: readonly CatalogueReason[]
  /**
   * Undefined when the person may not change reasons.
   */
  onEdit: ((reasonId: number) => void) | undefined
}

/**
 * The heading row and the body rows test the same two conditions, the use and onEdit. They must
 * stay alike, or the cells no longer stand under their headings.
 */
function ReasonsCard({ use, reasons, onEdit }: ReasonsCardProps) {
  const { t } = useTranslation('catalogue')
  const nameOf = useLocalName()
  // A use without reasons keeps its card and says that there are none.
  return (
    <Section title={t(`reasons.uses.${use}`)} description={t(`reasons.usesHint.${use}`)} flush>
      {reasons.length === 0 ? (
        <Empty>{t('reasons.none')}</Empty>
      ) : (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('reasons.label')}</TableHead>
              {use === 'price' && (
                <TableHead className="text-end">{t('reasons.suggestion')}</TableHead>
              )}
              {onEdit && <MenuHead />}
            </TableRow>
          </TableHeader>
          <TableBody>
            {reasons.map((reason) => (
              <TableRow key={reason.id} className={rowLook(reason.archived)}>
                <TableCell className="whitespace-normal">
                  <NameLines item={reason}>
                    <ArchivedPill archived={reason.archived} />
                  </NameLines>
                </TableCell>
                {use === 'price' && (
                  <TableCell className="text-end">
                    <Suggestion reason={reason} />
                  </TableCell>
                )}
                {onEdit && (
                  <MenuCell>
                    <EditButton name={nameOf(reason)} onClick={() => onEdit(reason.id)} />
                  </MenuCell>
                )}
              </TableRow>
            ))}
          </TableBody>
        </Table>
      )}
    </Section>
  )
}

/**
 * The amount is looked at first, then the percentage. Both are compared with null, so a zero would
 * be shown as a value and not as missing.
 */
function Suggestion({ reason: { suggestC, suggestBp } }: { reason: CatalogueReason }) {
  const { t } = useTranslation('catalogue')
  if (suggestC !== null) return <Money centimes={suggestC} />
  if (suggestBp !== null) return <Ltr>{formatPercent(suggestBp)}</Ltr>
  return <span className="text-ink-3">{t('noneFeminine')}</span>
}
