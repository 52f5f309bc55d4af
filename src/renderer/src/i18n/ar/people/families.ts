/*
 * Arabic texts for the list of families, its search, and the forms that create a family or an
 * adult who pays for himself. The outer keys stay in place because people.ts spreads this object
 * into its namespace.
 */
import type { Arabic } from '../../arabic.ts'
import type { families as french } from '../../fr/people/families.ts'

/**
 * newFamily occurs twice: inside families it is one label, at the top level it is the group of
 * form texts.
 */
export const families: Arabic<typeof french> = {
  families: {
    title: 'الأسر',
    subtitle: 'ابحث عن أسرة أو سجل أسرة جديدة.',
    search: 'البحث عن أسرة',
    placeholder: 'الاسم أو الهاتف',
    clear: 'مسح البحث',
    hint: 'ولي الأمر أو التلميذ أو الهاتف، بالعربية أو بالفرنسية.',
    move: 'للتنقل',
    open: 'للفتح',
    newFamily: 'أسرة جديدة',
    newAdult: 'راشد جديد',
    emptyTitle: 'اكتب اسما أو رقم هاتف',
    emptyBody: 'تكفي بعض الحروف أو بعض الأرقام.',
    results: 'الأسر التي تم العثور عليها',
    none: 'لم يتم العثور على أي أسرة',
    noneHint: 'جرب اسما آخر أو رقم الهاتف، وإلا فأنشئ الأسرة.',
    noStudents: 'بدون تلاميذ',
    state: {
      late: 'متأخرة',
      soon: 'للأداء',
      clear: 'لا شيء للأداء',
      since: 'منذ',
      lateFrom: 'قبل',
    },
  },
  newFamily: {
    title: 'أسرة جديدة',
    intro: 'أولا ولي الأمر الذي يؤدي، ثم أبناؤه.',
    save: 'إنشاء الأسرة',
  },
  newAdult: {
    title: 'راشد جديد',
    intro: 'تلميذ يؤدي عن نفسه.',
    save: 'إنشاء الراشد',
  },
}
