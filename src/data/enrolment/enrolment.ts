/*
 * Routes each enrolment channel to its handler. Previewing and creating are written out here and
 * both go through planNew, so one set of rules judges them; the handlers for later changes are
 * imported. A preview turns the plan straight into an answer. Creation passes plannedWrite a plan,
 * whose run stores the rows and settles the dues, and an answer that reads the student's whole
 * family.
 */
import type { Input } from '../../shared/types/channels.ts'
import { feeDetail, settleDues } from '../dues/write-dues.ts'
import type { DataModule } from '../module.ts'
import { type Now, todayOf } from '../now.ts'
import { plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'
import {
  addGroup,
  cancelEnrolment,
  changeGroup,
  changePrice,
  endEnrolment,
  endGroup,
} from './changes.ts'
import { familyOfStudent } from './family.ts'
import { insertEnrolment, planNew, previewOf } from './new-enrolment.ts'

/**
 * What each student is enrolled in. Nothing of an enrolment is ever changed in place: its end, its
 * groups and its price are further rows, and each write makes its dues match what the rows now say.
 */
export const enrolmentModule = {
  name: 'enrolment',
  handlers: {
    'enrolment.preview': previewEnrolment,
    'enrolment.create': createEnrolment,
    'enrolment.addGroup': addGroup,
    'enrolment.endGroup': endGroup,
    'enrolment.changeGroup': changeGroup,
    'enrolment.end': endEnrolment,
    'enrolment.cancel': cancelEnrolment,
    'enrolment.changePrice': changePrice,
  },
} satisfies DataModule

function previewEnrolment(input: Input<'enrolment.preview'>, ctx: Service) {
  const today = todayOf(ctx)
  return previewOf(ctx, today, planNew(ctx, today, input))
}

function createEnrolment(input: Input<'enrolment.create'>, ctx: Service) {
  const plan = ({ today }: Now) => {
    // Spreading false adds no keys, so paidUntil and firstPeriod appear in the detail only when
    // some months were paid outside.
    const { belowList, paidUntil, enrolment } = planNew(ctx, today, input)
    const { id, studentId, offerId, amountC, listC, reasonId, firstPeriod } = enrolment
    return {
      detail: {
        enrolmentId: id,
        studentId,
        offerId,
        amountC,
        listC,
        reasonId,
        belowList,
        ...(paidUntil !== null && { paidUntil, firstPeriod }),
      },
      // settleDues gets the id alone, so the rows must be stored before it can work out what they
      // owe.
      run: (seq: number) => {
        insertEnrolment(ctx, seq, enrolment)
        return feeDetail(settleDues(ctx, seq, [id], today).feeDueIds)
      },
    }
  }
  const answer = () => familyOfStudent(ctx, input.studentId)
  return plannedWrite(ctx, 'enrolment.created', input, plan, answer)
}
