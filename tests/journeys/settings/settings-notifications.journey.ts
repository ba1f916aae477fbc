/*
 * Drives a browser through the notification settings in two journeys. The first turns push on,
 * receives a message through the service worker and turns push off again; the second saves an
 * email preference and then makes a save fail. Subscribing is faked in the page and remembered in
 * localStorage, while delivery goes through the browser's own DevTools protocol. The fake has to
 * be installed before the settings open, because the page looks for a subscription from then on.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { notify } from '#service/areas/notifications/notifications.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { enterUndrawnOffice } from '#tests/support/in-sheet.ts';
import { signInAs } from '#tests/support/sign-in.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, company } = prepareVisits();

/** A browser in a test has no push service to subscribe with. The worker is the real one. */
function standInForPushService() {
  // The function is serialised and run inside the page, so everything it needs is declared in its
  // own body; a constant of this module would be undefined there.
  const endpoint = 'https://push.example/one';
  const subscription = {
    endpoint,
    toJSON: () => ({ endpoint, keys: { p256dh: 'key', auth: 'secret' } }),
    unsubscribe: async () => localStorage.removeItem('subscribed'),
  };
  // Patching the prototype reaches whichever push manager the page gets from its registration. The
  // mark in localStorage outlives the script, which runs anew on each navigation, so a reload
  // still finds the subscription.
  Object.assign(PushManager.prototype, {
    getSubscription: async () => (localStorage.getItem('subscribed') ? subscription : null),
    async subscribe({ applicationServerKey }: { applicationServerKey: BufferSource }) {
      const curve = { name: 'ECDSA', namedCurve: 'P-256' };
      // The import rejects unless the key is a valid raw P-256 point, so a malformed server key
      // fails the subscription instead of passing unnoticed.
      await crypto.subtle.importKey('raw', applicationServerKey, curve, true, ['verify']);
      localStorage.setItem('subscribed', 'yes');
      return subscription;
    },
  });
}

async function deliverPush(page: Page): Promise<void> {
  const protocol = await page.context().newCDPSession(page);
  // Listening starts before the domain is enabled, since enabling reports the registrations that
  // already exist. Updates with an empty list are passed over, and the first id settles the
  // promise for good.
  const registered = new Promise<string>((resolve) =>
    protocol.on('ServiceWorker.workerRegistrationUpdated', ({ registrations: [first] }) => {
      if (first) resolve(first.registrationId);
    }),
  );
  await protocol.send('ServiceWorker.enable');
  const message = { origin: new URL(url()).origin, registrationId: await registered, data: '' };
  await protocol.send('ServiceWorker.deliverPushMessage', message);
}

const shownPushes = async () =>
  (await (await navigator.serviceWorker.ready).getNotifications()).map(({ body }) => body);

/** A busy browser drops one now and then, so it is delivered again, as a push service would. */
async function pushUntilShown(page: Page): Promise<string[]> {
  // Reads first and delivers only when nothing is shown, so the return value is the state before
  // this delivery. The caller has to ask again to see its effect, and a notification on show is
  // not doubled.
  const shown = await page.evaluate(shownPushes);
  if (shown.length === 0) await deliverPush(page);
  return shown;
}

test('a member turns on push, gets one through the worker, and turns it off', async () => {
  const page = await newVisitor({ as: 'employee' });
  await page.context().grantPermissions(['notifications']);
  await page.addInitScript(standInForPushService);
  await page.goto(url('/app/sample/settings'));

  // Only the first request is aborted. The try after the reload gets through, and the count of 1
  // shows that the failed one left no second browser behind.
  await page.route('**/push/subscriptions', (route) => route.abort(), { times: 1 });
  await page.getByRole('button', { name: 'Turn on push' }).click();
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  await page.reload();
  await page.getByRole('button', { name: 'Turn on push' }).click();
  await page.getByText('Browsers with push on: 1.').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  const news = { kind: 'task_assigned', title: 'Order the tiles' };
  await company().store.transaction(() =>
    notify(company(), [samplePerson('employee').accountId], news),
  );
  // The first poll finds nothing, delivers and returns an empty list; a poll two seconds later can
  // read the title. Exact equality also fails if the notification appears twice.
  await expect.poll(() => pushUntilShown(page), { interval: 2000 }).toEqual(['Order the tiles']);

  // The subscription stays in the browser, but is not that of the next person to sign in.
  await signInAs(page, url(), 'sales');
  await page.goto(url('/app/sample/settings'));
  await page.getByRole('button', { name: 'Turn on push' }).click();
  await page.getByText('Browsers with push on: 1.').waitFor();

  await page.getByRole('button', { name: 'Turn off push' }).click();
  await page.getByText('Browsers with push on: 0.').waitFor();
});

test('a choice made in the office’s settings stands on the page, and a failed one falls back', async () => {
  const page = await newVisitor({ as: 'manager' });
  await enterUndrawnOffice(page, url());
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').getByText('Notifications', { exact: true }).click();
  const byMail = page
    .getByRole('group', { name: 'Meetings' })
    .getByRole('switch', { name: 'Email' });
  await byMail.click();
  await expect.poll(() => byMail.isChecked()).toBe(true);

  await page.goto(url('/app/sample/settings'));
  await byMail.waitFor();
  // No limit is set here, so each later save of a preference fails.
  await page.route('**/notification-preferences', (route) => route.abort());
  await byMail.press('Space');
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  // The switch was saved as on, so after the failed attempt to turn it off it must read on again,
  // and keep the keyboard focus.
  expect(await byMail.isChecked()).toBe(true);
  await byMail.and(page.locator(':focus')).waitFor();
});
