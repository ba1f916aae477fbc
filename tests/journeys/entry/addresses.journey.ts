/*
 * Opens addresses as different people and checks where they end up and what works there: a
 * member's old, wrong and shortened addresses, a visitor's way through sign-in, and the start page
 * of a company's own domain. The later tests follow a support agent's live connection on a page
 * outside support, and check the ways in for accessibility and width. `prepareVisits` supplies the
 * service, the `url` builder and the `test` that hands out `newVisitor`.
 */
import { expect } from 'vitest';
import { SAMPLE_DOMAIN } from '#service/areas/companies/domains.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { clientOf, mailedLink } from '#tests/support/sign-in.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, service, test } = prepareVisits();

const WORLD_ID = '22222222-2222-4222-8222-222222222222';
/**
 * From the address opened to the one it must end on. A company's id or its former name gives way
 * to `sample` while path, query and fragment stay: `/app/cedar-studio/work/tasks?view=board` ends
 * on `/app/sample/work/tasks?view=board`. An unknown company under `/app` leads to the choice of
 * companies, an unknown page to the company's home.
 */
const LEADS_TO = {
  '/': '/app/sample',
  '/sign-in': '/app/sample',
  [`/app/${SAMPLE_COMPANY_ID}/people?tab=leave#top`]: '/app/sample/people?tab=leave#top',
  '/app/cedar-studio/work/tasks?view=board': '/app/sample/work/tasks?view=board',
  '/app/somebody-else/people': '/companies',
  '/app/sample/kari/x': '/app/sample/ailune',
  '/app/sample/nothing/here': '/app/sample',
  '/app/sample/admin/access': '/app/sample/admin/access/roles',
  '/app/sample/admin/sign/webhooks?x=1': '/app/sample/sign/settings/webhooks?x=1',
  '/cedar-studio?room=lobby': '/sample?room=lobby',
  '/no-such-company': '/app/sample',
  '/Sample': '/app/sample',
  '/sample/hq/too/deep': '/app/sample',
  [`/world/${WORLD_ID}`]: `/app/sample/world/${WORLD_ID}`,
};

test('every address leads a member somewhere sensible', async ({ newVisitor }) => {
  const page = await newVisitor({ as: 'owner' });
  // One signed-in page walks through the list in its order, so each address is opened with the
  // session the earlier ones left.
  for (const [from, to] of Object.entries(LEADS_TO)) {
    await page.goto(url(from));
    await expectAddress(page, to);
  }
});

test.for([
  '/sample?room=lobby',
  `/app/sample/world/${WORLD_ID}?person=somebody`,
  `/app/sample/work/tasks/${WORLD_ID}`,
])('signing in does not lose where %s leads', async (address, { newVisitor }) => {
  const page = await newVisitor();
  await page.goto(url(address));
  await page.getByText('Continue with Google').waitFor();
  // `get` decodes the parameter, so it can be compared with the address as written, its own query
  // included.
  expect(new URL(page.url()).searchParams.get('next')).toBe(address);
});

test.for([
  { host: SAMPLE_DOMAIN, path: '/sign-in', query: { next: '/', company: 'Cedar & Palm' } },
  { host: 'nobody.example', path: '/start', query: {} },
])(
  'the domain $host leads a visitor to $path with $query',
  async ({ host, path, query }, { newVisitor }) => {
    const page = await newVisitor();
    // The browser believes it is on the foreign domain, while each request is fetched from the
    // local service with its path and query kept.
    await page.route(`https://${host}/**`, async (route) => {
      const local = route.request().url().replace(`https://${host}`, url());
      await route.fulfill({ response: await route.fetch({ url: local }) });
    });
    await page.goto(`https://${host}/`);
    // The first field shows that the redirects are over, so the address can be read.
    await page.getByRole('textbox').first().waitFor();
    const { pathname, searchParams } = new URL(page.url());
    expect([pathname, Object.fromEntries(searchParams)]).toEqual([path, query]);
    // The trial's picture may still be on its way.
    await page.unrouteAll({ behavior: 'wait' });
  },
);

test('on any page a support agent reports presence and hears the bell, also after a break', async ({
  newVisitor,
  expect,
}) => {
  const agent = await clientOf(url(), 'support');
  await agent.post(`organizations/${SAMPLE_COMPANY_ID}/support/agents/me`, { status: 'online' });
  const page = await newVisitor({ as: 'support' });
  // The first connection is cut. An aborted request has no response, so the wait for the stream
  // below is met by the page's second attempt.
  await page.route('**/support/stream?*', (route) => route.abort(), { times: 1 });
  // The waits are set up along with the visit, as the answers may come before `goto` returns.
  const [heartbeat] = await Promise.all([
    page.waitForResponse('**/agents/me/heartbeat'),
    page.waitForResponse('**/support/stream?presence=0'),
    page.goto(url('/app/sample/settings')),
  ]);
  expect(heartbeat.status()).toBe(200);

  const alert = { inbound: true, ai: false, actorId: null, assigneeId: null };
  const conversationId = supportId('conversation marina');
  const change = { conversationId, reason: 'conversation', alert };
  const { store, events } = service();
  // Emitted inside the service, as if a customer had just written, with nobody assigned.
  await store.transaction(() =>
    events.emit('supportChanged', { organizationId: SAMPLE_COMPANY_ID, change }),
  );
  const lastChime = () => page.evaluate(() => localStorage.getItem('velkari.support.bell.last'));
  // The bell leaves the conversation's id, followed by `@`, in local storage, and that can be read
  // where a sound cannot.
  await expect.poll(lastChime).toMatch(RegExp(`^${conversationId}@`));
});

test.for([
  { theme: 'light', language: 'en', width: 1280 },
  { theme: 'dark', language: 'ar', width: 390 },
] as const)(
  'the ways in are accessible and fit the screen: $theme, $language',
  async ({ width, ...look }, { newVisitor }) => {
    const viewport = { width, height: 800 };
    const visitor = await newVisitor({ ...look, viewport });
    const owner = await newVisitor({ ...look, viewport, as: 'owner' });
    const invitation = await mailedLink(url(), 'karim.mansour@sample.example');
    // Who looks, at which address, and the element that shows the screen is ready to be judged.
    // The reset token is made up, and the form appears nevertheless.
    const screens = [
      [visitor, url('/sign-in?error=GOOGLE_CANCELLED'), '.app-entry-divider'],
      [visitor, url('/sign-up'), '.app-entry-divider'],
      [visitor, url('/forgot-password'), 'form'],
      [visitor, url(`/reset-password#token=${'a'.repeat(43)}`), 'form'],
      [visitor, invitation, '.app-kv'],
      [visitor, url('/desktop/continue'), 'h1'],
      [owner, url('/companies'), '.app-entry-list'],
      [owner, url('/app/sample/admin'), '.app-admin-hub'],
      [owner, url('/app/sample/admin/visitors/events'), '.app-admin-page'],
    ] as const;

    for (const [page, address, sign] of screens) {
      await page.goto(address);
      await page.locator(sign).waitFor();
      // The address goes along as the message, so that a failure names its screen.
      expect(await accessibilityFaults(page), address).toEqual([]);
      // Something that sticks out sideways makes the document wider than the window, for example
      // more than 390 on the narrow screen.
      expect(await page.evaluate(() => document.documentElement.scrollWidth), address).toBe(width);
    }
  },
);
