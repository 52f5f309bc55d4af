/*
 * Maps addresses to screens, whose code is fetched on first showing for those wrapped in `loaded`.
 * A print page stands beside `Root`, so it is drawn without the phase gate and the shell. The
 * other addresses go through `Root`, and their page appears only where the shell draws its outlet:
 * during login or lock the address stays, but its page isn't drawn.
 */
import type { RouteObject } from 'react-router'

import { NotFoundPage } from '../components/not-found-page.tsx'
import { loaded } from '../lib/loaded.ts'
import { PageFailure, PrintFailure, WindowFailure } from './failures.tsx'
import { Root } from './root.tsx'

/** Drawn in the page area of the shell. Each page decides what it offers to whom. */
const PAGES: RouteObject[] = [
  {
    index: true,
    Component: loaded(async () => (await import('../features/home/home-page.tsx')).HomePage),
  },
  {
    path: 'families',
    Component: loaded(
      async () => (await import('../features/families/families-page.tsx')).FamiliesPage,
    ),
  },
  {
    path: 'families/:payerId',
    Component: loaded(
      async () => (await import('../features/families/family-page.tsx')).FamilyPage,
    ),
  },
  {
    path: 'unpaid',
    Component: loaded(
      async () => (await import('../features/follow-up/unpaid-page.tsx')).UnpaidPage,
    ),
  },
  {
    path: 'sessions',
    Component: loaded(
      async () => (await import('../features/teachers/sessions-page.tsx')).SessionsPage,
    ),
  },
  {
    path: 'reports',
    Component: loaded(
      async () => (await import('../features/reports/reports-page.tsx')).ReportsPage,
    ),
  },
  {
    path: 'cash',
    Component: loaded(async () => (await import('../features/cash/cash-page.tsx')).CashPage),
  },
  {
    path: 'attention',
    Component: loaded(
      async () => (await import('../features/attention/attention-page.tsx')).AttentionPage,
    ),
  },
  {
    path: 'catalogue',
    Component: loaded(
      async () => (await import('../features/catalogue/catalogue-page.tsx')).CataloguePage,
    ),
  },
  {
    path: 'teacher-pay',
    Component: loaded(
      async () => (await import('../features/teachers/teacher-pay-page.tsx')).TeacherPayPage,
    ),
  },
  {
    path: 'teacher-pay/:teacherId',
    Component: loaded(
      async () => (await import('../features/teachers/statement-page.tsx')).StatementPage,
    ),
  },
  {
    path: 'health',
    Component: loaded(async () => (await import('../features/health/health-page.tsx')).HealthPage),
  },
  {
    path: 'backups',
    Component: loaded(
      async () => (await import('../features/backups/backups-page.tsx')).BackupsPage,
    ),
  },
  {
    path: 'settings',
    Component: loaded(
      async () => (await import('../features/settings/settings-page.tsx')).SettingsPage,
    ),
  },
  {
    path: 'import',
    Component: loaded(async () => (await import('../features/import/import-page.tsx')).ImportPage),
  },
  { path: '*', Component: NotFoundPage },
]

/**
 * A failure goes to the nearest boundary above it. The middle route has no path and no component:
 * it only puts `PageFailure` between the shell and the pages, so a broken page leaves the sidebar
 * standing, while a failure in `Root` or the shell passes on to `WindowFailure`. The order of the
 * two top routes doesn't matter, as React Router ranks matches by how specific they are:
 * `/print/12` takes the first one and not the `*` page, while `/print` alone ends at `*`.
 */
export const routes: RouteObject[] = [
  {
    path: '/print/:jobId',
    Component: loaded(async () => (await import('../features/print/print-page.tsx')).PrintPage),
    ErrorBoundary: PrintFailure,
  },
  {
    path: '/',
    Component: Root,
    ErrorBoundary: WindowFailure,
    children: [{ ErrorBoundary: PageFailure, children: PAGES }],
  },
]
