import type { Page } from 'playwright';
import { ProductApiClient } from '#core/service/product-api.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { TestClient } from '#service/testing/test-client.ts';

const credentialsOf = (key: string) => ({
  email: `${key}@sample.example`,
  password: SAMPLE_PASSWORD,
});

/** Gives the page the session of a sample person, such as "owner", without showing the form. */
export async function signInAs(page: Page, origin: string, key: string): Promise<void> {
  const answer = await page.request.post(`${origin}/api/v1/product/auth/login`, {
    data: credentialsOf(key),
  });
  if (!answer.ok()) throw new Error(`${key} could not sign in: ${await answer.text()}`);
}

/** As a person does whose session has ended, without leaving the page. */
export async function signInOverNotice(page: Page): Promise<void> {
  await page.locator('.app-interruption').getByRole('button', { name: 'Sign in' }).click();
  await page.getByLabel('Password').fill(SAMPLE_PASSWORD);
  await page.keyboard.press('Enter');
}

/** A sample person who acts on the service directly, to prepare what a page then meets. */
export async function clientOf(origin: string, key: string): Promise<TestClient> {
  const client = new TestClient({ origin, fetch });
  await client.post('product/auth/login', credentialsOf(key));
  await client.loadSession();
  return client;
}

/** The page's own client, in this browser. */
export const pageApiIn = (browser: TestClient) =>
  new ProductApiClient(undefined, (url, init) => {
    const headers = new Headers(init.headers);
    headers.delete('X-CSRF-Token');
    return browser.send(url, { ...init, headers });
  });

/** The link in the newest message that the service would have sent to this address. */
export async function mailedLink(origin: string, to: string): Promise<string> {
  const answer = await fetch(`${origin}/local/outbox.json?to=${encodeURIComponent(to)}`);
  const { items }: { items: { link?: string }[] } = await answer.json();
  if (!items[0]?.link) throw new Error(`No link was mailed to ${to}.`);
  return items[0].link;
}
