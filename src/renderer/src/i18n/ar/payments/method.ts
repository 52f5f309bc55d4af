/*
 * Arabic texts for the way of paying.
 */
import type { Arabic } from '../../arabic.ts'
import type { method as french } from '../../fr/payments/method.ts'

/**
 * chequeNo is the lead-in to a number already known, while chequeNumber labels the field that asks
 * for it.
 */
export const method: Arabic<typeof french> = {
  legend: 'طريقة الأداء',
  label: 'الأداء',
  cash: 'نقدا',
  cheque: 'شيك',
  transfer: 'تحويل بنكي',
  chequeNo: 'شيك رقم',
  transferRef: 'تحويل بنكي رقم',
  bank: 'البنك',
  chooseBank: 'اختر البنك',
  chequeNumber: 'رقم الشيك',
  reference: 'مرجع التحويل',
  apart: 'لا يدخل إلى الصندوق: يحسب على حدة.',
}
