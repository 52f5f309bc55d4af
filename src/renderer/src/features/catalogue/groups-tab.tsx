/*
 * Lists the groups in one table, under a heading for each offer, and opens the dialogs that edit a
 * group, change its teacher or end it. The groups are filtered first and the offers are derived
 * from what is left, so an offer with nothing to show gets no heading. A row opens no dialog
 * itself: it reports the chosen part through onShow. GroupsTab keeps the group's id and that part
 * as one state, from which it renders at most one dialog for the whole table.
 */
import { CalendarX2, GraduationCap, SquarePen } from 'lucide-react'
import { useId } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue, CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import type { Slot } from '../../../../shared/types/rules.ts'
import { RowMenu } from '../../components/row-menu.tsx'
import {
  ArchivedPill,
  Empty,
  GroupHeadRow,
  MenuCell,
  MenuHead,
  PartCard,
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
import { Day } from '../../components/values.tsx'
import { bidiText } from '../../i18n/isolate.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { useByName, useLocalName } from '../../i18n/local-name.ts'
import { useRowDialog } from '../../lib/row-dialog.ts'
import { timeForInput } from '../../lib/typed-values.ts'
import { GroupDialog } from './group-dialog.tsx'
import { GroupEndDialog } from './group-end-dialog.tsx'
import { GroupTeacherDialog } from './group-teacher-dialog.tsx'
import type { CatalogueRights } from './rights.ts'
import type { TabProps } from './tabs.ts'

/**
 * The number of columns, which each offer's heading row is told. It has to follow the table
 * header: six titled columns and the one for the menu make 7.
 */
const COLUMNS = 7

/**
 * Keeps the id and not the group itself, so an open dialog is given the group as it stands in the
 * latest catalogue.
 */
type Shown = { groupId: number; part: 'edit' | 'teacher' | 'end' }

export function GroupsTab({ catalogue, rights, showArchived }: TabProps) {
  const { t } = useTranslation('catalogue')
  const nameOf = useLocalName()
  const byName = useByName()
  // A prefix that belongs to this instance, so ids built from offer ids can't clash with others on
  // the page.
  const tableId = useId()
  const dialog = useRowDialog<Shown>()
  const groups = catalogue.groups.filter(({ archived }) => showArchived || !archived)
  // An offer stays when at least one visible group belongs to it, even if the offer itself is
  // archived. If both groups of an offer are archived and showArchived is false, its heading
  // disappears with them.
  const offers = byName(
    catalogue.offers.filter(({ id }) => groups.some(({ offerId }) => offerId === id)),
    nameOf,
  )
  // Searches all groups and not the filtered ones. A group that has just been archived may leave
  // the table, yet its dialog must still find it. While no dialog is chosen nothing matches, and
  // none is rendered.
  const shown = catalogue.groups.find(({ id }) => id === dialog.what?.groupId)
  const part = dialog.what?.part
  return (
    <PartCard label={t('tabs.groups')}>
      {offers.length === 0 ? (
        <Empty>{t('groups.none')}</Empty>
      ) : (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('groups.name')}</TableHead>
              <TableHead>{t('groups.room')}</TableHead>
              <TableHead>{t('groups.timetable')}</TableHead>
              <TableHead>{t('groups.teacher')}</TableHead>
              <TableHead>{t('groups.end')}</TableHead>
              <TableHead className="text-end">{t('groups.attending')}</TableHead>
              <MenuHead />
            </TableRow>
          </TableHeader>
          {offers.map((offer) => {
            // Labels the table body with its heading row: the same id is set on the heading and
            // named by aria-labelledby, so each offer's rows are announced under its name.
            const headId = `${tableId}-${offer.id}`
            // Has at least one group, because offers were kept on that condition. The count in the
            // heading therefore covers the groups shown and leaves out archived ones that are
            // hidden.
            const held = groups.filter(({ offerId }) => offerId === offer.id)
            // Undefined when no category matches; the heading then shows the count alone.
            const category = catalogue.categories.find(({ id }) => id === offer.categoryId)
            return (
              <TableBody key={offer.id} aria-labelledby={headId}>
                <GroupHeadRow
                  id={headId}
                  columns={COLUMNS}
                  title={<Bidi>{nameOf(offer)}</Bidi>}
                  archived={offer.archived}
                >
                  {category && <Bidi>{nameOf(category)}</Bidi>}
                  {t('offers.groups', { count: held.length })}
                </GroupHeadRow>
                {byName(held, ({ name }) => name).map((group) => (
                  <GroupRow
                    key={group.id}
                    {...{ catalogue, group, rights }}
                    onShow={(chosen) => dialog.show({ groupId: group.id, part: chosen })}
                  />
                ))}
              </TableBody>
            )
          })}
        </Table>
      )}
      {shown && part === 'edit' && (
        <GroupDialog {...{ catalogue, rights }} group={shown} {...dialog.opening} />
      )}
      {shown && part === 'teacher' && (
        <GroupTeacherDialog catalogue={catalogue} group={shown} {...dialog.opening} />
      )}
      {shown && part === 'end' && <GroupEndDialog group={shown} {...dialog.opening} />}
    </PartCard>
  )
}

interface GroupRowProps {
  catalogue: Catalogue
  group: CatalogueGroup
  rights: CatalogueRights
  /**
   * Receives the dialog to open; the parent adds the id of the group, so the row holds no state.
   */
  onShow: (part: Shown['part']) => void
}

function GroupRow({ catalogue, group, rights, onShow }: GroupRowProps) {
  const { t } = useTranslation('catalogue')
  // Archived teachers are searched too, so a group keeps showing the name of its teacher. With no
  // match the cell shows the text for none.
  const teacher = catalogue.teachers.find(({ id }) => id === group.teacherId)
  // Kept apart from the other entries because it depends on rights.groupEnd. Without that right
  // the second part of the menu is passed as an empty list, while editing and changing the teacher
  // stay available.
  const ending = { label: t('groups.menu.end'), icon: <CalendarX2 />, run: () => onShow('end') }
  return (
    <TableRow className={rowLook(group.archived)}>
      <TableCell className="whitespace-normal">
        <span className="flex items-center gap-2">
          <Bidi className="font-semibold">{group.name}</Bidi>
          <ArchivedPill archived={group.archived} />
        </span>
      </TableCell>
      <TableCell className="whitespace-normal">
        {group.room ? <Bidi>{group.room}</Bidi> : <span className="text-ink-3">–</span>}
      </TableCell>
      <TableCell>
        <GroupTimetable slots={group.slots} />
      </TableCell>
      <TableCell className="whitespace-normal">
        {teacher ? <Bidi>{teacher.name}</Bidi> : t('none')}
      </TableCell>
      <TableCell>{group.lastDate ? <Day date={group.lastDate} /> : t('noneFeminine')}</TableCell>
      <TableCell className="text-end">
        <Ltr>{group.attending}</Ltr>
      </TableCell>
      <MenuCell>
        <RowMenu
          label={t('groups.menu.label', { name: bidiText(group.name) })}
          groups={[
            {
              items: [
                {
                  label: t('groups.menu.edit'),
                  icon: <SquarePen />,
                  run: () => onShow('edit'),
                },
                {
                  label: t('groups.menu.teacher'),
                  icon: <GraduationCap />,
                  run: () => onShow('teacher'),
                },
              ],
            },
            { items: rights.groupEnd ? [ending] : [] },
          ]}
        />
      </MenuCell>
    </TableRow>
  )
}

/**
 * Writes one line for each lesson, in the order in which the slots arrive; nothing is sorted here.
 */
function GroupTimetable({ slots }: { slots: readonly Slot[] }) {
  const { t } = useTranslation('catalogue')
  if (slots.length === 0) return <span className="text-ink-3">{t('groups.noSlot')}</span>
  // A slot has no id, and these lines hold no state that a changed index could mix up, so the
  // index will do as key. The cast to 1 only satisfies the typed translation keys: weekday 3 still
  // reads weekdaysShort.3. Ltr keeps the start before the end in a right-to-left language.
  return slots.map(({ weekday, startMin, endMin }, at) => (
    <div key={at}>
      {t(`weekdaysShort.${weekday as 1}`)}{' '}
      <Ltr>
        {timeForInput(startMin)}–{timeForInput(endMin)}
      </Ltr>
    </div>
  ))
}
