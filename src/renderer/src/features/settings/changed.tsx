import { useTranslation } from 'react-i18next'

/** The look of a field whose value is not saved yet. */
export const CHANGED_FIELD =
  'not-focus-visible:not-aria-invalid:border-warn-dot not-focus-visible:bg-warn-fill/40'

/** Beside the title of what holds something not saved yet. */
export function ChangedMark() {
  const { t } = useTranslation('settings')
  return <span className="text-xs font-semibold text-warn">{t('save.changed')}</span>
}

/** How many of the saved values differ, a number and its text being the same. */
export const countChanges = <Values extends object>(now: Values, saved: Values) =>
  Object.keys(saved).filter(
    (name) => String(Reflect.get(now, name)) !== String(Reflect.get(saved, name)),
  ).length
