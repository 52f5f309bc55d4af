import type { Arabic } from '../../arabic.ts'
import type { kinds as french } from '../../fr/cash/kinds.ts'

export const kinds: Arabic<typeof french> = {
  tab: 'أنواع المصاريف',
  new: 'نوع مصروف جديد',
  none: 'لا توجد أنواع مصاريف بعد',
  name: 'نوع المصروف',
  hint: 'يختار النوع عندما يخرج مال من الصندوق.',
  form: {
    newTitle: 'نوع مصروف جديد',
    editTitle: 'تعديل نوع المصروف',
    nameFr: 'الاسم بالفرنسية',
    nameAr: 'الاسم بالعربية',
    archived: 'في الأرشيف: لا يمكن اختياره',
    create: 'إضافة النوع',
    saved: 'تم حفظ نوع المصروف.',
  },
}
