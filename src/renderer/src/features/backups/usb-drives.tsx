/*
 * Shows the drives known to the centre in a table, and lets an admin add one or forget one. The
 * section owns what outlives a row: the open state of the add dialog, the last refusal, and the
 * title that can take the focus. Each row sends its own request to forget its drive and reports a
 * refusal upwards. A forgotten drive leaves the table through the refreshed 'backup.status', which
 * reaches the section as new drives, so nothing is removed from the list by hand.
 */
import { Info, Plus, Usb, X } from 'lucide-react'
import { type RefObject, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { DriveStatus } from '../../../../shared/answers/backup.ts'
import { KindMark } from '../../components/kind-mark.tsx'
import { EmptyState, ErrorNote } from '../../components/notes.tsx'
import { RowMenu } from '../../components/row-menu.tsx'
import { Section } from '../../components/section.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Button } from '../../components/ui/button.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Instant } from '../../components/values.tsx'
import { bidiText } from '../../i18n/isolate.ts'
import { Bidi } from '../../i18n/isolated.tsx'
import { useIsAdmin } from '../../lib/app-status.ts'
import { call } from '../../lib/call.ts'
import { useRefresh } from '../../lib/readings.ts'
import { useSubmission } from '../../lib/submission.ts'
import { AddDriveDialog } from './add-drive-dialog.tsx'
import { passFocus } from './pass-focus.ts'

/**
 * Undefined and empty are two cases: before the reading neither the table nor the empty state is
 * drawn, so nobody is told that there are no drives while that isn't known yet.
 */
export interface UsbDrivesProps {
  /** Missing until they have been read. */
  drives: readonly DriveStatus[] | undefined
}

/** The drives that take a copy of each backup out of the centre. */
export function UsbDrives({ drives }: UsbDrivesProps) {
  const { t } = useTranslation('backups')
  const isAdmin = useIsAdmin()
  // Handed to every row as the place for the focus, because the title stays when a row goes.
  const title = useRef<HTMLHeadingElement>(null)
  const [adds, setAdds] = useState(false)
  // One refusal for the whole table, shown under it. The latest try of any row replaces or clears
  // it.
  const [refusal, setRefusal] = useState<unknown>()
  return (
    <Section
      title={t('usb.title')}
      titleRef={title}
      flush
      actions={
        isAdmin && (
          <Button type="button" variant="outline" size="sm" onClick={() => setAdds(true)}>
            <Plus />
            {t('usb.add')}
          </Button>
        )
      }
      footer={
        <div className="flex gap-2 text-sm text-ink-2">
          <Info aria-hidden className="mt-px shrink-0" />
          <p className="paragraph">{t('usb.intro')}</p>
        </div>
      }
    >
      {drives?.length === 0 && (
        <EmptyState compact icon={<Usb />} title={t('usb.none')}>
          {isAdmin && t('usb.noneHint')}
        </EmptyState>
      )}
      {drives && drives.length > 0 && (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('usb.label')}</TableHead>
              <TableHead>{t('usb.state')}</TableHead>
              <TableHead>{t('usb.lastCopy')}</TableHead>
              {isAdmin && (
                <TableHead className="w-0">
                  <span className="sr-only">{t('usb.action')}</span>
                </TableHead>
              )}
            </TableRow>
          </TableHeader>
          <TableBody>
            {drives.map((drive) => (
              <DriveRow key={drive.driveId} drive={drive} title={title} onRefusal={setRefusal} />
            ))}
          </TableBody>
        </Table>
      )}
      <div className="px-4 pb-3 empty:hidden">
        <ErrorNote error={refusal} />
      </div>
      <AddDriveDialog open={adds} onOpenChange={setAdds} />
    </Section>
  )
}

/**
 * The row gets the setter of the section's refusal as onRefusal, so calling it without an argument
 * stores undefined and takes the note away.
 */
interface DriveRowProps {
  drive: DriveStatus
  /** Of the section, for somebody whose row goes. */
  title: RefObject<HTMLElement | null>
  /** Told nothing when another try begins. */
  onRefusal: (refusal?: unknown) => void
}

function DriveRow({
  drive: { driveId, label, present, lastCopyAtMs },
  title,
  onRefusal,
}: DriveRowProps) {
  const { t } = useTranslation('backups')
  // Must give the same answer as in UsbDrives, which draws the head of the menu column by it;
  // otherwise the rows and the head would differ in their number of cells.
  const isAdmin = useIsAdmin()
  const refresh = useRefresh()
  const row = useRef<HTMLTableRowElement>(null)
  // Each row has its own submission, so only the row being forgotten is dimmed and marked busy.
  // The last argument receives the refusal and passes it to the section.
  const forget = useSubmission(
    () => call('backup.forgetUsbDrive', { driveId }),
    () => {
      // Comes before the refresh, which can take the row off the page: passFocus acts only if the
      // focus is inside the row at that moment. Once the row had gone, there would be nothing left
      // to find the focus in, and a keyboard user would start again from the top of the page.
      passFocus(row, title)
      refresh('backup.status')
    },
    onRefusal,
  )
  // When nothing is pending, undefined leaves the aria-busy attribute out altogether instead of
  // writing it as "false".
  return (
    <TableRow ref={row} aria-busy={forget.pending || undefined} className="aria-busy:opacity-50">
      <th scope="row" data-slot="table-cell" className="text-start">
        <span className="flex items-center gap-3">
          <KindMark tone={present ? 'ok' : 'mute'}>
            <Usb />
          </KindMark>
          <Bidi className="font-semibold">{label}</Bidi>
        </span>
      </th>
      <TableCell>
        <StatusPill tone={present ? 'ok' : 'mute'}>
          {t(present ? 'usb.present' : 'usb.absent')}
        </StatusPill>
      </TableCell>
      <TableCell>
        <Instant ms={lastCopyAtMs} />
      </TableCell>
      {isAdmin && (
        <TableCell className="text-end">
          <RowMenu
            label={t('usb.actionsOf', { label: bidiText(label) })}
            groups={[
              {
                items: [
                  {
                    label: t('usb.forget'),
                    icon: <X />,
                    destructive: true,
                    // Clears the old refusal first, so that an error from an earlier try, perhaps
                    // of another row, doesn't stand there while this one is under way.
                    run: () => {
                      onRefusal()
                      void forget.run()
                    },
                  },
                ],
              },
            ]}
          />
        </TableCell>
      )}
    </TableRow>
  )
}
