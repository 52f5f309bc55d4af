/*
 * Turns a print job into the sheet that belongs to its kind, and lays that sheet out once or
 * twice. Paper decides on the layout from the job's paper, then OneSheet picks the component from
 * the job's kind and hands it the payload. The ref travels to the outermost box, because the print
 * page measures that box before it tells the host the height.
 */
import type { Ref } from 'react'

import type { PrintJob } from '../../../../shared/answers/printing.ts'
import { CalibrationSheet, type Measured } from './calibration-sheet.tsx'
import { CloseSheet } from './close-sheet.tsx'
import { FamilyStatementSheet } from './family-statement-sheet.tsx'
import { MonthReportSheet } from './month-report-sheet.tsx'
import { PayoutSlipSheet, type SlipCopy } from './payout-slip-sheet.tsx'
import { ReceiptSheet } from './receipt-sheet.tsx'
import { RecoverySheet } from './recovery-sheet.tsx'
import { SAMPLE_CENTRE, sampleReceipt } from './sample-receipt.ts'
import { Ar, Fr } from './sheet.tsx'
import { printTexts } from './texts.ts'

interface PaperProps {
  job: PrintJob
  /**
   * Only the calibration sheet takes this, as its payload; it changes after the first drawing,
   * once the height is known.
   */
  measured: Measured
  ref?: Ref<HTMLDivElement>
}

/** The whole paper of a job: one sheet, or two A5 copies side by side to be cut apart. */
export function Paper({ job, measured, ref }: PaperProps) {
  if (job.paper !== 'a4_two_a5') return <OneSheet job={job} measured={measured} ref={ref} />
  // The halves are drawn as plain A5 sheets in the mode of the whole job. They get no ref, since
  // the box around both is the one measured.
  const half: PrintJob = { ...job, paper: 'a5' }
  const cut = printTexts('cut')
  return (
    <div className="two-up" ref={ref}>
      <OneSheet job={half} measured={measured} copy="teacher" />
      {/* A code stands on one sheet alone. */}
      {job.kind !== 'recovery_sheet' && <OneSheet job={half} measured={measured} copy="centre" />}
      <div className="cut">
        <span>
          <Fr>{cut.fr}</Fr> <Ar>{cut.ar}</Ar>
        </span>
      </div>
    </div>
  )
}

/**
 * The copy goes to the payout slip alone: another kind on this paper gives two equal halves, and a
 * slip on a whole sheet bears no copy mark.
 */
function OneSheet({ job, measured, copy, ref }: PaperProps & { copy?: SlipCopy }) {
  switch (job.kind) {
    case 'calibration':
      return <CalibrationSheet job={job} payload={measured} ref={ref} />
    case 'sample_receipt': {
      // The job carries just a number of lines here; the receipt itself is made up on the spot and
      // marked as a specimen.
      const receipt = sampleReceipt(job.payload.lines)
      const payload = { receipt, centre: SAMPLE_CENTRE, logo: null, copy: 'specimen' } as const
      return <ReceiptSheet job={job} payload={payload} ref={ref} />
    }
    case 'receipt':
      return <ReceiptSheet job={job} payload={job.payload} ref={ref} />
    case 'close_sheet':
      return <CloseSheet job={job} payload={job.payload} ref={ref} />
    case 'recovery_sheet':
      return <RecoverySheet job={job} payload={job.payload} ref={ref} />
    case 'payout_slip':
      return <PayoutSlipSheet job={job} payload={job.payload} copy={copy} ref={ref} />
    case 'family_statement':
      return <FamilyStatementSheet job={job} payload={job.payload} ref={ref} />
    case 'month_report':
      return <MonthReportSheet job={job} payload={job.payload} ref={ref} />
  }
}
