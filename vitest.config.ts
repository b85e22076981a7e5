import { defineConfig } from 'vitest/config'

/** Tests never fetch pictures from the web by themselves. */
const env = { LUMETRA_TEST_RUN: '1' }

export default defineConfig({
  test: {
    projects: [
      { test: { name: 'unit', env, include: ['src/**/*.test.{ts,tsx}', 'scripts/**/*.test.ts'] } },
      {
        test: {
          name: 'road',
          env,
          include: ['test/**/*.test.ts'],
          testTimeout: 180_000,
          hookTimeout: 120_000,
          // These mostly wait for browsers and ffmpeg; more of them at a time would only slow each other down.
          maxWorkers: 2,
        },
      },
    ],
  },
})
