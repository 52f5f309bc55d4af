import { useId } from 'react'

import { Initials } from './avatar.tsx'

/** The program's own mark, beside its written name. */
export function AppMark({ className = 'size-8.5' }: { className?: string }) {
  // Each mark has a gradient of its own: one hidden with its screen would leave the others blank.
  const gradient = `app-mark-${useId().replace(/[^\w-]/g, '')}`
  return (
    <svg aria-hidden viewBox="0 0 34 34" className={`shrink-0 ${className}`}>
      <linearGradient id={gradient} x1="0" y1="0" x2="0" y2="1">
        <stop stopColor="#4168E6" />
        <stop offset="1" stopColor="#2445B4" />
      </linearGradient>
      <rect width="34" height="34" rx="10" fill={`url(#${gradient})`} />
      <path
        d="M11.5 8v18M11.5 19.5a5.5 5.5 0 0 1 11 0V26"
        fill="none"
        stroke="#fff"
        strokeWidth="3.5"
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </svg>
  )
}

/** The centre's initials, beside its written name. One word with inner capitals gives two. */
export const BrandMark = ({ name, className = '' }: { name: string; className?: string }) => (
  <span
    aria-hidden
    className={`inline-flex size-8.5 shrink-0 items-center justify-center rounded-lg bg-ink text-xs font-bold text-white ${className}`}
  >
    <Initials name={name.replace(/(?<=\p{Ll})(?=\p{Lu})/gu, ' ')} />
  </span>
)
