import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: { include: ['journeys/**/*.journey.ts'], testTimeout: 60_000, maxWorkers: 4, retry: 0 },
})
