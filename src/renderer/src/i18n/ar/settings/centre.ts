/*
 * Arabic texts for what the centre prints about itself: contact details, logo, identification
 * numbers and the foot of the receipt.
 */
import type { Arabic } from '../../arabic.ts'
import type {
  centre as frenchCentre,
  footer as frenchFooter,
  ids as frenchIds,
  preview as frenchPreview,
} from '../../fr/settings/centre.ts'

/**
 * The limit on the logo is filled in through max, in megabytes, both in the hint and in the
 * refusal, so the two must receive the same value.
 */
export const centre: Arabic<typeof frenchCentre> = {
  title: 'المركز',
  intro: 'ما يطبع على الوصولات والوثائق',
  saved: 'تم حفظ معلومات المركز.',
  identity: {
    title: 'معلومات الاتصال',
    hint: 'في أعلى الوصولات والوثائق',
    name: 'الاسم',
    address: 'العنوان',
    phone: 'الهاتف',
  },
  logo: {
    title: 'الشعار',
    current: 'الشعار المحفوظ',
    chosen: 'الشعار المختار',
    none: 'بدون شعار',
    removing: 'سيحذف الشعار.',
    hint: 'صورة PNG أو JPEG أو WebP لا تتجاوز {{max}} ميغابايت. تطبع على الوصولات الصغيرة بالأسود فقط.',
    choose: 'اختيار صورة',
    remove: 'حذف',
    tooLarge: 'هذه الصورة ثقيلة جدا: {{max}} ميغابايت على الأكثر.',
    notImage: 'هذا الملف ليس صورة PNG أو JPEG أو WebP.',
    unreadable: 'تعذرت قراءة هذه الصورة. جرب صورة أخرى.',
  },
}

/**
 * aside says that only the numbers filled in are printed. The key if is a reserved word: it works
 * as a property, but destructuring it needs another name.
 */
export const ids: Arabic<typeof frenchIds> = {
  title: 'أرقام التعريف',
  aside: 'لا يطبع منها إلا المملوء.',
  ice: 'التعريف الموحد للمقاولة (ICE)',
  iceHint: '15 رقما',
  if: 'التعريف الضريبي (IF)',
  rc: 'السجل التجاري (RC)',
  patente: 'الرسم المهني',
  cnss: 'الضمان الاجتماعي (CNSS)',
  authorisation: 'الترخيص',
}

/**
 * max changes meaning here: in the count forms it is the number of lines, in hint it is the number
 * of characters and lines gives the rest.
 */
export const footer: Arabic<typeof frenchFooter> = {
  title: 'أسفل الوصل',
  aside: '{{lines}} أسطر لكل لغة',
  fr: 'بالفرنسية',
  ar: 'بالعربية',
  count_zero: '0 من {{max}} أسطر',
  count_one: 'سطر واحد من {{max}}',
  count_two: 'سطران من {{max}}',
  count_few: '{{count}} أسطر من {{max}}',
  count_many: '{{count}} سطرا من {{max}}',
  count_other: '{{count}} سطر من {{max}}',
  hint: 'مثلا أوقات العمل. {{max}} حرف و{{lines}} أسطر على الأكثر.',
}

export const preview: Arabic<typeof frenchPreview> = {
  title: 'معاينة',
  paper: 'وصل من 80 مم',
  label: 'أسفل وصل بهذه النصوص',
}
