/*
 * Arabic texts for the first start on a computer: three steps, and beside them the way back in
 * from a backup. The steps run from the office printer to the admin account to the recovery sheet.
 */
import type { Arabic } from '../arabic.ts'
import type { setup as french } from '../fr/setup.ts'
import { guide } from './setup/guide.ts'

/**
 * The number of steps is also written out in words, in panel.quote and printer.intro, so adding or
 * moving a step means changing those as well as the total tag. The printer comes first because it
 * prints the sheet of the third step; skipping it is allowed, and noPrinter then stands in for its
 * name.
 */
export const setup: Arabic<typeof french> = {
  title: 'الإعداد الأول',
  panel: {
    label: 'الإعداد',
    quote: 'ثلاث خطوات في بضع دقائق.',
    foot: 'تبقى بياناتك في هذا الحاسوب.',
  },
  steps: {
    label: 'الخطوات',
    of: 'الخطوة <n/> من <total/>',
    done: 'تمت',
    printer: 'طابعة المكتب',
    admin: 'حساب الإدارة',
    sheet: 'ورقة الاسترجاع',
    noPrinter: 'ستختار لاحقا',
    hint: {
      printer: 'طابعة أوراق A4 وA5',
      admin: 'اسم وكلمة مرور',
      sheet: 'للطباعة والحفظ',
    },
  },
  printer: {
    title: 'ما هي طابعة المكتب؟',
    intro: 'ستطبع أولا ورقة الاسترجاع في الخطوة الثالثة.',
    choose: 'طابعات هذا الحاسوب',
    default: 'الافتراضية',
    none: 'لا توجد أي طابعة في هذا الحاسوب.',
    skipHint: 'يمكنك اختيار طابعة أخرى لاحقا.',
    skip: 'تخطي',
    continue: 'متابعة',
  },
  other: {
    title: 'هل كنت تستعمل البرنامج من قبل؟',
    restore: 'من حاسوب قديم أو مفتاح USB أو نسخة مشفرة',
  },
  restore: {
    open: 'استرجاع نسخة احتياطية',
    title: 'استرجاع نسخة احتياطية',
    intro: 'سيتابع هذا الحاسوب ببيانات النسخة التي تختارها.',
    back: 'رجوع',
  },
  found: {
    title: 'في هذا الحاسوب نسخ احتياطية',
    body: 'فيها بيانات مركز. استرجع أحدث نسخة للمتابعة.',
    cleanStart: 'للبدء بمركز فارغ، اتصل بالمزود.',
  },
  admin: {
    title: 'حسابك',
    intro: 'هذا حساب الإدارة، وهو يفتح كل البرنامج.',
    name: 'اسمك',
    password: 'كلمة المرور',
    confirm: 'نفس الكلمة مرة ثانية',
    back: 'رجوع',
    submit: 'إنشاء الحساب',
  },
  guide,
}
