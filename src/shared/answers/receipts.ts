export interface ReceiptSummary {
  todo: 'ReceiptSummary'
}
export interface ReceiptView {
  todo: 'ReceiptView'
}
