import { ensureTodaysDues } from '../dues/write-dues.ts'
import type { DataModule } from '../module.ts'
import { contactsOf, noteContact } from './contacts.ts'
import { reminderOf } from './reminder.ts'
import { unpaidList } from './unpaid.ts'

/** The late payers: who they are, each contact with a family, and the reminder to send it. */
export const followUpModule = {
  name: 'followUp',
  handlers: {
    'dues.unpaid': (_, ctx) => {
      ensureTodaysDues(ctx)
      return unpaidList(ctx)
    },
    'followUp.note': noteContact,
    'followUp.ofPayer': ({ payerId }, ctx) => contactsOf(ctx.db, payerId),
    'followUp.reminder': ({ payerId, language }, ctx) => {
      ensureTodaysDues(ctx)
      return reminderOf(ctx, payerId, language)
    },
  },
} satisfies DataModule
