import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    projects: [
      { test: { name: 'quick', include: ['src/**/*.test.{ts,tsx}'], isolate: false } },
      { test: { name: 'browser', include: ['tests/**/*.test.ts'], testTimeout: 30_000 } },
    ],
  },
})
