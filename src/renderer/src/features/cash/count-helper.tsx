/*
 * Offers a table in which notes and coins are entered pile by pile, and reports the sum in
 * centimes on each change. The typed texts are kept as they are; values and total are derived from
 * them by the functions of count-sums on every render. The sum flows one way, out through onTotal,
 * so an amount typed by hand in the field does not change the piles.
 */
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import { Input } from '../../components/ui/input.tsx'
import { ltrText } from '../../i18n/isolate.ts'
import { Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { isUntouched, NO_PILES, NOTES, type Piles, totalOf, valueOf } from './count-sums.ts'

/** Adds up the notes and coins as they are counted, pile by pile. */
export function CountHelper({ onTotal }: { onTotal: (totalC: number) => void }) {
  const { t } = useTranslation('cash')
  const [piles, setPiles] = useState(NO_PILES)
  // Gives the change handler of one pile. The new piles are built first and used for both the
  // state and the total, since piles still holds the old texts until the next render.
  const type = (pile: keyof Piles) => (typed: string) => {
    const next = { ...piles, [pile]: typed }
    setPiles(next)
    // Piles that are all blank report nothing, so a space typed by mistake doesn't replace an
    // amount entered by hand with zero. A typed 0 is a count and does report 0.
    if (!isUntouched(next)) onTotal(totalOf(next))
  }
  return (
    <section
      aria-labelledby="count-helper"
      className="flex flex-col gap-3 rounded-lg border border-line p-4"
    >
      <div>
        <h3 id="count-helper" className="font-semibold">
          {t('close.helper')}
        </h3>
        <p className="text-sm text-ink-2">{t('close.helperHint')}</p>
      </div>
      <table className="w-full [--amount-width:9ch]">
        <tbody>
          {NOTES.map((note) => (
            <Pile
              key={note}
              pile={note}
              label={t('close.notesOf', { value: ltrText(String(note)) })}
              typed={piles[note]}
              onType={type(note)}
            />
          ))}
          <Pile
            pile="coins"
            label={t('close.coinsLabel')}
            typed={piles.coins}
            onType={type('coins')}
          />
        </tbody>
      </table>
      <div className="flex flex-wrap items-baseline justify-between gap-x-4 border-t border-line pt-3">
        <span className="text-sm text-ink-2">{t('close.helperFoot')}</span>
        <span>
          {t('close.total')} <Money centimes={totalOf(piles)} className="ms-2 text-xl" />
        </span>
      </div>
    </section>
  )
}

interface PileProps {
  pile: keyof Piles
  label: string
  /**
   * The raw text, so that an unreadable entry stays visible and can be corrected.
   */
  typed: string
  onType: (typed: string) => void
}

function Pile({ pile, label, typed, onType }: PileProps) {
  const { t } = useTranslation(['cash', 'common'])
  // Null means unreadable and is not the same as 0. A blank pile shows an amount of zero; 12a
  // beside the 50 notes shows a dash, marks the field as invalid and adds nothing to the total,
  // while 3 beside the 200 notes gives 600_00.
  const valueC = valueOf(pile, typed)
  // Coins are entered as an amount and not as a number of pieces, hence the decimal keyboard and
  // no multiplication sign.
  const isCoins = pile === 'coins'
  return (
    <tr className="*:py-1">
      <th scope="row" className="w-0">
        <span className="block rounded-sm bg-press px-2 py-0.5 text-sm font-medium whitespace-nowrap">
          {isCoins ? (
            t('close.coins')
          ) : (
            <>
              <Ltr className="tabular-nums">{pile}</Ltr> {t('common:money.unit')}
            </>
          )}
        </span>
      </th>
      <td aria-hidden className="w-9 text-center text-ink-3">
        {!isCoins && '×'}
      </td>
      <td className="w-24">
        <Input
          dir="ltr"
          inputMode={isCoins ? 'decimal' : 'numeric'}
          autoComplete="off"
          aria-label={label}
          aria-invalid={valueC === null || undefined}
          className="h-8 text-end tabular-nums rtl:text-start"
          value={typed}
          onChange={(event) => onType(event.target.value)}
        />
      </td>
      <td className="text-end">
        {valueC === null ? <span className="text-bad">—</span> : <Money centimes={valueC} />}
      </td>
    </tr>
  )
}
