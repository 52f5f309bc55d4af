export interface PayerDues {
  todo: 'PayerDues'
}
export interface UnpaidPayers {
  todo: 'UnpaidPayers'
}
