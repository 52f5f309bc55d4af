/*
 * Changes a group or creates one in the same dialog. With `group` given there is a single form,
 * and saving it closes the dialog. Without it, `NewGroup` goes through two steps: the group's own
 * form, then a form for its teacher. The second step relies on the `catalogue` prop being renewed
 * after the write, since the new group is looked up there by its id.
 */
import { Users } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue, CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import {
  AddButton,
  CatalogueDialog,
  type ItemDialogProps,
} from '../../components/catalogue-dialog.tsx'
import { DoneNote } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { GroupForm } from './group-form.tsx'
import { GroupTeacherForm } from './group-teacher-dialog.tsx'
import type { CatalogueRights } from './rights.ts'

export interface GroupDialogProps extends ItemDialogProps {
  catalogue: Catalogue
  rights: CatalogueRights
  /** The one to change; without it, a new one is opened. */
  group?: CatalogueGroup
  /** The offer of a new one, for a picker that needs no other. */
  offerId?: number | undefined
  /** The day from which its teacher is proposed: today, unless an enrolment starts earlier. */
  from?: string | undefined
}

/**
 * `offerId`, `from` and `onCreated` serve only a new group and have no effect when `group` is
 * given. Whatever is not named here goes on to `CatalogueDialog`.
 */
export function GroupDialog({
  catalogue,
  rights,
  group,
  offerId,
  from,
  onCreated,
  ...opening
}: GroupDialogProps) {
  const { t } = useTranslation('catalogue')
  return (
    <CatalogueDialog
      wide
      icon={<Users />}
      title={t(group ? 'groups.form.editTitle' : 'groups.form.newTitle')}
      description={group && <Bidi>{group.name}</Bidi>}
      {...opening}
    >
      {(close) =>
        group ? (
          <GroupForm {...{ catalogue, rights, group }} onSaved={close} />
        ) : (
          <NewGroup {...{ catalogue, rights, offerId, from, onCreated, close }} />
        )
      }
    </CatalogueDialog>
  )
}

interface NewGroupProps extends Pick<
  GroupDialogProps,
  'catalogue' | 'rights' | 'offerId' | 'from' | 'onCreated'
> {
  close: () => void
}

/** The new group, then its teacher when there is anybody to choose. */
function NewGroup({ catalogue, rights, offerId, from, onCreated, close }: NewGroupProps) {
  const { t } = useTranslation('catalogue')
  const [createdId, setCreatedId] = useState<number | null>(null)
  // Looked up at each render instead of being kept as a copy. The initial null matches no id, so
  // the first form shows, and it stays until the catalogue holds the created group.
  const created = catalogue.groups.find(({ id }) => id === createdId)
  // The right to change the catalogue is enough, even with no teacher listed. Without it, at least
  // one teacher who is not archived is needed, or the second step would offer nobody.
  const hasTeachers = rights.catalogue || catalogue.teachers.some(({ archived }) => !archived)
  if (!created) {
    return (
      <GroupForm
        {...{ catalogue, rights, offerId }}
        onSaved={(id) => {
          // Told before the teacher's step, as the group exists by now even if that step is put
          // off. The id may be null when the new group can't be told apart; the dialog then
          // closes, having no group to give a teacher to.
          onCreated?.(id)
          if (id === null || !hasTeachers) close()
          else setCreatedId(id)
        }}
      />
    )
  }
  return (
    <>
      <DoneNote>
        <Sentence
          text={t('groups.form.created')}
          parts={{ name: <Bidi className="font-semibold">{created.name}</Bidi> }}
        />
      </DoneNote>
      <GroupTeacherForm
        {...{ catalogue, from }}
        groupId={created.id}
        closeLabel={t('later')}
        notice={t('groups.teacherDialog.saved')}
        onSaved={close}
      />
    </>
  )
}

export function NewGroupButton(props: Pick<GroupDialogProps, 'catalogue' | 'rights'>) {
  const { t } = useTranslation('catalogue')
  return <GroupDialog trigger={<AddButton>{t('groups.new')}</AddButton>} {...props} />
}
