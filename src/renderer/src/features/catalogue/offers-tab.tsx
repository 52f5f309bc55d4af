/*
 * Draws the offers as one table, with a body for each category and a row for each offer, and opens
 * the dialogs that change an offer or show its prices and fees. The tab holds the state of the
 * open dialog; a row merely reports which part was asked for. Whether the centre charges a
 * registration fee is read once at the top and passed down, since it adds a column, a menu entry
 * and a text under the table. What a row says about its content is worked out from the catalogue's
 * other offers, groups and teachers.
 */
import { ReceiptText, SquarePen, Tag } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type {
  Catalogue,
  CatalogueGroup,
  CatalogueOffer,
} from '../../../../shared/answers/catalogue.ts'
import { isPackKind } from '../../../../shared/types/limits.ts'
import { NameList } from '../../components/name-list.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { RowMenu } from '../../components/row-menu.tsx'
import { StatusPill } from '../../components/status.tsx'
import {
  ArchivedPill,
  Empty,
  EmptyRow,
  GroupHeadRow,
  MenuCell,
  MenuHead,
  NameLines,
  PartCard,
  rowLook,
} from '../../components/table-parts.tsx'
import { Badge } from '../../components/ui/badge.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { bidiText } from '../../i18n/isolate.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { useByName, useLocalName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { useRead } from '../../lib/readings.ts'
import { useRowDialog } from '../../lib/row-dialog.ts'
import { timeForInput } from '../../lib/typed-values.ts'
import { KindTag } from './kind-tag.tsx'
import { OfferDialog } from './offer-dialog.tsx'
import { useOfferName } from './offer-name.ts'
import { PricesDialog } from './prices-dialog.tsx'
import type { CatalogueRights } from './rights.ts'
import type { TabProps } from './tabs.ts'

/**
 * The offer is kept by id, so an open dialog shows the catalogue's present version of it. `price`
 * and `fee` open the same component, which is keyed by the part so that passing from one to the
 * other starts it afresh.
 */
type Shown = { offerId: number; part: 'edit' | 'price' | 'fee' }

export function OffersTab({ catalogue, rights, showArchived }: TabProps) {
  const { t } = useTranslation('catalogue')
  const nameOf = useLocalName()
  const byName = useByName()
  const feesOn = useFeesOn()
  const tableId = useId()
  const dialog = useRowDialog<Shown>()
  // Name, price, content and menu make 4, and the fee makes 5. The heading and empty rows receive
  // this number, so it must follow any column added to or taken from the table.
  const columns = feesOn ? 5 : 4

  const offers = catalogue.offers.filter(({ archived }) => showArchived || !archived)
  // An archived category stays while one of the offers shown belongs to it. Rows are drawn inside
  // their category, so without this an active offer in an archived category would disappear from
  // the table. An active category with no offers is kept too, and gets an empty row.
  const categories = byName(
    catalogue.categories.filter(
      ({ id, archived }) =>
        showArchived || !archived || offers.some(({ categoryId }) => categoryId === id),
    ),
    nameOf,
  )
  // Searched in the whole catalogue and not in the filtered `offers`: an offer archived from its
  // own dialog leaves the table when archived ones are hidden, but the dialog must still find it.
  const shown = catalogue.offers.find(({ id }) => id === dialog.what?.offerId)
  return (
    <PartCard label={t('tabs.offers')} footer={<Footer feesOn={feesOn} isAdmin={rights.isAdmin} />}>
      {categories.length === 0 ? (
        <Empty>{t('offers.none')}</Empty>
      ) : (
        <Table className="[--amount-width:8ch]">
          <TableHeader>
            <TableRow>
              <TableHead>{t('offers.name')}</TableHead>
              <TableHead className="text-end">{t('offers.priceToday')}</TableHead>
              {feesOn && <TableHead className="text-end">{t('offers.fee')}</TableHead>}
              <TableHead className="ps-8">{t('offers.content')}</TableHead>
              <MenuHead />
            </TableRow>
          </TableHeader>
          {categories.map((category) => {
            // The prefix from `useId` keeps the id unique on the page, and `aria-labelledby` uses
            // it to name the table body after its category.
            const headId = `${tableId}-${category.id}`
            // Taken from the filtered list, so the count in the heading agrees with the rows below
            // it.
            const held = offers.filter(({ categoryId }) => categoryId === category.id)
            return (
              <TableBody key={category.id} aria-labelledby={headId}>
                <GroupHeadRow
                  id={headId}
                  columns={columns}
                  title={<Bidi>{nameOf(category)}</Bidi>}
                  archived={category.archived}
                >
                  {t('offers.count', { count: held.length })}
                </GroupHeadRow>
                {held.length === 0 && (
                  <EmptyRow columns={columns}>{t('offers.emptyCategory')}</EmptyRow>
                )}
                {byName(held, nameOf).map((offer) => (
                  <OfferRow
                    key={offer.id}
                    {...{ catalogue, offer, rights, feesOn }}
                    onShow={(part) => dialog.show({ offerId: offer.id, part })}
                  />
                ))}
              </TableBody>
            )
          })}
        </Table>
      )}
      {shown && dialog.what?.part === 'edit' && (
        <OfferDialog catalogue={catalogue} offer={shown} {...dialog.opening} />
      )}
      {shown && dialog.what && dialog.what.part !== 'edit' && (
        <PricesDialog
          key={dialog.what.part}
          {...{ catalogue, rights }}
          offer={shown}
          kind={dialog.what.part}
          {...dialog.opening}
        />
      )}
    </PartCard>
  )
}

/** Whether the centre charges a registration fee. */
function useFeesOn(): boolean {
  const { data: settings } = useRead('settings.get')
  // Until the settings are read this is false, so the table starts without the fee column and
  // gains it when they arrive with a fee set.
  return Boolean(settings?.billing.registrationFee)
}

/**
 * The sentence about fees depends on `feesOn` alone, while the link to the billing settings also
 * needs an administrator.
 */
function Footer({ feesOn, isAdmin }: { feesOn: boolean; isAdmin: boolean }) {
  const { t } = useTranslation('catalogue')
  return (
    <>
      {feesOn && `${t('offers.feesOn')} `}
      {t('offers.keep')}
      {feesOn && isAdmin && (
        <>
          {' '}
          <Link to="/settings?section=billing" className="text-link underline">
            {t('offers.settings')}
          </Link>
        </>
      )}
    </>
  )
}

interface OfferRowProps {
  catalogue: Catalogue
  offer: CatalogueOffer
  rights: CatalogueRights
  feesOn: boolean
  onShow: (part: Shown['part']) => void
}

function OfferRow({ catalogue, offer, rights, feesOn, onShow }: OfferRowProps) {
  const { t } = useTranslation('catalogue')
  const nameOf = useLocalName()
  // Entries that do not apply are `false` here and are filtered out before the menu receives them.
  // Prices can be opened without the catalogue right, under a label that speaks of seeing and not
  // changing. Fees stay within reach when the centre no longer charges any, as long as the offer
  // has some recorded.
  const items = [
    rights.catalogue && {
      label: t('offers.menu.edit'),
      icon: <SquarePen />,
      run: () => onShow('edit'),
    },
    {
      label: t(rights.catalogue ? 'offers.menu.changePrice' : 'offers.menu.seePrices'),
      icon: <Tag />,
      run: () => onShow('price'),
    },
    (feesOn || offer.fees.length > 0) && {
      label: t('offers.menu.fees'),
      icon: <ReceiptText />,
      run: () => onShow('fee'),
    },
  ]
  return (
    <TableRow className={rowLook(offer.archived)}>
      <TableCell className="whitespace-normal">
        <NameLines item={offer}>
          <KindTag kind={offer.kind} />
          <ArchivedPill archived={offer.archived} />
        </NameLines>
      </TableCell>
      <TableCell className="text-end">
        <PriceToday offer={offer} />
      </TableCell>
      {feesOn && (
        <TableCell className="text-end">
          {offer.feeC ? (
            <Amount centimes={offer.feeC}>{t('offers.perYear')}</Amount>
          ) : (
            <span className="text-ink-3">{t('offers.noFee')}</span>
          )}
        </TableCell>
      )}
      <TableCell className="ps-8 whitespace-normal">
        <OfferContent catalogue={catalogue} offer={offer} />
      </TableCell>
      <MenuCell>
        <RowMenu
          label={t('offers.menu.label', { name: bidiText(nameOf(offer)) })}
          groups={[{ items: items.filter((item) => item !== false) }]}
        />
      </MenuCell>
    </TableRow>
  )
}

function PriceToday({ offer }: { offer: CatalogueOffer }) {
  const { t } = useTranslation('catalogue')
  // Null alone means that no price is set; a price of 0 is drawn as an amount. The fee column
  // differs, as a fee of 0 reads there as no fee.
  if (offer.priceC === null) return <StatusPill tone="warn">{t('offers.noPrice')}</StatusPill>
  return (
    <Amount centimes={offer.priceC}>
      {t(offer.kind === 'course' ? 'offers.once' : 'offers.perMonth')}
    </Amount>
  )
}

/** The amounts of a column stand under each other, each over what it is paid for. */
const Amount = ({ centimes, children }: { centimes: number; children: ReactNode }) => (
  <>
    <Money centimes={centimes} className="font-semibold" />{' '}
    <span className="block text-sm text-ink-3">{children}</span>
  </>
)

/** The subjects of a pack, or the groups that teach a subject or a course. */
function OfferContent({ catalogue, offer }: { catalogue: Catalogue; offer: CatalogueOffer }) {
  const { t } = useTranslation('catalogue')
  const offerName = useOfferName(catalogue)
  if (isPackKind(offer.kind)) {
    // Going through `items` keeps the pack's own order, and an id the catalogue does not list is
    // dropped. With items [4, 9, 12] and no offer 9, two badges appear and the count says 2.
    // Archived subjects still show, since the whole catalogue is searched.
    const subjects = offer.items.flatMap((item) => catalogue.offers.filter(({ id }) => id === item))
    const count = subjects.length
    return (
      <div className="flex flex-col gap-1">
        <span className="flex flex-wrap gap-1">
          {subjects.map((subject) => (
            <Badge
              key={subject.id}
              variant="outline"
              className="h-auto shrink py-px whitespace-normal"
            >
              <Bidi>{offerName(subject)}</Bidi>
            </Badge>
          ))}
        </span>
        <span className="text-sm text-ink-3">
          {offer.kind === 'pack'
            ? t('offers.packOf', { count })
            : t('offers.chooseOf', { n: offer.chooseN ?? 0, count })}
        </span>
      </div>
    )
  }

  const groups = catalogue.groups.filter(
    ({ offerId, archived }) => offerId === offer.id && !archived,
  )
  // `first` is undefined for an empty list, which covers an offer whose groups are all archived.
  const [first] = groups
  if (!first) return <span className="text-ink-3">{t('offers.noGroup')}</span>
  // Adds up the groups' own figures: 12 and 9 give 21. A total of 0 has its own wording.
  const count = groups.reduce((sum, { attending }) => sum + attending, 0)
  const attendance = count === 0 ? t('offers.noStudent') : t('offers.students', { count })
  const teacher = catalogue.teachers.find(({ id }) => id === first.teacherId)
  // Several groups are summed up by their names, total attendance and number. A single one leaves
  // room for its teacher, omitted when not found, and the start of each weekly lesson.
  return groups.length > 1 ? (
    <div className="flex flex-col">
      <span>
        <NameList names={groups.map(({ name }) => name)} />
      </span>
      <Pieces className="text-sm text-ink-3">
        {attendance}
        {t('offers.groups', { count: groups.length })}
      </Pieces>
    </div>
  ) : (
    <div className="flex flex-col">
      <Pieces>
        <Bidi>{first.name}</Bidi>
        {teacher && <Bidi>{teacher.name}</Bidi>}
      </Pieces>
      <Pieces className="text-sm text-ink-3">
        {attendance}
        {slotsShort(first, (weekday) => t(`weekdaysShort.${weekday as 1}`))}
      </Pieces>
    </div>
  )
}

/** When each lesson of the week starts. */
const slotsShort = ({ slots }: CatalogueGroup, dayOf: (weekday: number) => string) =>
  slots.map(({ weekday, startMin }, at) => (
    <span key={at} className="whitespace-nowrap">
      {dayOf(weekday)} <Ltr>{timeForInput(startMin)}</Ltr>
    </span>
  ))
