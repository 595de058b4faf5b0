import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    include: ['journeys/**/*.journey.ts'],
    // Drawn in software, the first pictures of the map can keep its page busy for many seconds.
    expect: { poll: { timeout: 60_000 } },
    // A browser keeps two cores busy.
    maxWorkers: '50%',
    retry: 0,
  },
})
