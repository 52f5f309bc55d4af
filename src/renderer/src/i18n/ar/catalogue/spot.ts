import type { Arabic } from '../../arabic.ts'
import type { spot as french } from '../../fr/catalogue/spot.ts'

export const spot: Arabic<typeof french> = {
  new: {
    category: 'فئة جديدة…',
    teacher: 'أستاذ جديد…',
    reason: 'سبب جديد…',
    bank: 'بنك جديد…',
    expenseKind: 'نوع مصروف جديد…',
    offer: 'عرض جديد…',
    subject: 'مادة جديدة…',
    group: 'فوج جديد…',
    groupTeacher: 'تحديد الأستاذ',
    price: 'تحديد التعريفة',
  },
  whoAdds: {
    category: 'الإدارة هي من يضيف الفئات.',
    teacher: 'الإدارة هي من يضيف الأساتذة.',
    reason: 'الإدارة هي من يضيف الأسباب.',
    bank: 'الإدارة هي من يضيف الأبناك.',
    expenseKind: 'الإدارة هي من يضيف أنواع المصاريف.',
    offer: 'الإدارة هي من يضيف العروض.',
    subject: 'الإدارة هي من يضيف المواد.',
    group: 'الإدارة هي من يضيف الأفواج.',
    groupTeacher: 'الإدارة هي من يحدد الأساتذة.',
    price: 'الإدارة هي من يحدد التعريفات.',
  },
}
