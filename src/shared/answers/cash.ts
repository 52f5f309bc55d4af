export interface CashDayView {
  todo: 'CashDayView'
}
export interface CashStatus {
  todo: 'CashStatus'
}
export interface CloseView {
  todo: 'CloseView'
}
export interface MovementView {
  todo: 'MovementView'
}
