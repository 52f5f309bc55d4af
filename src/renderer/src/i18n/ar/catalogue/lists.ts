import type { Arabic } from '../../arabic.ts'
import type * as french from '../../fr/catalogue/lists.ts'

export const teachers: Arabic<typeof french.teachers> = {
  new: 'أستاذ جديد',
  none: 'لا يوجد أساتذة بعد',
  name: 'الأستاذ',
  phone: 'الهاتف',
  groups: 'الأفواج',
  form: {
    newTitle: 'أستاذ جديد',
    editTitle: 'تعديل الأستاذ',
    name: 'الاسم',
    phone: 'الهاتف',
    phoneHint: 'اختياري',
    archived: 'في الأرشيف: يحتفظ بأفواجه ولا يأخذ غيرها',
    create: 'إضافة الأستاذ',
    saved: 'تم حفظ الأستاذ.',
  },
}

export const reasons: Arabic<typeof french.reasons> = {
  new: 'سبب جديد',
  none: 'لا توجد أسباب بعد',
  label: 'السبب',
  suggestion: 'التخفيض المقترح',
  uses: {
    price: 'ثمن أقل من التعريفة',
    due: 'تصحيح مبلغ مستحق',
    receipt: 'إلغاء',
  },
  usesHint: {
    price: 'عندما يؤدي تلميذ أقل من التعريفة',
    due: 'عندما تصحح الإدارة مبلغا مستحقا أو تلغيه',
    receipt: 'عند إلغاء وصل أو تسجيل أو مصروف أو حصة',
  },
  form: {
    newTitle: 'سبب جديد',
    editTitle: 'تعديل السبب',
    use: 'الاستعمال',
    useFixed: 'لا يتغير بعد الآن. لاستعمال آخر، يجب إضافة سبب جديد.',
    labelFr: 'السبب بالفرنسية',
    labelAr: 'السبب بالعربية',
    suggestion: 'التخفيض المقترح',
    suggestionHint: 'به يملأ الثمن المتفق عليه عند التسجيل.',
    suggestions: { none: 'بدون', amount: 'مبلغ', percent: 'نسبة مئوية' },
    amountField: 'مبلغ التخفيض',
    amountHint: 'بالدرهم، مثلا 50',
    percentField: 'نسبة التخفيض',
    percentHint: 'مثلا 10 أو 12,5',
    archived: 'في الأرشيف: لا يمكن اختياره',
    create: 'إضافة السبب',
    saved: 'تم حفظ السبب.',
  },
}

export const categories: Arabic<typeof french.categories> = {
  new: 'فئة جديدة',
  none: 'لا توجد فئات بعد',
  name: 'الفئة',
  offers: 'العروض',
  form: {
    newTitle: 'فئة جديدة',
    editTitle: 'تعديل الفئة',
    nameFr: 'الاسم بالفرنسية',
    nameAr: 'الاسم بالعربية',
    archived: 'في الأرشيف: لا تقترح عروضها عند التسجيل',
    create: 'إنشاء الفئة',
    saved: 'تم حفظ الفئة.',
  },
}

export const banks: Arabic<typeof french.banks> = {
  new: 'بنك جديد',
  none: 'لا توجد أبناك بعد',
  name: 'البنك',
  hint: 'يختار البنك عندما تؤدي أسرة بشيك.',
  form: {
    newTitle: 'بنك جديد',
    editTitle: 'تعديل البنك',
    nameFr: 'الاسم بالفرنسية',
    nameAr: 'الاسم بالعربية',
    archived: 'في الأرشيف: لا يمكن اختياره',
    create: 'إضافة البنك',
    saved: 'تم حفظ البنك.',
  },
}
