import { execFileSync } from 'node:child_process'

const MM_PER_INCH = 25.4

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
    ([, points]) => (Number(points) * MM_PER_INCH) / 72,
  )

/** How far from the left edge the ticks of the calibration's ruler were printed, in millimetres. */
export function ticksOf(pdf: Buffer): number[] {
  const dotsPerMm = 20
  const oneRow = `-gray -r ${dotsPerMm * MM_PER_INCH} -y ${dotsPerMm} -H 1 -`
  const row = run('pdftoppm', oneRow.split(' '), pdf)
  const width = Number(row.toString('latin1', 0, 20).split(/\s/)[1])
  const isInk = [...row.subarray(-width)].map((grey) => grey < 128)
  return isInk.flatMap((ink, dot) => (ink && !isInk[dot - 1] ? [dot / dotsPerMm] : []))
}

/** The first page as a PNG picture. */
export const pictureOf = (pdf: Buffer) =>
  run('pdftocairo', ['-png', '-gray', '-singlefile', '-r', '110', '-', '-'], pdf)

const poppler = (options: string[], pdf: Buffer) =>
  run('pdftotext', [...options, '-', '-'], pdf).toString()

const run = (program: string, options: string[], input: Buffer) =>
  execFileSync(program, options, { input, stdio: 'pipe', maxBuffer: 2 ** 28 })
