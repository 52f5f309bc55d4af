/*
 * Lays out the kit's five sections under one header, with the language switch as its action. The
 * toaster is mounted here once, beside the sections, so that toasts raised by a click in the
 * overlays have a place to appear.
 */
import { LanguageSwitch } from '../components/language-switch.tsx'
import { PageHeader } from '../components/page-header.tsx'
import { Toaster } from '../components/ui/toaster.tsx'
import { Buttons } from './buttons.tsx'
import { Fields } from './fields.tsx'
import { Overlays } from './overlays.tsx'
import { States } from './states.tsx'
import { Surfaces } from './surfaces.tsx'
import { useWords } from './words.ts'

export function KitPage() {
  const words = useWords()
  return (
    <main className="mx-auto flex max-w-341.5 flex-col gap-6 p-6">
      <PageHeader title={words.title} subtitle={words.subtitle} actions={<LanguageSwitch />} />
      <Buttons />
      <Fields />
      <States />
      <Overlays />
      <Surfaces />
      <Toaster containerAriaLabel="Notifications" />
    </main>
  )
}
