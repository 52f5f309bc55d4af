import { log } from '../log.ts'
import type { DataModule } from '../module.ts'
import { cancelDue, replaceDue } from './corrections.ts'
import { payerDuesOf } from './payer-dues.ts'
import { ensureDues, ensureTodaysDues, forgetEnsured } from './write-dues.ts'

/**
 * What families owe. The months that fall due are written by the program itself, so that nobody
 * reads, pays or changes anything while one of them is missing.
 */
export const duesModule = {
  name: 'dues',
  handlers: {
    'dues.ofPayer': ({ payerId }, ctx) => {
      ensureTodaysDues(ctx)
      return payerDuesOf(ctx, payerId)
    },
    'dues.replace': replaceDue,
    'dues.cancel': cancelDue,
  },
  onOpen: forgetEnsured,
  beforeWrite: ensureTodaysDues,
  afterUnlock: (ctx, how) => (how === 'login' ? ensureDues(ctx) : ensureTodaysDues(ctx)),
  onDateConfirmed: (ctx) => {
    try {
      ensureDues(ctx)
    } catch (failure) {
      log('dues after a date confirmed', failure)
    }
  },
} satisfies DataModule
