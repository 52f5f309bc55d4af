/*
 * Draws the heading shared by the enrolment screens: the title, the student's name and, when a
 * step is given, the bars that show how far along it is.
 */
import { useTranslation } from 'react-i18next'

import type { StudentRow } from '../../../../../shared/answers/people.ts'
import { StepBars } from '../../../components/step-bars.tsx'
import { DialogDescription, DialogHeader, DialogTitle } from '../../../components/ui/dialog.tsx'
import { Bidi } from '../../../i18n/isolated.tsx'

/**
 * The position here is the step number that callers pass, and the name is part of the translation
 * key, so reordering or renaming touches both.
 */
const STEPS = ['offer', 'groups', 'price', 'confirm'] as const

export interface EnrolHeadProps {
  student: StudentRow
  /** From 0; 4 when all are done. */
  step?: number
}

/**
 * Step 0 still draws the bars; only leaving it out hides them.
 */
export function EnrolHead({ student, step }: EnrolHeadProps) {
  const { t } = useTranslation('people')
  return (
    <div className="flex flex-wrap items-start justify-between gap-x-8 gap-y-3">
      <DialogHeader>
        <DialogTitle>{t('enrol.title')}</DialogTitle>
        <DialogDescription>
          <Bidi>{student.name}</Bidi>
        </DialogDescription>
      </DialogHeader>
      {step !== undefined && (
        <StepBars
          label={t('enrol.steps')}
          steps={STEPS.map((name, at) => `${at + 1} · ${t(`enrol.step.${name}`)}`)}
          current={step}
          className="w-110 max-w-full pt-2"
        />
      )}
    </div>
  )
}
