import type { Input } from '../../shared/types/channels.ts'
import type { DataModule } from '../module.ts'
import type { Service } from '../service.ts'
import { saveGroup, setGroupEnd, setGroupTeacher } from './groups.ts'
import { saveBank, saveCategory, saveExpenseKind, saveReason, saveTeacher } from './lists.ts'
import { saveOffer, setOfferFee, setOfferPrice } from './offers.ts'
import { catalogueOf, SECRETARY_MAY_EDIT } from './read.ts'
import { catalogueWrite } from './write.ts'

/**
 * What the centre teaches, at which price from which day, and the lists that the desk chooses
 * from. Each write answers the whole catalogue, so that a screen never shows half of a change.
 */
export const catalogueModule = {
  name: 'catalogue',
  handlers: {
    'catalogue.get': (_, ctx) => catalogueOf(ctx),
    'catalogue.saveCategory': saveCategory,
    'catalogue.saveOffer': saveOffer,
    'catalogue.setOfferPrice': setOfferPrice,
    'catalogue.setOfferFee': setOfferFee,
    'catalogue.saveTeacher': saveTeacher,
    'catalogue.saveGroup': saveGroup,
    'catalogue.setGroupTeacher': setGroupTeacher,
    'catalogue.setGroupEnd': setGroupEnd,
    'catalogue.saveReason': saveReason,
    'catalogue.saveExpenseKind': saveExpenseKind,
    'catalogue.saveBank': saveBank,
    'catalogue.setSecretaryMayEdit': setSecretaryMayEdit,
  },
} satisfies DataModule

function setSecretaryMayEdit(input: Input<'catalogue.setSecretaryMayEdit'>, ctx: Service) {
  const { enabled } = input
  return catalogueWrite(ctx, 'catalogue.secretary_may_edit_set', input, () => ({
    detail: { enabled },
    run: () => ctx.setSetting(SECRETARY_MAY_EDIT, enabled),
  }))
}
