import type { ImportPreview } from '../../../../shared/answers/import.ts'
import type { Sent } from '../../../../shared/types/channels.ts'

/** What was last checked, and what an import of it would do. */
export interface CheckedImport {
  input: Sent<'import.preview'>
  preview: ImportPreview
}
