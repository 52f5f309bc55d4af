// The contract's rules also set the validator up for the page's content policy.
import '../../../../shared/types/rules.ts'
import * as z from 'zod'

import { FOLDER_MAX, PASSPHRASE_MAX, PASSPHRASE_MIN } from '../../../../shared/types/limits.ts'
import { formError } from '../../lib/form-errors.ts'
import { atMost } from '../../lib/form-rules.ts'

/**
 * The choices of the encrypted copy. The PC that already holds a key needs no passphrase again;
 * one that is typed is taken as it is, spaces too.
 */
export const copyRule = (wasOn: boolean) =>
  z
    .object({
      enabled: z.boolean(),
      folder: z.string().trim().check(atMost(FOLDER_MAX)),
      passphrase: z.string().check(atMost(PASSPHRASE_MAX)),
      confirm: z.string(),
    })
    .refine(({ enabled, folder }) => folder !== '' || !enabled, {
      error: formError('required'),
      path: ['folder'],
    })
    .refine(({ enabled, passphrase }) => passphrase !== '' || wasOn || !enabled, {
      error: formError('required'),
      path: ['passphrase'],
    })
    .refine(({ passphrase }) => passphrase === '' || passphrase.length >= PASSPHRASE_MIN, {
      error: formError('passphraseTooShort'),
      path: ['passphrase'],
    })
    .refine(({ passphrase, confirm }) => passphrase === confirm, {
      error: formError('passphraseMismatch'),
      path: ['confirm'],
    })
export type CopyValues = z.output<ReturnType<typeof copyRule>>
