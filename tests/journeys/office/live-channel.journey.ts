/*
 * Brings two members together through the live channel, using a test page that states its
 * connection and the others present as one line of text. Each page is signed in by a request of
 * its own, then waits for the exact line it should show. The order matters, as the second device
 * has to find the first one connected and already moved.
 */
import type { Browser, Page } from 'playwright';
import { onTestFinished, test } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { type RunningApp, startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';

async function enterAs(browser: Browser, { origin }: RunningApp, key: SampleKey): Promise<Page> {
  const page = await openPage(browser);
  const data = { email: samplePerson(key).email, password: SAMPLE_PASSWORD };
  // The page's own request context shares its cookies, so the page opened next is signed in. A
  // refused login throws here and not later as a missing text.
  await page.request.post(`${origin}/api/v1/product/auth/login`, { data, failOnStatusCode: true });
  await page.goto(origin);
  return page;
}

function shows(page: Page, text: string): Promise<void> {
  return page.getByText(text, { exact: true }).waitFor();
}

test('browsers meet in an office, and a second device takes over from the first', async () => {
  const app = await startApp({ page: 'tests/pages/live-roster.ts' });
  // Registered right after the start, so the app is closed even if a later step fails.
  onTestFinished(app.close);
  const browser = await launchBrowser();
  onTestFinished(() => browser.close());
  const { name } = samplePerson('employee');

  const owner = await enterAs(browser, app, 'owner');
  await shows(owner, 'connected: alone');
  const laptop = await enterAs(browser, app, 'employee');
  await shows(owner, `connected: ${name} in the hall`);
  await shows(laptop, `connected: ${samplePerson('owner').name} in the hall`);

  await laptop.getByRole('button').click();
  await shows(owner, `connected: ${name} in open-area`);
  await shows(owner, 'wave');

  const desktop = await enterAs(browser, app, 'employee');
  // The older page loses its connection, while the owner still sees one colleague, in the place he
  // had walked to.
  await shows(laptop, 'failed: alone');
  await shows(owner, `connected: ${name} in open-area`);

  await desktop.goto('about:blank');
  await shows(owner, 'connected: alone');
});
