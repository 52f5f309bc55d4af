/*
 * Prints a test page with a ruler, frames, a square, letter samples and sentences that mix figures
 * with Arabic. The job gives the paper and mode, and the payload tells whether the fonts are ready
 * and how high the sheet came out. That height is null while the sheet is being measured, so the
 * page must be able to render without it. Texts come as French and Arabic pairs, which the helpers
 * below set together or in two columns.
 */
import type { ReactNode } from 'react'

import { formatPhone } from '../../../../shared/formats.ts'
import { pageSizeMm, PAPER_SIZES } from '../../../../shared/paper.ts'
import type { Language } from '../../../../shared/types/limits.ts'
import { Day } from '../../components/values.tsx'
import { formatTime } from '../../i18n/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { Ruler, Square } from './ruler.tsx'
import {
  Ar,
  Columns,
  Fr,
  Margin,
  Pair,
  Paragraphs,
  Sheet,
  type SheetJob,
  type SheetProps,
} from './sheet.tsx'
import { type Both, inBoth, printTexts } from './texts.ts'

/**
 * What is known of the sheet itself at the time it is rendered, as opposed to the job, which names
 * the paper and the mode.
 */
export interface Measured {
  /** Null until the sheet has been measured. */
  heightMm: number | null
  /**
   * While false, a bold notice is printed under the title, so that the letter samples aren't
   * judged in the wrong font.
   */
  fontsReady: boolean
}

/** Shows on paper whether a printer keeps edges, sizes, letters and the order of figures. */
export const CalibrationSheet = ({
  job,
  payload: { heightMm, fontsReady },
  ref,
}: SheetProps<Measured>) => (
  <Sheet job={job} ref={ref} className="calibration">
    <div className="frame" />
    <div className="inner frame" />
    <Ruler widthMm={PAPER_SIZES[job.paper].widthMm} />
    <Margin>
      <Pair as="h1" text={printTexts('calibration.title')} />
      {!fontsReady && (
        <div className="bold spaced">
          <Paragraphs text={printTexts('calibration.fontMissing')} />
        </div>
      )}
      <Setting name="paper" value={printTexts(`paper.${job.paper}`)} />
      <Setting name="mode" value={printTexts(`mode.${job.mode}`)} />
      <Setting name="size" value={sizeOf(job, heightMm)} />
      <Edges />
      <div className="square spaced small">
        <Square />
        <div>
          <Paragraphs text={printTexts('calibration.square')} />
        </div>
      </div>
      <Pair as="h2" text={printTexts('calibration.sizes')} />
      <LetterSizes />
      <Pair as="h2" text={printTexts('calibration.bidi.title')} />
      <ValuesInSentences />
      <p className="end">
        <Fr>{printTexts('calibration.end').fr}</Fr> <Ar>{printTexts('calibration.end').ar}</Ar>
      </p>
    </Margin>
  </Sheet>
)

/**
 * The label and its bold value are taken in the same language, so a French label never stands
 * beside an Arabic value. `name` is limited to three words because it completes the key of the
 * text.
 */
const Setting = ({ name, value }: { name: 'paper' | 'mode' | 'size'; value: Both }) => (
  <Pair
    text={inBoth((language) => (
      <>
        {printTexts(`calibration.${name}`)[language]} <b>{value[language]}</b>
      </>
    ))}
  />
)

/**
 * The figures are the same in both languages, so the function given to `inBoth` ignores its
 * argument. `Ltr` keeps width before height within the Arabic text too.
 */
function sizeOf({ paper, mode }: SheetJob, heightMm: number | null): Both {
  // A number as long as the real one: the sheet is measured with it.
  const size = pageSizeMm(paper, mode, heightMm ?? 999)
  // Without a size there are no millimetres to print, and a sentence takes their place.
  if (!size) return printTexts('calibration.sizeOfPrinter')
  return inBoth(() => (
    <Ltr>
      {size.widthMm} × {size.heightMm} mm
    </Ltr>
  ))
}

/**
 * Each word completes a text key, for which `as const` keeps the literal types. The order here is
 * the order on paper, the same in both columns.
 */
const EXPLAINED = ['ruler', 'frame', 'edges'] as const

/** Two bars end where printing may begin. */
const Edges = () => (
  <div className="edges small spaced">
    <InColumns>
      {(language) =>
        EXPLAINED.map((name) => <p key={name}>{printTexts(`calibration.${name}`)[language]}</p>)
      }
    </InColumns>
  </div>
)

/**
 * Each number sets the letter size and is also printed beside the sample, so the label can't
 * differ from what was asked for.
 */
const SIZES_PT = [8, 9, 10, 11, 12]
/**
 * Regular and bold in CSS terms. With five sizes and two languages, this makes twenty sample
 * lines.
 */
const WEIGHTS = [400, 700]

/**
 * The digits and the size sit in `Ltr`, so they keep their order at the end of an Arabic sample as
 * well.
 */
const LetterSizes = () =>
  SIZES_PT.map((size) => (
    <div key={size} className="letters" style={{ fontSize: `${size}pt` }}>
      <InColumns>
        {(language) =>
          WEIGHTS.map((fontWeight) => (
            <p key={fontWeight} style={{ fontWeight }}>
              {printTexts('calibration.sample')[language]} <Ltr>0123456789 {size} pt</Ltr>
            </p>
          ))
        }
      </InColumns>
    </div>
  ))

/**
 * Shared by both forms of the sample, so that the only difference between them is the `Bidi`
 * around one.
 */
const NAME = 'Salma Exemple'

/** As the program shows a value, and as somebody would type it. */
const SAMPLES = {
  phone: { shown: <Ltr>{formatPhone('+212612345678')}</Ltr>, typed: '06 12 34 56 78' },
  amount: { shown: <Money centimes={1250_00} language="fr" />, typed: '1 250,00 DH' },
  receipt: { shown: <Ltr>{'N°\u00a02026-000123'}</Ltr>, typed: 'N° 2026-000123' },
  date: { shown: <Day date="2026-11-12" />, typed: '12/11/2026' },
  time: { shown: <Ltr>{formatTime('14:30')}</Ltr>, typed: '14:30' },
  name: { shown: <Bidi>{NAME}</Bidi>, typed: NAME },
}
/**
 * `Object.keys` returns plain strings; the cast restores the names, which the text keys in
 * `Sentences` need. String keys keep the order in which they were written, so all the lists of
 * sentences run alike and can be compared row by row.
 */
const SAMPLE_NAMES = Object.keys(SAMPLES) as (keyof typeof SAMPLES)[]

/** Side by side, a phone or an amount that loses its order in Arabic can't be overlooked. */
const ValuesInSentences = () => (
  <>
    <div className="spaced">
      <Fr as="p" className="small">
        {printTexts('calibration.bidi.expected').fr}
      </Fr>
      <Sentences language="fr" values="shown" />
    </div>
    <Columns>
      {(['shown', 'typed'] as const).map((values) => (
        <div key={values}>
          <div className="small">
            <Paragraphs
              text={printTexts(`calibration.bidi.${values === 'shown' ? 'isolated' : 'raw'}`)}
            />
          </div>
          <Sentences language="ar" values={values} />
        </div>
      ))}
    </Columns>
  </>
)

/**
 * Used three times: for French with shown values, and for Arabic with shown and with typed ones.
 * Each sentence is a text before the value, the value, and a text after it. The explicit `{' '}`
 * is needed because JSX drops the line break that follows the value.
 */
function Sentences({ language, values }: { language: Language; values: 'shown' | 'typed' }) {
  // The capital matters: JSX would take a lower-case name for an HTML tag.
  const In = language === 'fr' ? Fr : Ar
  return SAMPLE_NAMES.map((name) => (
    <In key={name} as="p">
      {printTexts(`calibration.bidi.${name}.before`)[language]} {SAMPLES[name][values]}{' '}
      {printTexts(`calibration.bidi.${name}.after`)[language]}
    </In>
  ))
}

/**
 * Calls its child once per language, so a caller writes the content of both columns in one place.
 * `lang` and `dir` are set here, so the content itself needn't set them.
 */
const InColumns = ({ children }: { children: (language: Language) => ReactNode }) => (
  <Columns>
    <div lang="fr" dir="ltr">
      {children('fr')}
    </div>
    <div lang="ar" dir="rtl">
      {children('ar')}
    </div>
  </Columns>
)
