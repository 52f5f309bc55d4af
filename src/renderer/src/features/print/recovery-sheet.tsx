import type { RecoverySheetPayload } from '../../../../shared/answers/printing.ts'
import { isIsoDate } from '../../../../shared/dates.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Margin, Pair, Paragraphs, Row, Rows, Sheet, type SheetProps } from './sheet.tsx'
import { printTexts } from './texts.ts'

/** The one place where the admin's recovery code is written down. */
export const RecoverySheet = ({
  job,
  payload: { code, issuedOn, adminName },
  ref,
}: SheetProps<RecoverySheetPayload>) => (
  <Sheet job={job} ref={ref} className="recovery">
    <Margin>
      <Pair as="h1" text={printTexts('recovery.title')} />
      <div className="spaced">
        <Paragraphs text={printTexts('recovery.what')} />
      </div>
      <div className="code-box">
        <Pair className="small" text={printTexts('recovery.code')} />
        <p className="code">
          {groupsOf(code).map((group, at) => (
            <span key={at}>{group}</span>
          ))}
        </p>
      </div>
      <Rows>
        <Row label={printTexts('recovery.issuedOn')}>
          <Ltr>{isIsoDate(issuedOn) && formatDate(issuedOn)}</Ltr>
        </Row>
        <Row label={printTexts('recovery.admin')}>
          <Bidi>{adminName}</Bidi>
        </Row>
      </Rows>
      <div className="bold spaced">
        <Paragraphs text={printTexts('recovery.keepAway')} />
      </div>
      <div className="spaced">
        <Paragraphs text={printTexts('recovery.afterUse')} />
      </div>
    </Margin>
  </Sheet>
)

/** A dash stays with the group before it, so that a line breaks only after one. */
const groupsOf = (code: string) => code.split(/(?<=-)/)
