import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import type { Strictness } from '#service/testing/strict/strict-border.ts';
import { type RunningApp, sampleCompanyOf, startApp } from './app.ts';
import { type PageOptions, WAIT_MS } from './browser.ts';
import { signInAs } from './sign-in.ts';
import { addressIn, STRICTNESS } from './strict-answers.ts';
import { leavePage, takePage } from './used-pages.ts';

/**
 * One running system for all journeys of a file. The main ones ask for a service that adds nothing
 * to the contracts, and `VELKARI_STRICT=specified` (or `bare`) for all of them.
 */
export function prepareVisits({ strictness }: { strictness?: Strictness } = {}) {
  let app: RunningApp;
  beforeAll(async () => {
    app = await startApp({ strictness });
  });
  afterAll(() => app.close());

  /** Each visitor has a computer of their own, signed in `as` a sample person or not. */
  const visitorsUntil =
    (onFinished: typeof onTestFinished) =>
    async ({ as, ...options }: PageOptions & { as?: string } = {}): Promise<Page> => {
      const page = await takePage(options);
      onFinished((context) => leavePage(page, context));
      if (as) await signInAs(page, app.origin, as);
      return page;
    };
  const newVisitor = visitorsUntil(onTestFinished);

  return {
    url: (path = '') => app.origin + addressIn(path, STRICTNESS ?? strictness),
    /** The folder of the built page, which the desktop application ships. */
    built: () => app.built,
    /** For what happens in the service without any page asking for it. */
    service: () => app.service,
    /** The sample company, as the service's own functions take it. */
    company: () => sampleCompanyOf(app),
    /** The service's, for all journeys of the file: `await clock().advance(HOUR_MS)`. */
    clock: () => app.clock,
    /** Leaves when the running test ends. */
    newVisitor,
    /**
     * For light journeys that do not disturb each other: they run side by side. Each takes
     * `newVisitor`, and `expect` where it polls, from its context.
     */
    test: test.extend<{ newVisitor: typeof newVisitor }>({
      newVisitor: ({ onTestFinished }, use) => use(visitorsUntil(onTestFinished)),
    }).concurrent,
  };
}

export function expectAddress(page: Page, path: string) {
  const address = () => page.url().replace(/^https?:\/\/[^/]+/, '');
  return vi.waitFor(() => expect(address()).toBe(addressIn(path)), WAIT_MS);
}

/** The form is not filled again afterwards: whatever follows shows that it kept what was typed. */
export async function pressWithoutNetwork(page: Page, name: string) {
  await page.context().setOffline(true);
  await page.getByRole('button', { name, exact: true }).click();
  await page.getByText('Velkari could not be reached.').first().waitFor();
  await page.context().setOffline(false);
  await page.waitForFunction(() => navigator.onLine);
}

/** Whether the browser would ask before it closes or reloads the page. */
export const asksBeforeClosing = (page: Page) =>
  page.evaluate(() => !dispatchEvent(new Event('beforeunload', { cancelable: true })));
