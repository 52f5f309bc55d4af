export interface AttentionList {
  todo: 'AttentionList'
}
