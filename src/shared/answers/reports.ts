export interface MonthSums {
  todo: 'MonthSums'
}
export interface PayerStatement {
  todo: 'PayerStatement'
}
