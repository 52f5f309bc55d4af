import type { KeyboardEvent } from 'react'

/** The tick boxes of the months and fees, in the order of the screen. */
const boxesOf = (form: HTMLFormElement) => [
  ...form.querySelectorAll<HTMLInputElement>('input[name="choice"]'),
]

/** Up and down go from one box to the next, whatever student or offer it belongs to. */
export function moveAmongBoxes(event: KeyboardEvent<HTMLFormElement>) {
  const step = { ArrowUp: -1, ArrowDown: 1 }[event.key]
  const boxes = boxesOf(event.currentTarget)
  const at = boxes.indexOf(event.target as HTMLInputElement)
  if (!step || at < 0) return
  event.preventDefault()
  boxes[at + step]?.focus()
}

/** Where the person is sent back to: the first box ticked, or else the first. */
export function firstTicked(form: HTMLFormElement): HTMLElement | undefined {
  const boxes = boxesOf(form)
  return boxes.find(({ checked }) => checked) ?? boxes[0]
}
