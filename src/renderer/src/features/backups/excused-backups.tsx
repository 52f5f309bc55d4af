/*
 * Lists excused backups in a table: the file, how and when it was excused, and the time of its
 * note. It is a plain view with no state of its own, and shows the rows in the order given. An
 * empty list gives either nothing or an empty message, as showsEmpty says. The heading is passed
 * on to Section, so the caller chooses it.
 */
import { ShieldCheck } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { ExcusedBackupView } from '../../../../shared/answers/backup.ts'
import { EmptyState } from '../../components/notes.tsx'
import { Section, type SectionProps } from '../../components/section.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Instant } from '../../components/values.tsx'
import { FileName } from './file-name.tsx'

export interface ExcusedBackupsProps extends Pick<SectionProps, 'heading'> {
  /**
   * File names are the row keys, so a file may appear once. Each how value also ends a translation
   * key under excused.hows and needs a text there.
   */
  backups: readonly ExcusedBackupView[]
  /** Says that there are none, instead of nothing. */
  showsEmpty?: boolean
}

/**
 * The protected backups that the data are no longer compared with. One that the owner doesn't know
 * tells that somebody changed the data.
 */
export function ExcusedBackups({ backups, showsEmpty = false, heading }: ExcusedBackupsProps) {
  const { t } = useTranslation('backups')
  if (backups.length === 0 && !showsEmpty) return null
  // An empty list gets this far when showsEmpty is set, hence the second test of the length. In a
  // row, a noteAtMs of null gives the waiting text, while 0 would still be shown as a time.
  return (
    <Section title={t('excused.title')} heading={heading} description={t('excused.intro')} flush>
      {backups.length === 0 ? (
        <EmptyState compact icon={<ShieldCheck />} title={t('excused.none')} />
      ) : (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('manifest.file')}</TableHead>
              <TableHead>{t('excused.how')}</TableHead>
              <TableHead>{t('excused.when')}</TableHead>
              <TableHead>{t('excused.noteAt')}</TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {backups.map(({ file, how, atMs, noteAtMs }) => (
              <TableRow key={file}>
                <th
                  scope="row"
                  data-slot="table-cell"
                  className="min-w-32 text-start font-normal whitespace-normal"
                >
                  <FileName>{file}</FileName>
                </th>
                <TableCell className="whitespace-normal">{t(`excused.hows.${how}`)}</TableCell>
                <TableCell>
                  <Instant ms={atMs} />
                </TableCell>
                <TableCell>
                  {noteAtMs === null ? t('excused.noteWaiting') : <Instant ms={noteAtMs} />}
                </TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
      )}
    </Section>
  )
}
