import type { Arabic } from '../arabic.ts'
import type { teachers as french } from '../fr/teachers.ts'
import { sessions } from './teachers/sessions.ts'
import { modeHints, modes, terms } from './teachers/terms.ts'

export const teachers: Arabic<typeof french> = {
  sessions,
  terms,
  modes,
  modeHints,
  pay: { fromCatalogue: 'أجور الأساتذة' },
  statement: {
    rows: 'تفاصيل الشهر',
    noRows: 'لا شيء هذا الشهر.',
    carried: 'منقول من الشهور السابقة',
    earned: 'مستحقات هذا الشهر',
    advances: 'التسبيقات',
    balance: 'الرصيد',
    course: 'تكوين كامل',
    paysFor: 'من <start/> إلى <end/>',
    kinds: {
      share:
        '<offer/>، <student/>، <month/>، وصل <receipt/>: <rate/> من <base/> (الأداء مقسوم على <parts/>)',
      shareShort: '<offer/>، <student/>، <month/>، وصل <receipt/>',
      perStudent: '<offer/>، <student/>، <month/>، وصل <receipt/>: <amount/> عن كل تلميذ',
      session: 'حصة <date/>، <group/>: <amount/>',
      sessionHour: 'حصة <date/>، <group/>: <duration/> بسعر <rate/> للساعة',
      sessionHourShort: 'حصة <date/>، <group/>: <duration/>',
      monthly: 'المبلغ الثابت للشهر: <amount/>',
      monthlyFor: 'المبلغ الثابت (<month/>): <amount/>',
      advance: 'تسبيق',
      payout: 'أداء',
      reversal: 'إلغاء: <row/>',
    },
  },
}
