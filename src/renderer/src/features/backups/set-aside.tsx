/*
 * Lists files that can each be set aside after a confirmation, with one dialog and one write
 * serving all the rows. Pressing a row's button stores its file and opens the dialog, whose second
 * button sends that stored file. Success closes the dialog and refreshes the two readings; the
 * shorter list then comes back through the files prop, not from any state here. A refusal leaves
 * the dialog open with the error in it.
 */
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import { ActionButton } from '../../components/action-button.tsx'
import { DoneNote, ErrorNote } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { Button } from '../../components/ui/button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '../../components/ui/dialog.tsx'
import { useRefresh } from '../../lib/readings.ts'
import { useWrite } from '../../lib/write.ts'
import { FileName } from './file-name.tsx'

/** The protected backups that the data lack. One that is foreign to the centre can be set aside. */
export function SetAside({ files }: { files: readonly string[] }) {
  const { t } = useTranslation(['backups', 'common'])
  const refresh = useRefresh()
  // Takes the focus after a success, when the row that held the pressed button is about to go.
  const title = useRef<HTMLHeadingElement>(null)
  // Closing changes only the open flag and keeps the file, so the dialog doesn't lose the name it
  // shows while it goes away.
  const [asked, setAsked] = useState({ file: '', open: false })
  const close = () => setAsked(({ file }) => ({ file, open: false }))
  const write = useWrite(
    'backup.setAside',
    (file: string) => ({ file }),
    () => {
      close()
      refresh('app.status', 'backup.status')
    },
  )
  // After the last file is set aside the list is empty but write.done still holds, so the section
  // stays to show its note. Without that second test the note would vanish together with the list.
  // The hooks stand above this return because React needs them to run in the same order on every
  // render.
  if (files.length === 0 && !write.done) return null
  return (
    <div className="rounded-xl outline-1 outline-bad-dot">
      <Section
        title={t('setAside.title')}
        titleRef={title}
        description={t('setAside.intro')}
        bodyClassName="flex flex-col gap-3"
      >
        {write.done && <DoneNote>{t('setAside.done')}</DoneNote>}
        {files.length > 0 && (
          <ul className="flex flex-col gap-2">
            {files.map((file) => (
              <li key={file} className="flex items-center justify-between gap-4">
                <FileName>{file}</FileName>
                <Button
                  type="button"
                  variant="outline"
                  size="sm"
                  onClick={() => {
                    // Clears what the last try left behind. Otherwise the dialog for a second file
                    // could open with the refusal of the first, and a cancelled dialog would send
                    // the focus to the title as though its file had gone.
                    write.reset()
                    setAsked({ file, open: true })
                  }}
                >
                  {t('setAside.action')}
                </Button>
              </li>
            ))}
          </ul>
        )}
        <Dialog open={asked.open} keepOpen={write.pending} onOpenChange={close}>
          <DialogContent
            showCloseButton={false}
            // The button that opened it goes with its file.
            finalFocus={() => (write.done ? title.current : true)}
          >
            <DialogHeader>
              <DialogTitle>{t('setAside.confirm.title')}</DialogTitle>
              <DialogDescription className="paragraph">
                {t('setAside.confirm.body')}
              </DialogDescription>
            </DialogHeader>
            <p>
              <FileName>{asked.file}</FileName>
            </p>
            <ErrorNote error={write.error} />
            <DialogFooter>
              <Button type="button" variant="outline" disabled={write.pending} onClick={close}>
                {t('common:actions.cancel')}
              </Button>
              <ActionButton
                variant="destructive"
                pending={write.pending}
                onClick={() => void write.run(asked.file)}
              >
                {t('setAside.confirm.yes')}
              </ActionButton>
            </DialogFooter>
          </DialogContent>
        </Dialog>
      </Section>
    </div>
  )
}
