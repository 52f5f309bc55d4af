import { availableParallelism } from 'node:os'

import { defineConfig } from 'vitest/config'

const cores = availableParallelism()

export default defineConfig({
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'quick',
          include: ['src/**/*.test.{ts,tsx}'],
          isolate: false,
          maxWorkers: cores,
        },
      },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['tests/**/*.test.ts'],
          exclude: ['tests/windows/**'],
          globalSetup: 'tests/set-up.ts',
          // A browser keeps two cores busy: more of them at once only wait for each other.
          maxWorkers: Math.max(1, Math.floor(cores / 2)),
          sequence: { groupOrder: 1 },
        },
      },
      {
        extends: true,
        test: {
          name: 'windows',
          include: ['tests/windows/*.test.ts'],
          // The installer is built, and the first time a Wine is made.
          hookTimeout: 1_200_000,
          testTimeout: 600_000,
        },
      },
    ],
    // These only end what hangs: no test says by them how fast something is.
    testTimeout: 180_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 30_000 } },
  },
})
