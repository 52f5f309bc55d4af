/*
 * Names the two views and picks each one's families.
 */
import type { UnpaidPayers } from '../../../../shared/answers/dues.ts'

export type UnpaidView = 'late' | 'soon'

export const familiesOf = ({ late, dueSoon }: UnpaidPayers, view: UnpaidView) =>
  view === 'soon' ? dueSoon : late
