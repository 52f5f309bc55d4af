/*
 * Lists the catalogue's teachers in a table sorted by name, with their phone and groups, and opens
 * the edit dialog for a chosen row. The rows are worked out from the catalogue at each render;
 * what is remembered is the id of the row whose dialog was asked for. The edit button stores that
 * id, the teacher is looked up from it, and one dialog below the table serves all rows.
 */
import { useTranslation } from 'react-i18next'

import type { CatalogueTeacher } from '../../../../shared/answers/catalogue.ts'
import { Avatar } from '../../components/avatar.tsx'
import { NameList } from '../../components/name-list.tsx'
import {
  ArchivedPill,
  EditButton,
  Empty,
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
import { Phone } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useByName } from '../../i18n/local-name.ts'
import { useRowDialog } from '../../lib/row-dialog.ts'
import { TermsDialog } from '../teachers/terms-dialog.tsx'
import type { TabProps } from './tabs.ts'
import { TeacherDialog } from './teacher-dialog.tsx'

export function TeachersTab({ catalogue, rights, showArchived }: TabProps) {
  const { t } = useTranslation('catalogue')
  const byName = useByName()
  const dialog = useRowDialog<number>()
  // The notice for an empty list depends on this filtered list, so a catalogue with nothing but
  // archived teachers shows it as long as showArchived is off.
  const teachers = byName(
    catalogue.teachers.filter(({ archived }) => showArchived || !archived),
    ({ name }) => name,
  )
  // Archived groups are left out whatever showArchived says. They are sorted while they are still
  // objects and reduced to their names afterwards. This runs through all groups once for each row.
  const groupsOf = (teacher: CatalogueTeacher) =>
    byName(
      catalogue.groups.filter(({ teacherId, archived }) => teacherId === teacher.id && !archived),
      ({ name }) => name,
    ).map(({ name }) => name)
  // Searched in the whole catalogue and not in the filtered rows: a teacher who has just been
  // archived may leave the table, but is still found here, so the dialog is not unmounted by that.
  const changed = catalogue.teachers.find(({ id }) => id === dialog.what)
  return (
    <PartCard label={t('tabs.teachers')}>
      {teachers.length === 0 ? (
        <Empty>{t('teachers.none')}</Empty>
      ) : (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('teachers.name')}</TableHead>
              <TableHead>{t('teachers.phone')}</TableHead>
              <TableHead>{t('teachers.groups')}</TableHead>
              {rights.catalogue && <MenuHead />}
            </TableRow>
          </TableHeader>
          <TableBody>
            {teachers.map((teacher) => {
              const groups = groupsOf(teacher)
              // The menu cell must follow the same condition as its heading above, or the columns
              // would no longer match. The terms dialog sits inside that cell, so it needs the
              // catalogue right as well as the admin's.
              return (
                <TableRow key={teacher.id} className={rowLook(teacher.archived)}>
                  <TableCell className="whitespace-normal">
                    <span className="flex items-center gap-3">
                      <Avatar name={teacher.name} tone="gray" size="sm" />
                      <Bidi className={teacher.archived ? '' : 'font-semibold'}>
                        {teacher.name}
                      </Bidi>
                      <ArchivedPill archived={teacher.archived} />
                    </span>
                  </TableCell>
                  <TableCell>
                    {teacher.phone ? (
                      <Phone phone={teacher.phone} />
                    ) : (
                      <span className="text-ink-3">–</span>
                    )}
                  </TableCell>
                  <TableCell className="whitespace-normal">
                    {groups.length > 0 ? (
                      <NameList names={groups} />
                    ) : (
                      <span className="text-ink-3">{t('none')}</span>
                    )}
                  </TableCell>
                  {rights.catalogue && (
                    <MenuCell>
                      {rights.isAdmin && <TermsDialog {...{ catalogue, teacher }} />}
                      <EditButton name={teacher.name} onClick={() => dialog.show(teacher.id)} />
                    </MenuCell>
                  )}
                </TableRow>
              )
            })}
          </TableBody>
        </Table>
      )}
      {changed && <TeacherDialog teacher={changed} {...dialog.opening} />}
    </PartCard>
  )
}
