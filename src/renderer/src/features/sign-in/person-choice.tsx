import { Check } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTranslation } from 'react-i18next'

import type { UserSummary } from '../../../../shared/answers/core.ts'
import { Avatar } from '../../components/avatar.tsx'
import { Bidi } from '../../i18n/isolated.tsx'

export interface PersonChoiceProps extends ComponentProps<'input'> {
  user: UserSummary
  /** The person was picked with the pointer. */
  onPointed: () => void
}

/** A login to choose, as a card that is a radio button all over. */
export function PersonChoice({ user, onPointed, ...props }: PersonChoiceProps) {
  const { t } = useTranslation()
  return (
    <label className="relative flex min-w-0 flex-1 basis-0 flex-col items-center gap-3 rounded-lg border border-line-strong px-3 pt-4 pb-3 text-center transition-colors has-checked:border-primary has-checked:bg-chosen has-checked:inset-ring-[0.5px] has-checked:inset-ring-primary has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-primary">
      <input
        {...props}
        type="radio"
        value={user.id}
        className="peer absolute inset-0 cursor-pointer opacity-0"
        onClick={(event) => {
          // A pick made with the arrow keys or the space bar counts no clicks.
          if (event.detail > 0) onPointed()
        }}
      />
      <span
        aria-hidden
        className="absolute end-2 top-2 hidden size-5 place-items-center rounded-full bg-primary text-white peer-checked:grid"
      >
        <Check className="size-3 stroke-3" />
      </span>
      <Avatar name={user.name} size="lg" tone={user.role === 'admin' ? 'warm' : 'blue'} />
      <span className="max-w-full">
        <Bidi className="block cut font-semibold">{user.name}</Bidi>
        <span className="text-sm text-ink-3">{t(`roles.${user.role}`)}</span>
      </span>
    </label>
  )
}
