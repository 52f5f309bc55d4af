type Form = 'zero' | 'one' | 'two' | 'few' | 'many' | 'other'

/**
 * The Arabic texts of a namespace: the keys of the French ones, and for each text that follows a
 * number the six forms that Arabic has (0, 1, 2, 3 to 10, 11 to 99, the rest).
 */
export type Arabic<French> = {
  readonly [
    Key in keyof French as Key extends `${infer Name}_${Form}` ? `${Name}_${Form}` : Key
  ]: French[Key] extends string ? string : Arabic<French[Key]>
}
