export interface PrinterInfo {
  todo: 'PrinterInfo'
}
export interface PrintJob {
  todo: 'PrintJob'
}
export interface SaveOutcome {
  todo: 'SaveOutcome'
}
export interface SendOutcome {
  todo: 'SendOutcome'
}
