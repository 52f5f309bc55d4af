import type { StatementLine } from '../../../../shared/answers/reports.ts'

/** Under which text a line is named; a registration fee is no month, so it has words of its own. */
export const statementKind = ({ kind, fee }: StatementLine) =>
  fee && (kind === 'due' || kind === 'waiver')
    ? (`statement.kinds.fee_${kind}` as const)
    : (`statement.kinds.${kind}` as const)
