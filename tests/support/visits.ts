import type { Browser, Page } from 'playwright';
import { afterAll, beforeAll, expect, onTestFinished } from 'vitest';
import { type RunningApp, startApp } from './app.ts';
import { launchBrowser, openPage, type PageOptions } from './browser.ts';
import { signInAs } from './sign-in.ts';

/** One running system and one browser for all journeys of a file. */
export function prepareVisits() {
  let app: RunningApp;
  let browser: Browser;
  beforeAll(async () => {
    [app, browser] = await Promise.all([startApp(), launchBrowser()]);
  });
  afterAll(() => Promise.all([browser.close(), app.close()]));

  return {
    url: (path = '') => app.origin + path,
    /** For what happens in the service without any page asking for it. */
    service: () => app.service,
    /** Somebody's own computer for the length of a test, signed in `as` a sample person or not. */
    async newVisitor({ as, ...options }: PageOptions & { as?: string } = {}): Promise<Page> {
      const page = await openPage(browser, options);
      onTestFinished(() => page.context().close());
      if (as) await signInAs(page, app.origin, as);
      return page;
    },
  };
}

export function expectAddress(page: Page, path: string) {
  return expect.poll(() => page.url().replace(/^https?:\/\/[^/]+/, '')).toBe(path);
}
