import { join } from 'node:path';
import react from '@vitejs/plugin-react';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { DATA_DIRECTORY, PUBLIC_DIRECTORY } from '#scripts/settings.ts';
import { launchOptions } from '#tests/support/browser.ts';
import { renderDesign } from '#tests/support/run/browser-commands.ts';
import { FailuresLast } from '#tests/support/run/failures-last.ts';
import { ToursFirst } from '#tests/support/run/tours-first.ts';

const SOURCES = '{apps,packages,content,scripts,tests}';
const BROWSER_TESTS = `${SOURCES}/**/*.browser.test.{ts,tsx}`;

// Limits are wide on purpose: tests wait for conditions, and 3D is drawn without a graphics card.
export default defineConfig({
  test: {
    reporters: ['default', new FailuresLast()],
    sequence: { sequencer: ToursFirst },
    projects: [
      {
        test: {
          name: 'node',
          include: [`${SOURCES}/**/*.test.{ts,tsx}`],
          exclude: [BROWSER_TESTS],
          // Most load the whole service, or much of the page, which takes longer than the tests.
          isolate: false,
          setupFiles: ['tests/support/run/leave-no-trace.ts'],
          testTimeout: 60_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 10_000 } },
        },
      },
      {
        plugins: [react()],
        publicDir: PUBLIC_DIRECTORY,
        cacheDir: join(DATA_DIRECTORY, 'vitest'),
        // A package that is found late reloads the page in the middle of a test: scan each time.
        optimizeDeps: { entries: [BROWSER_TESTS], force: true },
        test: {
          name: 'browser',
          include: [BROWSER_TESTS],
          setupFiles: ['tests/support/run/fresh-storage.ts'],
          testTimeout: 90_000,
          hookTimeout: 90_000,
          expect: { poll: { timeout: 15_000 } },
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            connectTimeout: 240_000,
            commands: { renderDesign },
            provider: playwright({ launchOptions: launchOptions() }),
            instances: [{ browser: 'chromium', viewport: { width: 1280, height: 800 } }],
          },
        },
      },
      {
        test: {
          name: 'journeys',
          include: ['tests/journeys/**/*.journey.ts'],
          // Each loads the whole service.
          isolate: false,
          setupFiles: ['tests/support/run/no-page-errors.ts', 'tests/support/run/strict-notes.ts'],
          globalSetup: ['tests/support/run/build-once.ts'],
          // Files at once, and journeys of one file: more would starve each other's browsers.
          maxWorkers: '50%',
          maxConcurrency: 3,
          sequence: { groupOrder: 1 },
          testTimeout: 240_000,
          hookTimeout: 120_000,
          expect: { poll: { timeout: 30_000 } },
        },
      },
    ],
  },
});
