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
    // A fault answers at once; only a busy machine comes near this.
    testTimeout: 30_000,
    hookTimeout: 30_000,
  },
})
