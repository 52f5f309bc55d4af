/*
 * Arabic texts for entering a person and for the warning that a similar one may already be
 * recorded.
 */
import type { Arabic } from '../../arabic.ts'
import type { persons as french } from '../../fr/people/persons.ts'

export const persons: Arabic<typeof french> = {
  person: {
    parentName: 'اسم ولي الأمر',
    studentName: 'اسم التلميذ',
    nameAlt: 'الاسم بالكتابة الأخرى',
    nameAltHint: 'بالعربية أو بالحروف اللاتينية. يمكن البحث بأي منهما.',
    phone: 'الهاتف',
    phone1: 'الهاتف',
    phone2: 'هاتف ثان',
    phoneHint: 'مثال: \u206606 12 34 56 78\u2069',
  },
  similar: {
    title: 'قد يكون هذا الشخص مسجلا من قبل',
    body: 'افتح الملف إذا كان الشخص نفسه، وإلا فاحفظ على كل حال.',
    samePhone: 'الهاتف نفسه',
    closeName: 'اسم مشابه',
    student: 'التلميذ:',
    open: 'فتح الملف',
    here: 'في هذه الأسرة',
    saveAnyway: 'الحفظ على كل حال',
  },
  adult: 'راشد',
}
