export interface ContactView {
  todo: 'ContactView'
}
export interface Reminder {
  todo: 'Reminder'
}
