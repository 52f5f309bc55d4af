import { execFileSync } from 'node:child_process'

export interface Word {
  text: string
  left: number
  right: number
  top: number
  bottom: number
}

export interface PageRead {
  widthMm: number
  heightMm: number
  words: Word[]
}

/** The lines of a PDF as they stand on the paper, left to right, without their spaces. */
export const linesOf = (pdf: Buffer) =>
  poppler(['-layout'], pdf).split('\n').map(withoutSpaces).filter(Boolean)

/** Letters that are drawn apart are read as words, so spaces tell nothing. */
export const withoutSpaces = (text: string) =>
  text.replace(/[\s\u200e\u200f\u202a-\u202e\u2066-\u2069]/g, '')

/** Where every word stands, in millimetres. */
export function pagesOf(pdf: Buffer): PageRead[] {
  const [, ...pages] = poppler(['-bbox'], pdf).split('<page ')
  return pages.map((page) => {
    const [size, ...words] = page.split('<word ')
    const [widthMm, heightMm] = millimetresIn(size!)
    return {
      widthMm: widthMm!,
      heightMm: heightMm!,
      words: words.map((word) => {
        const [left, top, right, bottom] = millimetresIn(word) as [number, number, number, number]
        return { text: word.replace(/^[^>]*>|<[\s\S]*/g, ''), left, top, right, bottom }
      }),
    }
  })
}

const millimetresIn = (tag: string) =>
  [...tag.replace(/>[\s\S]*/, '').matchAll(/"([\d.]+)"/g)].map(
    ([, points]) => (Number(points) * 25.4) / 72,
  )

const poppler = (options: string[], pdf: Buffer) =>
  execFileSync('pdftotext', [...options, '-', '-'], { input: pdf, encoding: 'utf8' })
