import './sheets.css'
import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useParams } from 'react-router'

import type { PrintJob } from '../../../../shared/answers/printing.ts'
import { AppError, call, codeOf } from '../../lib/call.ts'
import { reading } from '../../lib/readings.ts'
import { useErrorText } from '../../lib/use-error-text.ts'
import type { Measured } from './calibration-sheet.tsx'
import { heightToSend, pageRule } from './page-rule.ts'
import { Paper } from './paper.tsx'
import { checkPayload } from './payload-check.ts'
import { nextFrame, whenDrawn } from './when-drawn.ts'

const JOB_ID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/

/** Draws the one job for which the host opened this page. Nobody sees it, and nobody logs in. */
export function PrintPage() {
  const textOf = useErrorText()
  const jobId = useParams().jobId?.toLowerCase() ?? ''
  const isJob = JOB_ID.test(jobId)
  const job = useQuery({ ...reading('print.getJob', { jobId }), enabled: isJob })
  const failure = isJob ? job.error : new AppError('not_found')
  if (failure) {
    return (
      <p role="alert" data-code={codeOf(failure)}>
        {textOf(failure)}
      </p>
    )
  }
  return job.data && <DrawnJob job={job.data} />
}

/** Once the paper stands as it will be printed, it is measured and the host is told. */
function DrawnJob({ job }: { job: PrintJob }) {
  checkPayload(job)
  const paper = useRef<HTMLDivElement>(null)
  const [measured, setMeasured] = useState<Measured>({ heightMm: null, fontsReady: true })

  useEffect(() => {
    let shown = true
    async function sayReady() {
      const { fontsReady } = await whenDrawn()
      if (!shown) return
      // The calibration sheet says so, and is measured with what it says.
      if (!fontsReady) flushSync(() => setMeasured({ heightMm: null, fontsReady }))
      const heightMm = heightToSend(job, paper.current!.getBoundingClientRect().height)
      flushSync(() => setMeasured({ heightMm, fontsReady }))
      await nextFrame()
      if (shown) await call('print.ready', { jobId: job.id, heightMm })
    }
    // Without a word from this page, the host gives the job up by itself.
    sayReady().catch(() => {})
    return () => {
      shown = false
    }
  }, [job])

  return (
    <>
      <Paper job={job} measured={measured} ref={paper} />
      {measured.heightMm !== null && <style>{pageRule(job, measured.heightMm)}</style>}
    </>
  )
}
