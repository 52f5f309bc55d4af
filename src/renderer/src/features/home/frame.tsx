/*
 * Wraps a home page in a header and a footer, with the page's own content passed through between
 * them. The date, user, version and lock time all come from useStatus, while the buttons are
 * handed in by the page. The real heading is hidden from sight and can take focus from code but
 * not by Tab; the large greeting is a plain paragraph.
 */
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import { civilOf, monthOf, weekdayOf } from '../../../../shared/dates.ts'
import { Pieces } from '../../components/pieces.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { formatMonth } from '../../i18n/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { useStatus } from '../../lib/app-status.ts'

/** What stands around both homes: the day and the greeting, and below the page what runs here. */
export function HomeFrame({ actions, children }: { actions: ReactNode; children: ReactNode }) {
  // The first namespace is the default one, so keys from `common` need their prefix.
  const { t } = useTranslation(['shell', 'common'])
  // The user can be missing; the page's name then takes the place of the greeting.
  const { bizDate, user, appVersion, lockMinutes } = useStatus()
  return (
    <>
      <header className="flex flex-wrap items-end justify-between gap-x-6 gap-y-3">
        <div className="min-w-0">
          <h1 tabIndex={-1} className="sr-only">
            {t('nav.home')}
          </h1>
          <p className="text-sm text-ink-2">
            <LongDate date={bizDate} />
          </p>
          <p className="text-4xl">
            {user ? (
              <Sentence text={t('home.hello')} parts={{ name: <Bidi>{user.name}</Bidi> }} />
            ) : (
              t('nav.home')
            )}
          </p>
        </div>
        <div className="flex flex-wrap items-center gap-3">{actions}</div>
      </header>
      {children}
      <footer className="text-xs text-ink-3">
        <Pieces>
          <Ltr>
            {t('common:appName')} {appVersion}
          </Ltr>
          {t('home.lock', { count: lockMinutes })}
        </Pieces>
      </footer>
    </>
  )
}

/** "Jeudi 12 novembre 2026" */
function LongDate({ date }: { date: string }) {
  // The weekday's number becomes part of the key, and `as 1` only satisfies the typed keys. The
  // translated sentence sets the order of the parts, so each language can place weekday, day and
  // month its own way.
  const { t } = useTranslation(['shell', 'catalogue'])
  return (
    <Sentence
      text={t('home.date')}
      parts={{
        weekday: t(`catalogue:weekdays.${weekdayOf(date) as 1}`),
        day: <Ltr>{civilOf(date).day}</Ltr>,
        month: formatMonth(monthOf(date)),
      }}
    />
  )
}
