// The elements of a family's page that a step before may put the focus on.

export const ADD_STUDENT = 'add-student'
export const EDIT_PAYER = 'edit-payer'
export const enrolFocus = (studentId: number) => `enrol-${studentId}`
export const editStudentFocus = (studentId: number) => `edit-student-${studentId}`
