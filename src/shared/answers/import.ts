export interface ImportPreview {
  todo: 'ImportPreview'
}
export interface ImportResult {
  todo: 'ImportResult'
}
