/*
 * Offers ready-made entries for the catalogue's lists and creates the ticked ones when the step is
 * submitted. The outer component holds the form back until the catalogue is read, so the form can
 * work from complete data. Each list's items are derived on every render from its existing entries
 * and the changes kept in onScreen, and the same derived ticks feed both the check for missing
 * lists and the writes. Submitting runs that check first and saves only when it finds nothing.
 */
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../../shared/answers/catalogue.ts'
import { useAction } from '../../../lib/submission.ts'
import { useCatalogue } from '../../catalogue/catalogue.ts'
import type { StepProps } from '../guide-steps.ts'
import { useListWrites } from '../starters/list-writes.ts'
import { StarterList } from '../starters/starter-list.tsx'
import { existingOf, itemsOf, type ListName, type StarterItem, USES } from '../starters/starters.ts'
import { GuideCard, GuideStepForm, StepLoading } from '../step-form.tsx'

export function ListsStep(step: StepProps) {
  const catalogue = useCatalogue()
  if (!catalogue.data) return <StepLoading readings={[catalogue]} onBack={step.onBack} />
  return <ListsForm {...step} catalogue={catalogue.data} />
}

const REASONS = ['reasonsPrice', 'reasonsDue', 'reasonsReceipt'] as const

/** In the order in which they are created. */
const LISTS = ['categories', ...REASONS, 'expenseKinds'] as const

function ListsForm({ catalogue, ...step }: StepProps & { catalogue: Catalogue }) {
  const { t } = useTranslation(['setup', 'catalogue'])
  const create = useListWrites()
  const [onScreen, setOnScreen] = useState<Partial<Record<ListName, StarterItem[]>>>({})
  const [missing, setMissing] = useState<readonly ListName[]>([])

  // These helpers keep no copy of their own, so a refreshed catalogue or a changed tick shows up
  // in the display, the check and the save alike.
  const existing = (list: ListName) => existingOf(catalogue, list)
  const items = (list: ListName) => itemsOf(list, existing(list), onScreen[list])
  const ticked = (list: ListName) => items(list).filter((item) => item.ticked)
  /** Categories can wait for the first offer. */
  const isMissing = (list: ListName) =>
    list !== 'categories' && existing(list).length === 0 && ticked(list).length === 0

  // Each create is awaited before the next starts, which keeps the order of LISTS. If one rejects,
  // the loop ends and the lists after it are not sent.
  const save = useAction(async () => {
    for (const list of LISTS) await create(list, ticked(list))
  }, step.onNext)

  const props = (list: ListName) => ({
    existing: existing(list),
    items: items(list),
    missing: missing.includes(list),
    onChange: (changed: StarterItem[]) => {
      // A list gets an entry here once it is changed; until then itemsOf receives undefined for
      // it.
      setOnScreen({ ...onScreen, [list]: changed })
      // A change lifts the mark from its own list at once, even if nothing is ticked yet. The next
      // submit checks again.
      setMissing(missing.filter((each) => each !== list))
    },
  })
  return (
    <GuideStepForm
      {...step}
      title={t('guide.steps.lists')}
      lead={t('guide.lists.lead')}
      pending={save.pending}
      error={save.error}
      onSubmit={() => {
        // With no kinds of expense existing or ticked and all reasons filled, this gives
        // ['expenseKinds'] and nothing is sent.
        const empty = LISTS.filter(isMissing)
        // The local value decides below, because the missing state still holds the old list during
        // this run.
        setMissing(empty)
        if (empty.length === 0) void save.run()
      }}
    >
      <GuideCard>
        <StarterList
          {...props('categories')}
          legend={t('guide.lists.categories')}
          hint={t('guide.lists.categoriesHint')}
        />
      </GuideCard>
      <GuideCard>
        <div>
          <h3 className="text-lg">{t('guide.lists.reasons')}</h3>
          <p className="text-sm paragraph text-ink-2">{t('guide.lists.reasonsHint')}</p>
        </div>
        {REASONS.map((list) => (
          <StarterList
            key={list}
            {...props(list)}
            legend={t(`catalogue:reasons.uses.${USES[list]}`)}
          />
        ))}
      </GuideCard>
      <GuideCard>
        <StarterList
          {...props('expenseKinds')}
          legend={t('guide.lists.expenseKinds')}
          hint={t('guide.lists.expenseKindsHint')}
        />
      </GuideCard>
    </GuideStepForm>
  )
}
