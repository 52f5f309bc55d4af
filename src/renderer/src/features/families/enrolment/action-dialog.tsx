/*
 * Asks for what one act on an enrolment needs, be it a date, a group or a reason for cancelling,
 * and sends it. ActionDialog owns the frame and is told by the form whether a write is pending;
 * ActionForm holds the typed values, checks them and runs the write. sendAct turns act and values
 * into the matching command, and the family that comes back goes to onDone. The form sets up its
 * state when it mounts, which is why each opening needs a fresh mount. A group or a reason can be
 * created on the spot, in dialogs that stand beside the form element.
 */
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { EnrolmentView } from '../../../../../shared/answers/enrolment.ts'
import type { Family } from '../../../../../shared/answers/people.ts'
import { isIsoDate } from '../../../../../shared/dates.ts'
import { withoutDirectionControls } from '../../../../../shared/text.ts'
import { ActionButton } from '../../../components/action-button.tsx'
import { FormButtons } from '../../../components/catalogue-dialog.tsx'
import { EnterKey } from '../../../components/enter-key.tsx'
import { ErrorNote } from '../../../components/notes.tsx'
import { SelectField } from '../../../components/select-field.tsx'
import { TextField } from '../../../components/text-field.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from '../../../components/ui/dialog.tsx'
import { useLocalName } from '../../../i18n/local-name.ts'
import { useIsAdmin, useStatus } from '../../../lib/app-status.ts'
import { AppError } from '../../../lib/call.ts'
import { useOnPage } from '../../../lib/on-page.ts'
import { useSubmission } from '../../../lib/submission.ts'
import { submitOnEnter } from '../../../lib/submit-on-enter.ts'
import { sendWrite } from '../../../lib/write.ts'
import type { CatalogueIndex } from '../../catalogue/catalogue-index.ts'
import {
  isNewEntry,
  NewEntry,
  NewOption,
  useOnTheSpot,
  WhoAdds,
} from '../../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../../catalogue/spot-dialog.tsx'
import type { EnrolmentAct } from '../enrolment-actions.ts'
import { dateAtOpening, groupsToChoose } from './action-rules.ts'
import { GroupRadios } from './group-radios.tsx'
import { teacherFrom } from './rules.ts'

export interface ActionDialogProps {
  open: boolean
  act: EnrolmentAct
  enrolment: EnrolmentView
  index: CatalogueIndex
  onDone: (family: Family) => void
  onClose: () => void
  finalFocus: () => HTMLElement | boolean
}

/** One act on an enrolment. Give it a key of its own at each opening. */
export function ActionDialog({ open, finalFocus, ...props }: ActionDialogProps) {
  const { t } = useTranslation('people')
  const { act, onClose } = props
  // Kept out here because the dialog decides about closing, while the write itself runs inside the
  // form.
  const [pending, setPending] = useState(false)
  return (
    <Dialog
      open={open}
      onOpenChange={(_, { reason, cancel }) => {
        // While the write is on its way, only its own button closes the dialog.
        if (pending && reason !== 'close-press') cancel()
        else onClose()
      }}
    >
      <DialogContent
        showCloseButton={false}
        className={needsGroup(act) ? 'sm:max-w-160' : 'sm:max-w-130'}
        finalFocus={finalFocus}
      >
        <DialogHeader>
          <DialogTitle>{t(`action.${act.kind}.title`)}</DialogTitle>
          <DialogDescription>{t(`action.${act.kind}.body`)}</DialogDescription>
        </DialogHeader>
        <ActionForm {...props} onPending={setPending} />
      </DialogContent>
    </Dialog>
  )
}

/**
 * These two acts choose a group to enter, and their date is the first day in it. For the other
 * acts that ask for a date, it is a last day.
 */
const needsGroup = ({ kind }: EnrolmentAct) => kind === 'change' || kind === 'add'

interface ActionFormProps extends Omit<ActionDialogProps, 'open' | 'finalFocus'> {
  onPending: (pending: boolean) => void
}

function ActionForm({ act, index, onDone, onClose, onPending, ...props }: ActionFormProps) {
  const { t } = useTranslation(['people', 'common'])
  const localName = useLocalName()
  const isAdmin = useIsAdmin()
  const { bizDate: today } = useStatus()
  const onPage = useOnPage()
  const form = useRef<HTMLFormElement>(null)
  // As it was at the opening: read again after a lost answer, it would take the chosen group away.
  const [enrolment] = useState(props.enrolment)
  // Worked out once, so later renders do not overwrite what was typed. A change of a group joined
  // today, 2026-11-12, opens with 2026-11-13.
  const [date, setDate] = useState(() => dateAtOpening(act, enrolment, today))
  const [groupId, setGroupId] = useState<number | null>(null)
  const [reasonId, setReasonId] = useState<number | null>(null)
  const [problem, setProblem] = useState<'date' | 'group' | null>(null)
  // lastDate comes as an argument because it is what differs between the two buttons; the other
  // values are read from the state. The `!` on groupId holds for change and add, since submit
  // refuses them without an offered group, and the other acts do not send it.
  const write = useSubmission(
    ({ lastDate }: { lastDate: string | null }) =>
      sendAct(act, { enrolmentId: enrolment.id, date, lastDate, groupId: groupId!, reasonId }),
    (family) => {
      // The family is passed on even when the dialog has left the page in the meantime; only the
      // closing depends on its still being there.
      onDone(family)
      if (onPage.current) onClose()
    },
  )
  // Done in an effect, since a component must not set its parent's state while it renders.
  useEffect(() => onPending(write.pending), [onPending, write.pending])
  // Both buttons run the same write, so this tells which of them shows it as pending.
  const [takingBack, setTakingBack] = useState(false)

  const { kind } = act
  const choosesGroup = needsGroup(act)
  const isCorrection = kind === 'fixEnd' || kind === 'fixGroupEnd'
  // Worked out again at each render from the date as typed, so a new date can change which groups
  // are on offer. The enrolment is the copy from the opening, whereas the index is the current
  // one.
  const subjects = groupsToChoose(act, enrolment, index, date)
  const offered = subjects.flatMap(({ groups }) => groups)

  const newGroup = useOnTheSpot(
    { kind: 'group' },
    {
      select: setGroupId,
      // The new group is found by its id, which its radio button carries as value. If it is not in
      // the list yet, the focus stays where it is.
      focus: (id) =>
        form.current?.querySelector<HTMLElement>(`[type=radio][value="${id}"]`)?.focus(),
    },
  )
  // The list below shows only reasons whose use is 'receipt', so a new one has to be created with
  // that use to appear there.
  const newReason = useOnTheSpot(
    { kind: 'reason', use: 'receipt' },
    { select: setReasonId, focus: () => form.current?.querySelector('select')?.focus() },
  )

  const submit = () => {
    // Compared with the groups on offer now and not just with null: a group chosen before the date
    // was changed may have dropped out of the list, and then counts as missing.
    const isMissing = choosesGroup && !offered.some(({ id }) => id === groupId)
    // The date is judged first because the groups depend on it. Cancelling has no date field, so
    // its date is not checked.
    const found = kind !== 'cancel' && !isIsoDate(date) ? 'date' : isMissing ? 'group' : null
    // Also set when nothing was found, as an old group problem would otherwise keep hiding the
    // error of the write.
    setProblem(found)
    if (found) return
    setTakingBack(false)
    // The date goes along as the last day for every act, but sendAct leaves it out for change, add
    // and cancel.
    void write.run({ lastDate: date })
  }
  // Sends null in place of a last day, so the date field is not checked and may even be empty. A
  // problem left from an earlier try is cleared first.
  const takeBack = () => {
    setProblem(null)
    setTakingBack(true)
    void write.run({ lastDate: null })
  }

  return (
    <>
      <form
        ref={form}
        noValidate
        onKeyDown={submitOnEnter}
        onSubmit={(event) => {
          // Keeps the browser from sending the form itself, which would load the page anew.
          event.preventDefault()
          submit()
        }}
      >
        {kind === 'cancel' ? (
          <SelectField
            label={t('action.cancelReason')}
            value={reasonId ?? ''}
            onChange={({ target: { value } }) => {
              // One option is not a reason but the way to create one; choosing it starts that
              // dialog and leaves the current reason as it was.
              if (isNewEntry(value)) newReason.start()
              else setReasonId(Number(value) || null)
            }}
          >
            <option value="">{t('action.cancelReasonNone')}</option>
            {index.catalogue.reasons
              .filter(({ use, archived }) => use === 'receipt' && !archived)
              .map((reason) => (
                <option key={reason.id} value={reason.id}>
                  {withoutDirectionControls(localName(reason))}
                </option>
              ))}
            <NewOption spot={newReason} />
          </SelectField>
        ) : (
          <div className="w-44">
            <TextField
              type="date"
              label={t(choosesGroup ? 'action.fromDate' : 'action.lastDate')}
              value={date}
              error={problem === 'date' ? 'invalid' : undefined}
              onChange={({ target }) => setDate(target.value)}
            />
          </div>
        )}
        {choosesGroup && (
          <fieldset className="flex min-w-0 flex-col gap-3">
            <legend className="mb-1 text-sm font-medium">
              {t(kind === 'change' ? 'action.newGroup' : 'action.groupToAdd')}
            </legend>
            {subjects.map(({ subject, groups }) => (
              <GroupRadios
                key={subject.id}
                name="group"
                caption={kind === 'add' && localName(subject)}
                groups={groups}
                teachers={index.catalogue.teachers}
                value={groupId}
                onChange={setGroupId}
                empty={t('action.noGroup')}
                columns={2}
              >
                <NewEntry
                  spot={newGroup}
                  other={{
                    kind: 'group',
                    offerId: subject.id,
                    ...teacherFrom({ isAdmin, date, today }),
                  }}
                />
              </GroupRadios>
            ))}
            {subjects.length === 0 && <p className="text-ink-2">{t('action.noGroup')}</p>}
            {offered.length === 0 && subjects.length > 0 && <WhoAdds spot={newGroup} />}
          </fieldset>
        )}
        <ErrorNote error={problem === 'group' ? GROUP_REQUIRED : write.error} />
        <FormButtons closeLabel={t('common:actions.close')}>
          {isCorrection && (
            <ActionButton
              variant="secondary"
              pending={write.pending && takingBack}
              onClick={takeBack}
            >
              {t(`action.${kind}.takeBack`)}
            </ActionButton>
          )}
          <ActionButton
            type="submit"
            variant={kind === 'cancel' ? 'destructive' : 'default'}
            aria-keyshortcuts="Enter"
            pending={write.pending && !takingBack}
          >
            {t(`action.${kind}.yes`)}
            <EnterKey />
          </ActionButton>
        </FormButtons>
      </form>
      <SpotDialog spot={newGroup} />
      <SpotDialog spot={newReason} />
    </>
  )
}

/**
 * An AppError like those that a write can bring, so the same note can show a missing group. It
 * never changes, so one instance serves all forms.
 */
const GROUP_REQUIRED = new AppError('group_required')

interface Typed {
  enrolmentId: number
  /**
   * Read as the first day by change and add; the acts that end something use lastDate instead.
   */
  date: string
  /** Null takes an end back. */
  lastDate: string | null
  groupId: number
  reasonId: number | null
}

/**
 * Acts that share a command differ only in how the form presents them: drop and fixGroupEnd both
 * set the end of one group, end and fixEnd that of the whole enrolment. There is no default case,
 * so with its declared return type the compiler objects when a new kind of act is not handled
 * here.
 */
function sendAct(
  act: EnrolmentAct,
  { enrolmentId, date, lastDate, groupId, reasonId }: Typed,
): Promise<Family> {
  switch (act.kind) {
    case 'change': {
      // This is the id of the attendance, not of its group: it names the place that is left, while
      // groupId names the group that is entered.
      const enrolmentGroupId = act.attendance.id
      return sendWrite('enrolment.changeGroup', { enrolmentGroupId, groupId, fromDate: date })
    }
    case 'add':
      return sendWrite('enrolment.addGroup', { enrolmentId, groupId, fromDate: date })
    case 'drop':
    case 'fixGroupEnd':
      return sendWrite('enrolment.endGroup', { enrolmentGroupId: act.attendance.id, lastDate })
    case 'end':
    case 'fixEnd':
      return sendWrite('enrolment.end', { enrolmentId, lastDate })
    case 'cancel':
      return sendWrite('enrolment.cancel', { enrolmentId, reasonId })
  }
}
