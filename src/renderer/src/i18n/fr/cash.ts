import { close } from './cash/close.ts'
import { day } from './cash/day.ts'
import { kinds } from './cash/kinds.ts'
import { movements } from './cash/movements.ts'

export const cash = { ...day, ...movements, ...close, kinds } as const
