import { useEffect } from 'react'
import { type FieldValues, useForm as useLibraryForm, type UseFormProps } from 'react-hook-form'

/**
 * The library's form. After a refusal it focuses the first wrong field, and again from a timer. On a
 * slow PC the person is typing by then, and the rest of her word would go to the next wrong field:
 * from her first key on, the focus is hers until the form is sent again.
 */
export function useForm<Typed extends FieldValues, Context = unknown, Values = Typed>(
  options: UseFormProps<Typed, Context, Values>,
) {
  const form = useLibraryForm(options)
  const { control } = form
  useEffect(() => {
    const mayFocus = (shouldFocusError: boolean) =>
      Object.assign(control._options, { shouldFocusError })
    const onKey = () => mayFocus(false)
    window.addEventListener('keydown', onKey, { capture: true })
    const sendings = control._subjects.state.subscribe({
      next: ({ isSubmitting }) => isSubmitting && mayFocus(true),
    })
    return () => {
      window.removeEventListener('keydown', onKey, { capture: true })
      sendings.unsubscribe()
    }
  }, [control])
  return form
}
