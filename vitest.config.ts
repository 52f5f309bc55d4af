import { availableParallelism } from 'node:os'

import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    projects: [
      {
        extends: true,
        test: { name: 'quick', include: ['src/**/*.test.{ts,tsx}'], isolate: false },
      },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['tests/**/*.test.ts'],
          globalSetup: 'tests/set-up.ts',
        },
      },
    ],
    // A browser keeps two or three cores busy: more of them at once only wait for each other.
    maxWorkers: Math.max(1, Math.floor(availableParallelism() * 0.4)),
    maxConcurrency: 1,
    // A fault answers at once; only a busy machine comes near this.
    testTimeout: 30_000,
    hookTimeout: 30_000,
  },
})
