import { Skeleton } from './ui/skeleton.tsx'

/** In place of a fact at the top of a family's page. */
export const StatLoading = () => (
  <div aria-hidden className="flex flex-col gap-2.5 py-1.5">
    <Skeleton className="w-24" />
    <Skeleton className="w-36" />
  </div>
)
