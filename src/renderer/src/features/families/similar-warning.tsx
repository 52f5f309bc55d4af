/*
 * Lists the payers and students that resemble a person about to be saved, and offers to save all
 * the same. A student whose payer is listed too is named in that payer's row; the others get rows
 * of their own. Both kinds of row are drawn by SimilarRow, which adds the badge and the way to the
 * family. Nothing is saved here: the click goes to onSaveAnyway, and pending and error come back
 * as props.
 */
import { TriangleAlert } from 'lucide-react'
import { type ReactNode, useEffect, useId, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { PayerRow, SimilarPeople, StudentRow } from '../../../../shared/answers/people.ts'
import { formatPhone } from '../../../../shared/formats.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { Avatar } from '../../components/avatar.tsx'
import { NameList } from '../../components/name-list.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { Badge } from '../../components/ui/badge.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Phone } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { keepInView } from '../../lib/into-view.ts'
import { type Person, phonesOf } from './person.ts'

export interface SimilarWarningProps {
  similar: SimilarPeople
  /**
   * The person as checked, not as typed. Their phones decide which badge a row gets.
   */
  person: Person
  /** The family that the person is added to. */
  hereId: number | null
  pending: boolean
  /**
   * Why saving anyway failed. While the warning stands, NewPerson shows a save error here and not
   * in the form as well, so it appears once.
   */
  error: unknown
  onSaveAnyway: () => void
}

/** Who has that name or phone already. It refuses nothing: two people may share both. */
export function SimilarWarning({
  similar,
  person,
  hereId,
  pending,
  error,
  onSaveAnyway,
}: SimilarWarningProps) {
  const { t } = useTranslation('people')
  const titleId = useId()
  const title = useRef<HTMLHeadingElement>(null)
  // Brings the focus to the heading when the warning appears, and again for each new similar
  // object. The heading can take it only because of its tabIndex of -1. Objects are compared by
  // reference, so a caller that built similar afresh in every render would keep pulling the focus
  // back; NewPerson holds it in state.
  useEffect(() => title.current?.focus(), [similar])

  const { payers, students } = similar
  // With payers 4 and 7 listed, a student with payerId 4 goes to the row of payer 4, and one with
  // payerId 9 gets a separate row. NewPerson takes the open family out of payers, so its similar
  // children get separate rows too.
  const payerIds = new Set(payers.map(({ id }) => id))
  return (
    <section
      ref={keepInView}
      aria-labelledby={titleId}
      data-tone="warn"
      className="flex scroll-my-3 flex-col gap-3 rounded-lg border border-(--tone-line) bg-(--tone-fill) p-3"
    >
      <div className="flex gap-2.5">
        <TriangleAlert aria-hidden className="mt-0.5 shrink-0 text-(--tone)" />
        <div>
          <h3 ref={title} id={titleId} tabIndex={-1} className="font-semibold text-(--tone)">
            {t('similar.title')}
          </h3>
          <p className="text-sm paragraph">{t('similar.body')}</p>
        </div>
      </div>
      <ul className="flex max-h-60 flex-col divide-y divide-row-line overflow-y-auto rounded-md bg-surface shadow-card">
        {payers.map((payer) => (
          <SimilarFamily
            key={payer.id}
            payer={payer}
            students={students.filter(({ payerId }) => payerId === payer.id)}
            person={person}
          />
        ))}
        {students
          .filter(({ payerId }) => !payerIds.has(payerId))
          .map((student) => (
            <SimilarStudent key={student.id} student={student} person={person} hereId={hereId} />
          ))}
      </ul>
      <ErrorNote error={error} />
      <ActionButton variant="outline" className="self-end" pending={pending} onClick={onSaveAnyway}>
        {t('similar.saveAnyway')}
      </ActionButton>
    </section>
  )
}

interface SimilarFamilyProps {
  payer: PayerRow
  /**
   * Just the similar students of this payer, which needn't be all the children of the family.
   */
  students: readonly StudentRow[]
  person: Person
}

function SimilarFamily({ payer, students, person }: SimilarFamilyProps) {
  const { t } = useTranslation('people')
  // Such a payer gets a badge and another avatar tone, and no student names are listed in the row.
  const isAdult = payer.kind === 'self'
  // Nulls and repeats are gone from this list, so a payer with the same number twice shows it
  // once, and the number can serve as the key below.
  const phones = phonesOf(payer)
  return (
    <SimilarRow
      avatar={<Avatar name={payer.name} tone={isAdult ? 'warm' : 'gray'} />}
      name={
        <>
          <Bidi className="font-semibold">{payer.name}</Bidi>
          {isAdult && <Badge variant="attn">{t('adult')}</Badge>}
        </>
      }
      samePhone={isSamePhone(phones, person)}
      payerId={payer.id}
    >
      {payer.nameAlt && <Bidi>{payer.nameAlt}</Bidi>}
      {phones.map((phone) => (
        <Phone key={phone} phone={phone} />
      ))}
      {!isAdult && students.length > 0 && (
        <>
          {t('similar.student')} <NameList names={students.map(({ name }) => name)} />
        </>
      )}
    </SimilarRow>
  )
}

interface SimilarStudentProps {
  student: StudentRow
  person: Person
  hereId: number | null
}

/**
 * When the student's payer is the family that the person is being added to, the row gets null for
 * payerId and says so instead of offering a link. A student without a phone is never marked as
 * having the same one.
 */
function SimilarStudent({ student, person, hereId }: SimilarStudentProps) {
  const { t } = useTranslation('people')
  const { name, nameAlt, phone, payerId } = student
  return (
    <SimilarRow
      avatar={<Avatar name={name} tone="gray" />}
      name={
        <>
          {t('similar.student')} <Bidi className="font-semibold">{name}</Bidi>
        </>
      }
      samePhone={phone !== null && isSamePhone([phone], person)}
      payerId={payerId === hereId ? null : payerId}
    >
      {nameAlt && <Bidi>{nameAlt}</Bidi>}
      {phone && <Phone phone={phone} />}
    </SimilarRow>
  )
}

interface SimilarRowProps {
  avatar: ReactNode
  name: ReactNode
  /**
   * A row shows one badge: the same phone wins, and everything else counts as a close name, even
   * if both are alike.
   */
  samePhone: boolean
  /** Null for the family that is open already. */
  payerId: number | null
  children: ReactNode
}

function SimilarRow({ avatar, name, samePhone, payerId, children }: SimilarRowProps) {
  const { t } = useTranslation('people')
  return (
    <li className="flex items-center gap-3 px-3 py-2">
      {avatar}
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-center gap-x-2 gap-y-1">
          {name}
          <Badge variant="warn">{t(samePhone ? 'similar.samePhone' : 'similar.closeName')}</Badge>
        </p>
        <Pieces className="text-sm text-ink-2">{children}</Pieces>
      </div>
      {payerId === null ? (
        <span className="text-sm text-ink-2">{t('similar.here')}</span>
      ) : (
        <Button asChild variant="outline" size="sm">
          <Link to={`/families/${payerId}`}>{t('similar.open')}</Link>
        </Button>
      )}
    </li>
  )
}

/** One number may be stored with its country code and typed without. */
function isSamePhone(phones: readonly string[], person: Person): boolean {
  // Both sides go through formatPhone, so the two spellings are compared in one form. phonesOf has
  // dropped the nulls, so two missing phones don't count as equal, and a person without phones
  // matches nobody here.
  const typed = phonesOf(person).map(formatPhone)
  return phones.some((phone) => typed.includes(formatPhone(phone)))
}
