/*
 * Lays out label and value pairs as a two-column table, where each label is the row header that
 * assistive technology reads with its value.
 */
import type { ReactNode } from 'react'

export const Facts = ({ children }: { children: ReactNode }) => (
  <table className="w-full border-collapse">
    <tbody>{children}</tbody>
  </table>
)

export const Fact = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  <tr>
    <th scope="row" className="w-72 py-1 pe-4 text-start align-top font-normal text-ink-2">
      {label}
    </th>
    <td className="py-1 font-medium wrap-anywhere">{children}</td>
  </tr>
)
