import type { Arabic } from '../arabic.ts'
import type { imports as french } from '../fr/import.ts'
import { rowsToFix, result, run, saved } from './import/outcome.ts'
import { create, fields, file, mapping, names } from './import/prepare.ts'
import { notices, preview, problems } from './import/preview.ts'

export const imports: Arabic<typeof french> = {
  title: 'استيراد لائحة',
  intro: 'أدخل الأسر والتلاميذ وتسجيلاتهم دفعة واحدة.',
  fileLine_zero: '<name/>، بدون أعمدة',
  fileLine_one: '<name/>، عمود واحد',
  fileLine_two: '<name/>، عمودان',
  fileLine_few: '<name/>، <count/> أعمدة',
  fileLine_many: '<name/>، <count/> عمودا',
  fileLine_other: '<name/>، <count/> عمود',
  adminOnly: 'الإدارة وحدها يمكنها استيراد لائحة',
  links: { families: 'استيراد لائحة' },
  steps: {
    label: 'خطوات الاستيراد',
    file: 'الملف',
    columns: 'الأعمدة',
    names: 'الأسماء',
    preview: 'المعاينة',
    import: 'الاستيراد',
  },
  file,
  fields,
  mapping,
  names,
  create,
  preview,
  problems,
  notices,
  run,
  result,
  rowsToFix,
  saved,
}
