import { defineConfig } from 'vitest/config'

export default defineConfig({
  // A browser keeps two cores busy.
  test: { include: ['journeys/**/*.journey.ts'], testTimeout: 60_000, maxWorkers: '50%', retry: 0 },
})
