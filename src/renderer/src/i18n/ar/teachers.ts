import type { Arabic } from '../arabic.ts'
import type { teachers as french } from '../fr/teachers.ts'

export const teachers: Arabic<typeof french> = {}
