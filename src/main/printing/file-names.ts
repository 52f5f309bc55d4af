import type { PrintDocument } from '../../shared/answers/printing.ts'
import { withoutHiddenCharacters } from '../../shared/text.ts'

/** Under which name a document saved as a PDF is proposed. */
export const pdfFileName = (document: PrintDocument) =>
  `${partsOf(document)
    .filter((part) => part !== '')
    .join('-')}.pdf`

function partsOf({ kind, payload }: PrintDocument): string[] {
  switch (kind) {
    case 'receipt':
      return ['Recu', payload.receipt.number, payload.copy === 'duplicate' ? 'DUPLICATA' : '']
    case 'close_sheet':
      return ['Cloture', payload.close.bizDate]
    case 'payout_slip':
      return ['Paie', payload.statement.month, fileNamePart(payload.statement.teacherName)]
    case 'family_statement':
      return ['Releve', fileNamePart(payload.statement.payer.name), payload.statement.today]
    case 'month_report':
      return ['Rapport', payload.report.month]
    default:
      return ['Document']
  }
}

const NAME_MAX = 60

/** A person's name without what a file system refuses or cuts off. */
function fileNamePart(name: string): string {
  const plain = withoutHiddenCharacters(name).replace(/[\\/:*?"<>|\s]+/g, ' ')
  return Array.from(plain.trim())
    .slice(0, NAME_MAX)
    .join('')
    .replace(/[. ]+$/, '')
}
