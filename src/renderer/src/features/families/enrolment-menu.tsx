/*
 * Offers the acts open to an enrolment in a row menu and shows the dialog of the chosen one.
 * actsOf decides on the acts from the offer, the role, today's date and whether a due can be
 * corrected, and its groups are then mapped to titles, labels and icons. Choosing an item stores
 * the act and opens the dialog, which is picked by the act's kind: price, due or any other act.
 * These dialogs share one open flag, one way of closing and one rule for the focus.
 */
import {
  ArrowLeftRight,
  CalendarClock,
  CalendarX2,
  CircleMinus,
  CirclePlus,
  Coins,
  type LucideIcon,
  Pencil,
  ReceiptText,
  X,
} from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { AttendanceView, EnrolmentView } from '../../../../shared/answers/enrolment.ts'
import { isPackKind } from '../../../../shared/types/limits.ts'
import { RowMenu } from '../../components/row-menu.tsx'
import { bidiText } from '../../i18n/isolate.ts'
import { Bidi } from '../../i18n/isolated.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { useIsAdmin, useStatus } from '../../lib/app-status.ts'
import { useCatalogueIndex } from '../catalogue/catalogue-index.ts'
import { DueDialog } from '../payments/due-dialog.tsx'
import { usePayerDues } from '../payments/money-readings.ts'
import { PriceDialog } from '../payments/price-dialog.tsx'
import { correctableDues } from '../payments/selection.ts'
import { actsOf, type EnrolmentAct, type MoneyAct } from './enrolment-actions.ts'
import { ActionDialog } from './enrolment/action-dialog.tsx'
import { useKeepFamily } from './keep-family.ts'

export interface EnrolmentMenuProps {
  enrolment: EnrolmentView
  name: string
  payerId: number
  /** Where the focus goes when an act has emptied the menu. */
  fallbackFocus: () => HTMLElement | boolean
}

/** What may be done to an enrolment, and the dialogs that do it. */
export function EnrolmentMenu({ enrolment, name, payerId, fallbackFocus }: EnrolmentMenuProps) {
  const { t } = useTranslation('people')
  const localName = useLocalName()
  const keepFamily = useKeepFamily()
  const index = useCatalogueIndex()
  const isAdmin = useIsAdmin()
  const { bizDate: today } = useStatus()
  const button = useRef<HTMLButtonElement>(null)
  // Closing leaves the act in place and only turns `open` off, so the dialog still has its content
  // while it closes. The number counts the openings.
  const [asked, setAsked] = useState<{ act: EnrolmentAct | MoneyAct; opening: number } | null>(null)
  const [open, setOpen] = useState(false)

  const students = usePayerDues(payerId).data?.students ?? []
  const dues = students
    .flatMap(({ enrolments }) => enrolments)
    .find(({ enrolmentId }) => enrolmentId === enrolment.id)
  // This list serves twice: when it is not empty, actsOf offers the two acts on dues, and the same
  // list is what the due dialog gets to work on.
  const correctable = correctableDues(
    dues,
    students.flatMap(({ fees }) => fees),
    enrolment.id,
  )
  const offer = index?.offers.get(enrolment.offerId)
  const acts = actsOf(enrolment, { offer, isAdmin, today, owes: correctable.length > 0 })

  const titleOf = ({ groupId }: AttendanceView) => {
    const group = index?.groups.get(groupId)
    // In a pack the groups are told apart by their subject. When that is not found, the group's
    // name is used, and when the group is unknown too, its id.
    const subject = offer && isPackKind(offer.kind) && group && index?.offers.get(group.offerId)
    if (subject) return <Bidi>{localName(subject)}</Bidi>
    return group ? <Bidi>{group.name}</Bidi> : t('unknown.group', { id: groupId })
  }
  const askedDialog = () => {
    if (!asked) return null
    const { act, opening } = asked
    const frame = {
      open,
      onClose: () => setOpen(false),
      // Read at the moment of closing, because the act may have emptied the menu: if the button
      // has gone with it, the caller's fallback decides where the focus goes.
      finalFocus: () => button.current ?? fallbackFocus(),
    }
    switch (act.kind) {
      case 'price':
        return (
          offer && (
            <PriceDialog
              key={opening}
              {...frame}
              {...{ payerId, enrolment, offer, dues }}
              onDone={keepFamily}
            />
          )
        )
      case 'fixDue':
      case 'cancelDue':
        return (
          <DueDialog
            key={opening}
            {...frame}
            mode={act.kind === 'fixDue' ? 'fix' : 'cancel'}
            payerId={payerId}
            dues={correctable}
          />
        )
      // The cases above take out the kinds of MoneyAct, so the compiler knows that an EnrolmentAct
      // is left for this dialog. Nothing is rendered without the index.
      default:
        return (
          index && (
            <ActionDialog
              key={opening}
              {...frame}
              {...{ act, enrolment, index }}
              onDone={keepFamily}
            />
          )
        )
    }
  }
  return (
    <>
      <RowMenu
        ref={button}
        label={t('enrolment.actions.more', { name: bidiText(name) })}
        groups={acts.map(({ attendance, admin, acts: items }) => ({
          title: attendance ? titleOf(attendance) : admin && t('enrolment.actions.admin'),
          items: items.map((act) => {
            const { text, Icon } = LABELS[act.kind]
            return {
              label: t(`enrolment.actions.${text}`),
              icon: <Icon />,
              destructive: act.kind === 'cancel',
              run: () => {
                // The number becomes the dialog's key. It goes from none to 1, then to 2, even
                // when the same act is chosen twice, so React mounts a new dialog and nothing
                // typed earlier is left in it.
                setAsked({ act, opening: (asked?.opening ?? 0) + 1 })
                setOpen(true)
              },
            }
          }),
        }))}
      />
      {askedDialog()}
    </>
  )
}

/**
 * `satisfies` makes the compiler ask for an entry for each kind of act, and `as const` keeps the
 * texts literal, so that the translation keys built from them can be checked. The two corrections
 * of an end share one text and icon.
 */
const LABELS = {
  change: { text: 'changeGroup', Icon: ArrowLeftRight },
  drop: { text: 'dropSubject', Icon: CircleMinus },
  fixGroupEnd: { text: 'fixEnd', Icon: CalendarClock },
  add: { text: 'addGroup', Icon: CirclePlus },
  end: { text: 'end', Icon: CalendarX2 },
  cancel: { text: 'cancel', Icon: X },
  fixEnd: { text: 'fixEnd', Icon: CalendarClock },
  price: { text: 'changePrice', Icon: Coins },
  fixDue: { text: 'fixDue', Icon: Pencil },
  cancelDue: { text: 'cancelDue', Icon: ReceiptText },
} as const satisfies Record<(EnrolmentAct | MoneyAct)['kind'], { text: string; Icon: LucideIcon }>
