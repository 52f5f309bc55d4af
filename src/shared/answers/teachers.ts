export interface PayTerm {
  todo: 'PayTerm'
}
export interface SessionView {
  todo: 'SessionView'
}
export interface TeacherPayMonth {
  todo: 'TeacherPayMonth'
}
export interface TeacherStatement {
  todo: 'TeacherStatement'
}
