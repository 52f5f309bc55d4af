/*
 * A combobox over offers grouped by category: typing filters the list, and the arrow keys or the
 * mouse pick from it. The focus stays in the text field throughout, while a marked position stands
 * for the current option. The sections are flattened into one run of entries, with the optional
 * entry for a new offer at the end, and both keyboard and mouse choose by position in that run.
 * Closing drops the typed text, so the field shows the chosen offer again.
 */
import { ChevronDown, Plus } from 'lucide-react'
import { type KeyboardEvent, useEffect, useId, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { CatalogueOffer } from '../../../../../shared/answers/catalogue.ts'
import { useFieldIds } from '../../../components/field.tsx'
import { Badge } from '../../../components/ui/badge.tsx'
import { Input, Label } from '../../../components/ui/input.tsx'
import { Bidi } from '../../../i18n/isolated.tsx'
import { useLocalName } from '../../../i18n/local-name.ts'
import { Money } from '../../../i18n/money.tsx'
import { matchingSections, type OfferSection } from './offer-search.ts'

export interface OfferPickerProps {
  label: string
  hint: string
  sections: readonly OfferSection[]
  value: CatalogueOffer | undefined
  onPick: (offer: CatalogueOffer) => void
  /** The line that states the field's problem, while there is one. */
  errorId?: string | undefined
  /**
   * In centimes; null leaves the price out of the option.
   */
  priceOf: (offer: CatalogueOffer) => number | null
  /** A last entry that creates an offer. */
  newEntry?: { label: string; onChoose: () => void } | undefined
}

/** Finds an offer by a few letters of its name or of its category's. */
export function OfferPicker({
  label,
  hint,
  sections,
  value,
  onPick,
  errorId,
  priceOf,
  newEntry,
}: OfferPickerProps) {
  const { t } = useTranslation(['people', 'catalogue'])
  const localName = useLocalName()
  const { id, hintId } = useFieldIds(undefined, hint, undefined)
  const listId = useId()
  const list = useRef<HTMLDivElement>(null)
  /** Null while the field shows the offer chosen. */
  const [typed, setTyped] = useState<string | null>(null)
  const [isOpen, setOpen] = useState(false)
  // The position as last set, which may exceed a list that has shrunk since; `markedAt` is the one
  // to read.
  const [marked, setMarked] = useState(0)

  // A field that has been emptied counts like one not typed in: the whole list shows.
  const found = typed ? matchingSections(sections, typed) : sections
  // Positions run on across categories: after a first category with 2 offers, the next one starts
  // at 2.
  const offers = found.flatMap((section) => section.offers)
  // The entry for a new offer comes last, at position `offers.length`, and stays there whatever is
  // typed.
  const entries = offers.length + (newEntry ? 1 : 0)
  // Null while nothing can be marked. If 4 was marked and 3 entries remain, the mark falls on 2,
  // the last of them.
  const markedAt = isOpen && entries > 0 ? Math.min(marked, entries - 1) : null
  // Ties an option to `aria-activedescendant`, by which a screen reader follows the mark although
  // the focus never leaves the field.
  const optionId = (at: number) => `${listId}-${at}`

  // As the options never get the focus, the browser doesn't scroll to them by itself. `nearest`
  // moves the list only when the marked option is out of view.
  useEffect(() => {
    if (markedAt === null) return
    list.current?.querySelector('[data-marked]')?.scrollIntoView({ block: 'nearest' })
  }, [markedAt])

  const close = () => {
    setOpen(false)
    setTyped(null)
  }
  // `offers` is still the list of this render, so `at` stays valid after `close` has reset the
  // text. With 3 offers, position 3 finds none and so means the new entry.
  const choose = (at: number) => {
    close()
    const offer = offers[at]
    if (offer) onPick(offer)
    else newEntry?.onChoose()
  }
  const onKeyDown = (event: KeyboardEvent) => {
    // The key's default is kept here, so Tab still moves on to the next field.
    if (event.key === 'Tab') return close()
    if (event.key === 'ArrowDown') {
      setOpen(true)
      const chosenAt = offers.findIndex((offer) => offer.id === value?.id)
      // On a closed list the first press opens it at the chosen offer, or at 0 when `findIndex`
      // gives -1. On an open one the mark moves down and stops at the last entry.
      setMarked(isOpen ? Math.min((markedAt ?? 0) + 1, entries - 1) : Math.max(chosenAt, 0))
    } else if (!isOpen) {
      // With the list closed, keys such as Enter keep their usual effect in the form.
      return
    } else if (event.key === 'ArrowUp') {
      setMarked(Math.max((markedAt ?? 0) - 1, 0))
    } else if (event.key === 'Enter') {
      // A held Enter repeats and would choose unintentionally, so repeats are ignored; their
      // default is still prevented below.
      if (markedAt !== null && !event.repeat) choose(markedAt)
    } else if (event.key === 'Escape') {
      close()
    } else {
      // Other keys edit the text, so their default must go through.
      return
    }
    // Reached by the keys handled above: the arrows would otherwise move the caret, and Enter
    // could submit the form.
    event.preventDefault()
  }

  return (
    <div className="relative flex flex-col gap-1">
      <Label htmlFor={id}>{label}</Label>
      <div className="relative">
        <Input
          autoFocus
          id={id}
          name="offer"
          dir="auto"
          role="combobox"
          autoComplete="off"
          spellCheck={false}
          data-with-button
          aria-autocomplete="list"
          aria-expanded={isOpen}
          aria-controls={listId}
          aria-activedescendant={markedAt === null ? undefined : optionId(markedAt)}
          aria-invalid={errorId ? true : undefined}
          aria-describedby={[hintId, errorId].filter(Boolean).join(' ')}
          value={typed ?? (value ? localName(value) : '')}
          onChange={({ target }) => {
            setTyped(target.value)
            setOpen(true)
            // The filter may now give other offers, so the mark returns to the first match.
            setMarked(0)
          }}
          // What is typed next replaces the offer chosen.
          onFocus={({ target }) => target.select()}
          onClick={({ currentTarget }) => {
            // A click places the caret and drops the selection made on focus, so it is made again
            // while nothing has been typed.
            if (typed === null) currentTarget.select()
            setOpen(!isOpen)
          }}
          onBlur={close}
          onKeyDown={onKeyDown}
        />
        <ChevronDown
          aria-hidden
          className="pointer-events-none absolute inset-y-0 end-3 my-auto text-ink-2"
        />
        {isOpen && (
          <div className="absolute inset-x-0 top-full z-10 mt-1 rounded-lg bg-surface shadow-pop">
            {offers.length === 0 && (
              <p role="status" className="px-3 py-2 text-ink-2">
                {t('enrol.offerNone')}
              </p>
            )}
            {entries > 0 && (
              <div
                ref={list}
                id={listId}
                role="listbox"
                aria-label={label}
                className="max-h-60 overflow-y-auto overscroll-contain p-1"
                // The focus stays in the field.
                onMouseDown={(event) => event.preventDefault()}
              >
                {found.map(({ category, offers: inCategory }) => (
                  <div key={category.id} role="group" aria-label={localName(category)}>
                    <div aria-hidden data-slot="menu-label">
                      <Bidi>{localName(category)}</Bidi>
                    </div>
                    {inCategory.map((offer) => {
                      // The sections share their offer objects with the flat list, so looking one
                      // up by identity gives its position there.
                      const at = offers.indexOf(offer)
                      const priceC = priceOf(offer)
                      return (
                        <div
                          key={offer.id}
                          id={optionId(at)}
                          role="option"
                          aria-selected={offer.id === value?.id}
                          data-slot="menu-item"
                          data-highlighted={at === markedAt || undefined}
                          data-marked={at === markedAt || undefined}
                          onClick={() => choose(at)}
                        >
                          <Bidi className="cut font-medium">{localName(offer)}</Bidi>
                          <Badge variant="secondary">{t(`catalogue:kindTags.${offer.kind}`)}</Badge>
                          {priceC !== null && <Money centimes={priceC} className="ms-auto" />}
                        </div>
                      )
                    })}
                  </div>
                ))}
                {newEntry && (
                  <div
                    id={optionId(offers.length)}
                    role="option"
                    aria-selected={false}
                    data-slot="menu-item"
                    data-highlighted={markedAt === offers.length || undefined}
                    data-marked={markedAt === offers.length || undefined}
                    className="text-link"
                    onClick={() => choose(offers.length)}
                  >
                    <Plus aria-hidden />
                    {newEntry.label}
                  </div>
                )}
              </div>
            )}
          </div>
        )}
      </div>
      <p id={hintId} className="text-sm paragraph text-ink-2">
        {hint}
      </p>
    </div>
  )
}
