/** What is in force on a day, of a history that the catalogue lists with the latest first. */
export const latestBegun = <Row extends { validFrom: string }>(rows: readonly Row[], day: string) =>
  rows.find(({ validFrom }) => validFrom <= day)
