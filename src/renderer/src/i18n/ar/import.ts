import type { Arabic } from '../arabic.ts'
import type { imports as french } from '../fr/import.ts'

export const imports: Arabic<typeof french> = { links: { families: 'استيراد لائحة' } }
