import type { ReceiptCopy } from '../../shared/answers/printing.ts'

interface CopyClaim {
  copy: ReceiptCopy
  /** Called once, when it is known whether the copy went out. */
  settle: (wentOut: boolean) => void
}

/**
 * Sees to it that a receipt goes out as the original once at most, and only in the run of the
 * program that wrote it: whatever is not known here is a duplicate.
 */
export class ReceiptCopies {
  readonly #originals = new Map<number, 'to print' | 'on its way' | 'out'>()

  /** A payment sent twice tells of its receipt twice, perhaps after the original went out. */
  written(receiptId: number): void {
    if (!this.#originals.has(receiptId)) this.#originals.set(receiptId, 'to print')
  }

  claim(receiptId: number, asked: ReceiptCopy): CopyClaim {
    if (asked === 'duplicate' || this.#originals.get(receiptId) !== 'to print') {
      return { copy: 'duplicate', settle: () => {} }
    }
    this.#originals.set(receiptId, 'on its way')
    return {
      copy: 'original',
      settle: (wentOut) => this.#originals.set(receiptId, wentOut ? 'out' : 'to print'),
    }
  }
}
