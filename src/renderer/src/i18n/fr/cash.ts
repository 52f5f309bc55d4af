import { kinds } from './cash/kinds.ts'

export const cash = { kinds } as const
