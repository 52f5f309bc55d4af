import type { Arabic } from '../arabic.ts'
import type { catalogue as french } from '../fr/catalogue.ts'

export const catalogue: Arabic<typeof french> = {
  weekdaysShort: {
    '1': 'الاثنين',
    '2': 'الثلاثاء',
    '3': 'الأربعاء',
    '4': 'الخميس',
    '5': 'الجمعة',
    '6': 'السبت',
    '7': 'الأحد',
  },
}
