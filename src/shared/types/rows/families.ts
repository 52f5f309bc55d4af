/*
 * Declares the requests about the catalogue, people, enrolments, dues and follow-up, each with its
 * access, input rule and answer type. Rows that answer with the whole catalogue or a whole family
 * go through two small helpers; the others call `channel` directly. `enrolment.preview` and
 * `enrolment.create` spread the same `newEnrolment` fields, so what can be previewed can also be
 * sent for creation once a `clientId` is added. One rule spans two fields: `followUp.note` wants a
 * date exactly when the outcome is 'promised', so 'promised' with null fails, and so does another
 * outcome with a date.
 */
import * as z from 'zod'

import type { Catalogue } from '../../answers/catalogue.ts'
import type { PayerDues, UnpaidPayers } from '../../answers/dues.ts'
import type { EnrolmentPreview } from '../../answers/enrolment.ts'
import type { ContactView, Reminder } from '../../answers/follow-up.ts'
import type { Family, SearchHit, SimilarPeople } from '../../answers/people.ts'
import { ADMIN, answer, BOTH, channel } from '../access.ts'
import {
  CONTACT_HOWS,
  CONTACT_OUTCOMES,
  OFFER_KINDS,
  PACK_ITEMS_MAX,
  PERIOD_MAX,
  REASON_USES,
  ROOM_MAX,
  SEARCH_MAX,
  SLOTS_MAX,
} from '../limits.ts'
import {
  amountC,
  catalogueName,
  clientId,
  humanText,
  id,
  isoDate,
  language,
  listOf,
  newEnrolment,
  newOrId,
  nothing,
  optionalName,
  personName,
  phone,
  positiveC,
  rateBp,
  slot,
  strict,
  wholeNumber,
} from '../rules.ts'

/**
 * Has no default on purpose of the rule's shape: every `catalogue.save…` request must state true
 * or false, and a missing key, null or the text 'false' is refused. A save can therefore not leave
 * the flag unmentioned, and a caller that edits just a name has to send the current flag along
 * with it.
 */
const archived = z.boolean()
/**
 * A plain object of rules, not a schema, so that it can be spread into `strict` beside a row's own
 * fields and the result still refuses unknown keys. Both keys must be sent. `labelAr` may be null,
 * but an empty or blank text is refused in either: '  ' is trimmed to '' and then falls short of
 * the one character required.
 */
const labelled = { labelFr: catalogueName, labelAr: optionalName }

/**
 * Fixes 'data' and the Catalogue answer for all `catalogue.…` rows, so a save replies in the same
 * type as `catalogue.get`. `Rule` is generic so that the exact input type reaches `channel`; a
 * parameter of plain `z.ZodType` would widen the parsed input to unknown. The access type is
 * borrowed from `BOTH`, yet `ADMIN` is passed as well and must stay assignable to it.
 */
const catalogueRow = <Rule extends z.ZodType>(access: typeof BOTH, input: Rule) =>
  channel('data', access, input, answer<Catalogue>())
/**
 * Does the same for rows that answer with a Family. Several of them are given no payer:
 * `enrolment.end` names an enrolment and `enrolment.endGroup` a group within one, so their
 * handlers have to find the family from that id. A row with another answer calls `channel` itself,
 * as `enrolment.preview` does.
 */
const familyRow = <Rule extends z.ZodType>(access: typeof BOTH, input: Rule) =>
  channel('data', access, input, answer<Family>())

/** What the centre teaches, who comes, what they owe and what was said to them. */
export const familyRows = {
  'catalogue.get': catalogueRow(BOTH, nothing),
  'catalogue.saveCategory': catalogueRow(
    BOTH,
    strict({ id: newOrId, nameFr: catalogueName, nameAr: optionalName, archived, clientId }),
  ),
  'catalogue.saveOffer': catalogueRow(
    BOTH,
    strict({
      id: newOrId,
      categoryId: id,
      kind: z.enum(OFFER_KINDS),
      nameFr: catalogueName,
      nameAr: optionalName,
      items: listOf(id, PACK_ITEMS_MAX),
      chooseN: wholeNumber(1, PACK_ITEMS_MAX).nullable(),
      archived,
      clientId,
    }),
  ),
  'catalogue.setOfferPrice': catalogueRow(
    BOTH,
    strict({ offerId: id, validFrom: isoDate, amountC, clientId }),
  ),
  'catalogue.setOfferFee': catalogueRow(
    BOTH,
    strict({ offerId: id, validFrom: isoDate, amountC, clientId }),
  ),
  'catalogue.saveTeacher': catalogueRow(
    BOTH,
    strict({ id: newOrId, name: personName, phone, archived, clientId }),
  ),
  'catalogue.saveGroup': catalogueRow(
    BOTH,
    strict({
      id: newOrId,
      offerId: id,
      name: catalogueName,
      room: humanText(ROOM_MAX).nullable(),
      slots: listOf(slot, SLOTS_MAX),
      archived,
      clientId,
    }),
  ),
  'catalogue.setGroupTeacher': catalogueRow(
    BOTH,
    strict({ groupId: id, teacherId: id, validFrom: isoDate, clientId }),
  ),
  'catalogue.setGroupEnd': catalogueRow(
    ADMIN,
    strict({ groupId: id, lastDate: isoDate.nullable(), clientId }),
  ),
  'catalogue.saveReason': catalogueRow(
    BOTH,
    strict({
      id: newOrId,
      use: z.enum(REASON_USES),
      ...labelled,
      suggestC: positiveC.nullable(),
      suggestBp: rateBp.nullable(),
      archived,
      clientId,
    }),
  ),
  'catalogue.setSecretaryMayEdit': catalogueRow(ADMIN, strict({ enabled: z.boolean(), clientId })),
  'catalogue.saveExpenseKind': catalogueRow(
    ADMIN,
    strict({ id: newOrId, ...labelled, archived, clientId }),
  ),
  'catalogue.saveBank': catalogueRow(
    ADMIN,
    strict({ id: newOrId, ...labelled, archived, clientId }),
  ),

  'people.search': channel(
    'data',
    BOTH,
    strict({ query: humanText(SEARCH_MAX, { search: true }) }),
    answer<SearchHit[]>(),
  ),
  'people.findSimilar': channel(
    'data',
    BOTH,
    strict({ name: personName, nameAlt: personName.nullable(), phone }),
    answer<SimilarPeople>(),
  ),
  'people.getFamily': familyRow(BOTH, strict({ payerId: id })),
  'people.saveFamily': familyRow(
    BOTH,
    strict({
      id: newOrId,
      name: personName,
      nameAlt: personName.nullable(),
      phone1: phone,
      phone2: phone,
      clientId,
    }),
  ),
  'people.saveStudent': familyRow(
    BOTH,
    strict({
      id: newOrId,
      payerId: newOrId,
      name: personName,
      nameAlt: personName.nullable(),
      phone,
      clientId,
    }),
  ),

  'enrolment.create': familyRow(BOTH, strict({ ...newEnrolment, clientId })),
  'enrolment.preview': channel('data', BOTH, strict(newEnrolment), answer<EnrolmentPreview>()),
  'enrolment.addGroup': familyRow(
    BOTH,
    strict({ enrolmentId: id, groupId: id, fromDate: isoDate, clientId }),
  ),
  'enrolment.endGroup': familyRow(
    BOTH,
    strict({ enrolmentGroupId: id, lastDate: isoDate.nullable(), clientId }),
  ),
  'enrolment.changeGroup': familyRow(
    BOTH,
    strict({ enrolmentGroupId: id, groupId: id, fromDate: isoDate, clientId }),
  ),
  'enrolment.end': familyRow(
    BOTH,
    strict({ enrolmentId: id, lastDate: isoDate.nullable(), clientId }),
  ),
  'enrolment.cancel': familyRow(
    BOTH,
    strict({ enrolmentId: id, reasonId: id.nullable(), clientId }),
  ),
  'enrolment.changePrice': familyRow(
    ADMIN,
    strict({
      enrolmentId: id,
      fromPeriod: wholeNumber(0, PERIOD_MAX),
      amountC,
      reasonId: id.nullable(),
      clientId,
    }),
  ),

  'dues.ofPayer': channel('data', BOTH, strict({ payerId: id }), answer<PayerDues>()),
  'dues.unpaid': channel('data', BOTH, nothing, answer<UnpaidPayers>()),
  'dues.replace': channel(
    'data',
    ADMIN,
    strict({ dueId: id, amountC, reasonId: id, clientId }),
    answer<PayerDues>(),
  ),
  'dues.cancel': channel(
    'data',
    ADMIN,
    strict({ dueId: id, reasonId: id, clientId }),
    answer<PayerDues>(),
  ),

  'followUp.reminder': channel('data', BOTH, strict({ payerId: id, language }), answer<Reminder>()),
  'followUp.copyReminder': channel('main', BOTH, strict({ payerId: id, language }), answer<{}>()),
  'followUp.note': channel(
    'data',
    BOTH,
    strict({
      payerId: id,
      how: z.enum(CONTACT_HOWS),
      outcome: z.enum(CONTACT_OUTCOMES),
      promisedOn: isoDate.nullable(),
      clientId,
    }).refine(({ outcome, promisedOn }) => (outcome === 'promised') === (promisedOn !== null)),
    answer<ContactView[]>(),
  ),
  'followUp.ofPayer': channel('data', BOTH, strict({ payerId: id }), answer<ContactView[]>()),
}
