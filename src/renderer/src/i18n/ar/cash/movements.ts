import type { Arabic } from '../../arabic.ts'
import type { movements as french } from '../../fr/cash/movements.ts'

export const movements: Arabic<typeof french> = {
  movements: {
    title: 'حركات اليوم',
    filter: 'الحركات المعروضة',
    all: 'الكل',
    receipts: 'الوصولات',
    expenses: 'المصاريف',
    none: 'لا توجد أي حركة',
    noneShown: 'لا توجد أي حركة من هذا النوع',
    time: 'الوقت',
    what: 'العملية',
    by: 'من طرف',
    amount: 'المبلغ',
    actions: 'الإجراءات',
    receipt: 'وصل',
    reversal: 'إلغاء الوصل',
    expense: 'مصروف',
    expense_cancel: 'إلغاء مصروف',
    collection: 'سحب',
    cancelled: 'ملغى',
    aboveLimit: 'فوق السقف',
    expenseActions: 'إجراءات المصروف',
    untilClose: 'ممكن إلى غاية إغلاق الصندوق',
  },

  expense: {
    new: 'تسجيل مصروف',
    description: 'يخرج المال من الصندوق.',
    kind: 'نوع المصروف',
    kindHint: 'ما أدي بهذا المال',
    choose: 'اختر',
    amount: 'المبلغ',
    amountHint: 'مثلا 85 أو 85,50',
    save: 'تسجيل المصروف',
    known:
      'كان هذا المصروف مسجلا من قبل على الساعة {{time}}. اضغط مرة أخرى فقط إذا كان هناك مصروف آخر.',
  },

  cancel: {
    menu: 'إلغاء المصروف',
    title: 'إلغاء هذا المصروف؟',
    reason: 'السبب',
    choose: 'اختر',
    keep: 'الاحتفاظ به',
    save: 'إلغاء المصروف',
  },

  collect: {
    new: 'سحب مال',
    title: 'سحب مال من الصندوق',
    description: 'يخرج المال من الصندوق ليوضع في مكان آمن.',
    amount: 'المبلغ المسحوب',
    next: 'متابعة',
    confirmTitle: 'هل هذا المبلغ صحيح؟',
    confirmBody: 'خذ هذا المال من الصندوق. لا يمكن إلغاء السحب.',
    fix: 'تصحيح',
    save: 'سحب المال',
    known: 'كان هذا السحب مسجلا من قبل على الساعة {{time}}. اضغط مرة أخرى فقط إذا كان هناك سحب آخر.',
  },

  notice: {
    expense: 'تم تسجيل المصروف',
    cancelled: 'تم إلغاء المصروف',
    collect: 'تم تسجيل السحب',
  },
}
