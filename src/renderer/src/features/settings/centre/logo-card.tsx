/*
 * Shows the centre's logo in a settings card and lets the admin choose another or ask for its
 * removal. The card writes nothing itself: each action goes to the draft, whose change is a PNG in
 * base64, null for a removal or undefined for none, and the box shows that change ahead of the
 * saved logo. A hidden file input does the choosing, opened by the visible button. A file that is
 * turned down leaves a problem in the draft, which is shown at the foot of the card.
 */
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'

import { ErrorNote, Refusal } from '../../../components/notes.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { useRead } from '../../../lib/readings.ts'
import { ChangedMark } from '../changed.tsx'
import { SettingsCard } from '../section.tsx'
import { LOGO_FILE_BYTES_MAX, LOGO_TYPES } from './draw-logo.ts'
import type { LogoDraft } from './logo-draft.ts'

export interface LogoCardProps {
  hasLogo: boolean
  draft: LogoDraft
}

export function LogoCard({ hasLogo, draft }: LogoCardProps) {
  const { t } = useTranslation('settings')
  const chooser = useRef<HTMLInputElement>(null)
  const chooseButton = useRef<HTMLButtonElement>(null)
  // Read only when there is a saved logo; until it arrives the box stays empty.
  const saved = useRead('settings.getLogo', { enabled: hasLogo })
  const { change, problem } = draft
  // Null counts as a change too, so a removal marks the card and hides the remove button.
  const changed = change !== undefined
  const limit = { max: LOGO_FILE_BYTES_MAX / 1_000_000 }
  // The remove button goes away once the change is null, so the focus moves to the button that
  // stays.
  const remove = () => {
    draft.remove()
    chooseButton.current?.focus()
  }
  return (
    <SettingsCard title={t('centre.logo.title')} aside={changed && <ChangedMark />}>
      <div className="flex flex-col gap-3">
        <div
          className={`grid h-28 place-items-center rounded-md border p-3 text-sm text-ink-2 ${changed ? 'border-warn-dot bg-warn-fill/40' : 'border-line bg-sunken'}`}
        >
          {change ? (
            <Logo png={change} label={t('centre.logo.chosen')} />
          ) : change === null ? (
            <span className="text-warn">{t('centre.logo.removing')}</span>
          ) : hasLogo ? (
            saved.data?.png && <Logo png={saved.data.png} label={t('centre.logo.current')} />
          ) : (
            t('centre.logo.none')
          )}
        </div>
        {hasLogo && <ErrorNote error={saved.error} />}
        <p className="text-sm paragraph text-ink-2">{t('centre.logo.hint', limit)}</p>
        <input
          ref={chooser}
          hidden
          type="file"
          accept={LOGO_TYPES.join()}
          onChange={({ target }) => {
            // The file is taken out before the input is emptied. With no file, pick still runs and
            // drops an earlier choice, though not a removal.
            void draft.pick(target.files?.[0])
            // The same file can then be chosen again.
            target.value = ''
          }}
        />
        <div className="flex flex-wrap gap-2">
          <Button
            ref={chooseButton}
            type="button"
            variant="outline"
            onClick={() => chooser.current?.click()}
          >
            {t('centre.logo.choose')}
          </Button>
          {hasLogo && !changed && (
            <Button type="button" variant="ghost" onClick={remove}>
              {t('centre.logo.remove')}
            </Button>
          )}
        </div>
        {problem && <Refusal>{t(`centre.logo.${problem}`, limit)}</Refusal>}
      </div>
    </SettingsCard>
  )
}

/** As on paper: on white. */
const Logo = ({ png, label }: { png: string; label: string }) => (
  <img
    src={`data:image/png;base64,${png}`}
    alt={label}
    className="max-h-20 max-w-full bg-white object-contain"
  />
)
