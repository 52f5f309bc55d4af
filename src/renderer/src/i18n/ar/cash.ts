import type { Arabic } from '../arabic.ts'
import type { cash as french } from '../fr/cash.ts'
import { close } from './cash/close.ts'
import { day } from './cash/day.ts'
import { kinds } from './cash/kinds.ts'
import { movements } from './cash/movements.ts'

export const cash: Arabic<typeof french> = { ...day, ...movements, ...close, kinds }
