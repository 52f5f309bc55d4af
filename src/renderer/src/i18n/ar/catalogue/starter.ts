import type { Arabic } from '../../arabic.ts'
import type { starter as french } from '../../fr/catalogue/starter.ts'

export const starter: Arabic<typeof french> = {
  categories: {
    primaire: 'الابتدائي',
    '1ac': 'الأولى إعدادي',
    '2ac': 'الثانية إعدادي',
    '3ac': 'الثالثة إعدادي',
    tc: 'الجذع المشترك',
    '1bac': 'الأولى باكالوريا',
    '2bac': 'الثانية باكالوريا',
    sup: 'التعليم العالي',
    langues: 'اللغات',
  },
  reasonsPrice: {
    siblings: 'إخوة',
    staff: 'أبناء العاملين',
    former: 'تلميذ سابق',
    gesture: 'مبادرة من الإدارة',
  },
  reasonsDue: {
    absence: 'غياب طويل',
    stopped: 'توقف عن الدروس',
    mistake: 'خطأ في الإدخال',
  },
  reasonsReceipt: {
    mistake: 'خطأ في الإدخال',
    wrongFamily: 'خطأ في الأسرة',
    wrongAmount: 'خطأ في المبلغ',
    twice: 'مسجل مرتين',
  },
  expenseKinds: {
    office: 'لوازم المكتب',
    water: 'الماء والكهرباء',
    copies: 'النسخ',
    cleaning: 'التنظيف',
    rent: 'الكراء',
    phone: 'الهاتف والإنترنت',
    other: 'مصروف آخر',
  },
  banks: {
    attijariwafa: 'التجاري وفا بنك',
    populaire: 'البنك الشعبي',
    bankOfAfrica: 'بنك أفريقيا',
    cih: 'القرض العقاري والسياحي',
    cam: 'القرض الفلاحي للمغرب',
    cdm: 'مصرف المغرب',
    bmci: 'البنك المغربي للتجارة والصناعة',
    saham: 'سهام بنك',
    barid: 'البريد بنك',
  },
}
