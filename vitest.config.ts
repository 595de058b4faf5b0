import { defineConfig } from 'vitest/config'

/** Unit tests run in Node; one that needs a document says so in its first line (`// @vitest-environment happy-dom`). */
export default defineConfig({
  test: {
    include: ['**/*.test.{ts,tsx}'],
    exclude: ['node_modules', 'dist', 'journeys'],
    testTimeout: 20_000,
    // Some start a whole backend first.
    hookTimeout: 60_000,
  },
})
