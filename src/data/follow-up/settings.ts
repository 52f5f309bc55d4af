/*
 * Reads the follow-up settings and changes the reminder wordings. A change is checked for unknown
 * placeholders in both languages, then handed to plannedWrite with what to record and what to run.
 */
import type { FollowUpSettings } from '../../shared/answers/follow-up.ts'
import { AppFailure } from '../../shared/errors.ts'
import { DEFAULT_REMINDER_TEMPLATES, unknownPlaceholders } from '../../shared/reminder.ts'
import type { Input } from '../../shared/types/channels.ts'
import { LANGUAGES } from '../../shared/types/limits.ts'
import { graceDaysOf } from '../dues/grace-days.ts'
import { plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'

const TEMPLATES_SETTING = 'followUp.reminderTemplates'

/**
 * Until wordings have been stored, the default templates are answered.
 */
export const followUpSettingsOf = (ctx: Service): FollowUpSettings => ({
  graceDays: graceDaysOf(ctx),
  templates: ctx.getSetting(TEMPLATES_SETTING, DEFAULT_REMINDER_TEMPLATES),
})

/** The entry tells which wordings changed; what they say stands in the setting alone. */
export function setReminderTemplates(
  input: Input<'settings.setReminderTemplates'>,
  ctx: Service,
): void {
  const { fr, ar } = input
  const plan = () => {
    // Only the first unknown placeholder is reported, French before Arabic.
    const [unknown] = [...unknownPlaceholders(fr), ...unknownPlaceholders(ar)]
    if (unknown !== undefined) throw new AppFailure('unknown_placeholder', { name: unknown })
    const before = followUpSettingsOf(ctx).templates
    // Compared with the wordings in force: a new French text with the same Arabic one gives
    // ['fr'].
    return {
      detail: { changed: LANGUAGES.filter((language) => input[language] !== before[language]) },
      run: () => ctx.setSetting(TEMPLATES_SETTING, { fr, ar }),
    }
  }
  plannedWrite(ctx, 'settings.reminder_templates_set', input, plan, () => {})
}
