import { initialsOf } from './initials.ts'

const TONES = {
  blue: 'bg-info-fill text-info',
  warm: 'bg-attn-fill text-attn',
  gray: 'bg-press text-ink-2',
}
const SIZES = {
  sm: 'size-7 rounded-full text-[11px]',
  md: 'size-8 rounded-full text-xs',
  lg: 'size-12 rounded-xl text-[16px]',
}

export interface AvatarProps {
  name: string
  tone?: keyof typeof TONES
  size?: keyof typeof SIZES
}

/** Always beside the written name. */
export const Avatar = ({ name, tone = 'blue', size = 'md' }: AvatarProps) => (
  <span
    aria-hidden
    className={`inline-flex shrink-0 items-center justify-center font-semibold ${TONES[tone]} ${SIZES[size]}`}
  >
    <Initials name={name} />
  </span>
)

/** Each letter stands alone: two Arabic ones would join and read as a word. */
export const Initials = ({ name }: { name: string }) => (
  <bdi className="flex [&:dir(rtl)]:gap-[0.1em] [&:dir(rtl)]:text-[0.88em]">
    {initialsOf(name).map((letter, at) => (
      <span key={at}>{letter}</span>
    ))}
  </bdi>
)
