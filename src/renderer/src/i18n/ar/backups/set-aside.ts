import type { Arabic } from '../../arabic.ts'
import type * as french from '../../fr/backups/set-aside.ts'

export const setAside: Arabic<typeof french.setAside> = {
  title: 'نسخ احتياطية فيها أكثر مما في هذه البيانات',
  intro: 'إذا كانت من هذا المركز، فاسترجع أحدثها. لا تستبعد إلا نسخة جاءت من مكان آخر.',
  action: 'استبعاد',
  done: 'تم استبعاد النسخة.',
  confirm: {
    title: 'هل تريد استبعاد هذه النسخة؟',
    body: 'لن تقارن البيانات بها بعد الآن. وما فيها من زيادة سيبقى غائبا.',
    yes: 'استبعاد النسخة',
  },
}

export const excused: Arabic<typeof french.excused> = {
  title: 'النسخ المستبعدة',
  intro: 'لم تعد البيانات تقارن بها. إذا لم تتعرف على إحداها، فقد غير أحد البيانات.',
  none: 'لا توجد أي نسخة مستبعدة',
  how: 'السبب',
  hows: { restore: 'استرجاع', set_aside: 'استبعدتها الإدارة' },
  when: 'تاريخ الاستبعاد',
  noteAt: 'تاريخ حماية المذكرة',
  noteWaiting: 'في الانتظار',
}
