/*
 * Writes a new offer or group to the catalogue as a chain of steps, each needing the ids that the
 * steps before it returned. makeGroup runs makeOffer first when its offer is new too, so both
 * share one record of finished steps. Every step goes through `once`, which keeps its id, and
 * every write through `send`, which puts the returned catalogue in the query cache. A refusal
 * rejects the whole run and leaves the record as it stood.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'

import type { Catalogue } from '../../../../../shared/answers/catalogue.ts'
import { isPackKind } from '../../../../../shared/types/limits.ts'
import { AppError } from '../../../lib/call.ts'
import { centimesOf, orNull } from '../../../lib/form-rules.ts'
import { useOnPage } from '../../../lib/on-page.ts'
import { keyOf } from '../../../lib/readings.ts'
import { phoneForContract } from '../../../lib/typed-values.ts'
import { type Content, sendWrite } from '../../../lib/write.ts'
import { idsAdded } from '../../catalogue/catalogue.ts'
import type { ListedName } from '../listed-names.ts'
import { type GroupDraft, NEW, type OfferDraft } from './drafts.ts'

/** What the form of each kind takes. */
export interface CreationProps {
  name: ListedName
  catalogue: Catalogue
  onCreated: (id: number) => void
}

type Step = 'category' | 'offer' | 'price' | 'teacher' | 'group' | 'groupTeacher'

/** The ids of what a form has written: it stays written when a later step is refused. */
export type Made = Partial<Record<Step, number>>

/**
 * These set something on an item whose id is already known, so they go straight through `send`;
 * the Creation channels need `create` to find the new id.
 */
type Write = 'catalogue.setOfferPrice' | 'catalogue.setGroupTeacher'
type Creation =
  | 'catalogue.saveCategory'
  | 'catalogue.saveOffer'
  | 'catalogue.saveTeacher'
  | 'catalogue.saveGroup'

/**
 * Creates an offer or a group together with what it needs, one write after another up to the first
 * refusal. Trying again goes on from there. Once the form is closed, the run ends with the write
 * that is on its way.
 */
export function useCreation() {
  const client = useQueryClient()
  const onPage = useOnPage()
  // The steps read the ref, since a run that is under way would still see the state of the render
  // it began in. The state repeats it only to redraw the form.
  const written = useRef<Made>({})
  const [made, show] = useState<Made>({})

  // Runs a step unless its id is already held. A refused write throws before anything is stored:
  // if the category got id 7 and the offer was refused, the next run takes 7 without writing and
  // starts again at the offer.
  const once = async (step: Step, write: () => Promise<number>) => {
    const id = written.current[step] ?? (await write())
    written.current = { ...written.current, [step]: id }
    show(written.current)
    return id
  }
  const send = async <Name extends Write | Creation>(channel: Name, content: Content<Name>) => {
    const after: Catalogue = await sendWrite(channel, content)
    client.setQueryData(keyOf('catalogue.get'), after)
    // Comes after the cache update on purpose: the write has gone through, so the rest of the app
    // must see it even though the run stops here.
    if (!onPage.current) throw new AppError('internal')
    return after
  }
  const create = async <Name extends Creation>(channel: Name, item: Content<Name>) => {
    // Has to be read before `send`, which replaces the cached catalogue; afterwards there would be
    // no difference left to find the new id in.
    const before = client.getQueryData<Catalogue>(keyOf('catalogue.get'))
    // Ids grow: of several that are alike, the last is the one just created.
    const id = idsAdded(channel, item, before, await send(channel, item)).at(-1)
    if (id === undefined) throw new AppError('internal')
    return id
  }

  const makeOffer = async (draft: OfferDraft) => {
    const { kind } = draft
    const categoryId =
      draft.categoryId === NEW
        ? await once('category', () =>
            create('catalogue.saveCategory', {
              id: null,
              nameFr: draft.categoryFr,
              nameAr: orNull(draft.categoryAr),
              archived: false,
            }),
          )
        : Number(draft.categoryId)
    const offerId = await once('offer', () =>
      create('catalogue.saveOffer', {
        id: null,
        categoryId,
        kind,
        nameFr: draft.nameFr,
        nameAr: orNull(draft.nameAr),
        items: isPackKind(kind) ? draft.items : [],
        chooseN: kind === 'pack_choice' ? Number(draft.chooseN) : null,
        archived: false,
      }),
    )
    // A price gives back no id of its own here, so the offer's id is stored as the mark that this
    // step is done.
    await once('price', async () => {
      const amountC = centimesOf(draft.amount)
      await send('catalogue.setOfferPrice', { offerId, validFrom: draft.from, amountC })
      return offerId
    })
    return offerId
  }

  const makeGroup = async (draft: GroupDraft) => {
    const { name, teacherId: chosen, teacherName, teacherPhone: phone } = draft
    // When this runs again after a later refusal, makeOffer finds its steps recorded and returns
    // the same offer id without writing.
    const offerId = draft.offerId === NEW ? await makeOffer(draft) : Number(draft.offerId)
    const teacherId =
      chosen === NEW
        ? await once('teacher', () =>
            create('catalogue.saveTeacher', {
              id: null,
              name: teacherName,
              phone: phoneForContract(phone),
              archived: false,
            }),
          )
        : Number(chosen)
    const groupId = await once('group', () =>
      create('catalogue.saveGroup', {
        id: null,
        offerId,
        name,
        room: null,
        slots: [],
        archived: false,
      }),
    )
    // A choice that Number turns into 0 skips this step, and the group is created without a
    // teacher.
    if (teacherId) {
      await once('groupTeacher', async () => {
        const validFrom = draft.teacherFrom
        await send('catalogue.setGroupTeacher', { groupId, teacherId, validFrom })
        return teacherId
      })
    }
    return groupId
  }

  return { made, makeOffer, makeGroup }
}
