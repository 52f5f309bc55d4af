/*
 * Arabic texts about who opens the program: the accounts, the passwords, the screen lock and the
 * recovery sheet. The French types are renamed on import because the constants here carry the same
 * names.
 */
import type { Arabic } from '../../arabic.ts'
import type {
  accounts as frenchAccounts,
  lock as frenchLock,
  password as frenchPassword,
  recovery as frenchRecovery,
  secretary as frenchSecretary,
} from '../../fr/settings/accounts.ts'

/**
 * introAdmin speaks of everyone's access, intro only of the reader's own password.
 */
export const accounts: Arabic<typeof frenchAccounts> = {
  title: 'الحسابات',
  introAdmin: 'من يفتح البرنامج، وبأي كلمة مرور',
  intro: 'كلمة المرور الخاصة بك',
}

export const password: Arabic<typeof frenchPassword> = {
  title: 'كلمة المرور الخاصة بي',
  intro: 'لا يجب أن يعرفها أي شخص آخر.',
  current: 'كلمة المرور الحالية',
  new: 'كلمة المرور الجديدة',
  confirm: 'نفس الكلمة مرة ثانية',
  submit: 'تغيير كلمة المرور',
  done: 'تم تغيير كلمة المرور.',
}

/**
 * createIntro goes with creating the account, resetIntro with giving a new password to an existing
 * one.
 */
export const secretary: Arabic<typeof frenchSecretary> = {
  title: 'حساب الكاتبة',
  createIntro: 'تسجل الأداءات والتلاميذ باسمها.',
  resetIntro: 'نسيت كلمة المرور؟ أعطها كلمة جديدة.',
  name: 'اسمها',
  password: 'كلمة المرور الخاصة بها',
  create: 'إنشاء حسابها',
  account: 'حساب',
  newPassword: 'كلمة المرور الجديدة',
  reset: 'تغيير كلمة مرورها',
  resetDone: 'تم تغيير كلمة المرور. أخبرها بها.',
}

/**
 * The unit forms leave out the figure, since the number of minutes stands apart from them: 5 calls
 * for the few form, 15 for the many form.
 */
export const lock: Arabic<typeof frenchLock> = {
  section: 'القفل',
  intro: 'عندما لا يكون أحد في الاستقبال',
  title: 'قفل الشاشة',
  minutes: 'القفل بدون نشاط بعد',
  unit_zero: 'دقيقة',
  unit_one: 'دقيقة',
  unit_two: 'دقيقتان',
  unit_few: 'دقائق',
  unit_many: 'دقيقة',
  unit_other: 'دقيقة',
  hint: 'من {{min}} إلى {{max}} دقيقة',
  now: 'للقفل حالا: <keys/>',
  saved: 'تم حفظ المدة.',
}

/**
 * The confirm texts warn that the old code stops working and that the new sheet is printed before
 * going on.
 */
export const recovery: Arabic<typeof frenchRecovery> = {
  title: 'ورقة الاسترجاع',
  intro:
    'رمزها هو الطريقة الوحيدة للعودة إذا نسيت كلمة المرور. اطلب ورقة جديدة إذا ضاعت القديمة أو رآها أحد.',
  open: 'ورقة جديدة',
  confirm: {
    title: 'إنشاء ورقة جديدة؟',
    body: 'لن يصلح الرمز القديم بعد ذلك.',
    next: 'ستطبع الورقة الجديدة حالا قبل المتابعة.',
    go: 'إنشاء الورقة',
  },
}
