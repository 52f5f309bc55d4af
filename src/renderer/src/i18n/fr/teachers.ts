export const teachers = {} as const
