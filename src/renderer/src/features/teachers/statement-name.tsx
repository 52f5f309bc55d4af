/*
 * Names a statement by its teacher and month, as one translated sentence. The name is isolated
 * because it may be written in another direction than the text around it.
 */
import { useTranslation } from 'react-i18next'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { Sentence } from '../../components/sentence.tsx'
import { formatMonth } from '../../i18n/formats.ts'
import { Bidi } from '../../i18n/isolated.tsx'
import { useLanguage } from '../../i18n/use-language.ts'

/** "M. Tazi, octobre 2026" */
export function StatementName({
  statement: { teacherName, month },
}: {
  statement: TeacherStatement
}) {
  const { t } = useTranslation('teachers')
  const { language } = useLanguage()
  return (
    <Sentence
      text={t('statement.heading')}
      parts={{ name: <Bidi>{teacherName}</Bidi>, month: formatMonth(month, language) }}
    />
  )
}
