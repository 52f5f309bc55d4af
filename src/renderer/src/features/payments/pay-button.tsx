import { Banknote } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'

import type { PayerRow } from '../../../../shared/answers/people.ts'
import { Button } from '../../components/ui/button.tsx'
import { Kbd } from '../../components/ui/kbd.tsx'
import { usePageShortcut } from '../../lib/shortcut.ts'
import { payAskedIn } from './open-pay.ts'
import { PayDialog } from './pay/pay-dialog.tsx'

interface Opening {
  open: boolean
  /** Asks for a paper receipt of that day. */
  paperDate: string | null
  /** The navigation whose payment was opened last. */
  answered: string | null
}

const CLOSED: Opening = { open: false, paperDate: null, answered: null }

/** The main button of a family's page, which takes a payment. */
export function PayButton({ payer }: { payer: PayerRow }) {
  const { t } = useTranslation('payments')
  const button = useRef<HTMLButtonElement>(null)
  const { state, pathname, key } = useLocation()
  const navigate = useNavigate()
  const asked = payAskedIn(state)
  const [{ open, paperDate, answered }, setOpening] = useState<Opening>(CLOSED)

  // A payment asked by another page opens once: coming back to this address doesn't ask again.
  if (asked && answered !== key) setOpening({ open: true, answered: key, ...asked })
  const isAsked = asked !== null
  useEffect(() => {
    if (isAsked) void navigate(pathname, { replace: true })
  }, [isAsked, pathname, navigate])

  const pay = () => setOpening({ open: true, paperDate: null, answered })
  usePageShortcut('p', pay, !open)
  return (
    <>
      <Button
        ref={button}
        type="button"
        aria-expanded={open}
        aria-keyshortcuts="Control+P"
        onClick={pay}
      >
        <Banknote />
        {t('family.pay')}
        <Kbd aria-hidden>Ctrl P</Kbd>
      </Button>
      <PayDialog
        payer={payer}
        paperDate={paperDate}
        open={open}
        onClose={() => setOpening({ open: false, paperDate, answered })}
        finalFocus={() => button.current}
      />
    </>
  )
}
