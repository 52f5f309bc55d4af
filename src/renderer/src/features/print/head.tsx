import { Paragraphs } from './sheet.tsx'
import type { Both } from './texts.ts'

/** The head of a column, the French word over the Arabic one. */
export const Head = ({ text, amount = false }: { text: Both; amount?: boolean }) => (
  <th className={amount ? 'amount' : ''}>
    <Paragraphs text={text} />
  </th>
)
