/*
 * Renders the administration routes, the support settings frame and the link to those settings in
 * a browser, for a made-up member whose permissions each test picks. `open` puts the pieces
 * together: a memory router starts at the wanted address, `Company` supplies the workspace and the
 * badge counts, and `Address` prints where the router ended up. Tests then read that address to
 * follow redirects, or query links and headings. The chosen permissions go into the workspace
 * only, while the session store gets a person with a default membership before the render.
 */
import type { ReactNode } from 'react';
import { MemoryRouter, Route, Routes, useLocation } from 'react-router';
import { beforeAll, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Permission } from '#contracts/accounts/session.ts';
import { BadgeCountsProvider } from '#core/dashboard/badges.tsx';
import { type Surface, SurfaceContext } from '#core/kit/page/surface.ts';
import { AdminRoutes } from '#core/routes/admin-routes.tsx';
import { useSessionStore } from '#core/session/session-store.ts';
import { ACME_ID, memberOf, personWith } from '#core/session/testing/people.ts';
import { WorkspaceProvider } from '#core/session/workspace.tsx';
import { labelOf, MEETING_STATUS_LABELS } from './label-maps.ts';
import { ServiceSettingsLink } from './service-settings-link.tsx';
import { ServiceSettingsShell } from './service-settings-shell.tsx';

/**
 * The default of `open`. It leaves out `audit.read`, on which the test of the closed audit page
 * depends.
 */
const ADMIN: Permission[] = [
  'company.admin.read',
  'people.admin',
  'people.read',
  'visitors.read',
  'support.admin',
];
/**
 * Keyed by page address below the company. The two add up to the 3 that the closed People section
 * shows.
 */
const COUNTS = { 'admin/people/invitations': 2, 'admin/people/guests': 1 };
const link = (name: string | RegExp) => page.getByRole('link', { name });
const address = page.getByTestId('address');

// Compiled on first use, which on a busy machine outlasts the first test's wait for an address.
beforeAll(() => import('./admin-shell.tsx'));

/**
 * Includes the query, so that a redirect that lost `?x=1` would fail the comparison.
 */
function Address() {
  const { pathname, search } = useLocation();
  return <p data-testid="address">{pathname + search}</p>;
}

function Company({ permissions, children }: { permissions: Permission[]; children: ReactNode }) {
  const membership = memberOf({ permissions });
  const me = personWith([membership]);
  const shell = { surface: 'shell', area: 'admin', go() {}, openWorld() {} } as const;
  return (
    <WorkspaceProvider value={{ me, membership, organizationId: ACME_ID, ...shell }}>
      <BadgeCountsProvider value={COUNTS}>{children}</BadgeCountsProvider>
    </WorkspaceProvider>
  );
}

/**
 * `path` has no leading slash: `admin/people` starts at `/app/acme/admin/people`. Addresses that
 * no other route takes, such as `support`, fall to the last route, which shows the settings link.
 */
function open(path: string, permissions = ADMIN, surface: Surface = { surface: 'dashboard' }) {
  useSessionStore.setState({ me: personWith([memberOf()]) });
  // Two pages have a route here, enough to tell the first page of a full administrator
  // (`overview`) from that of an approver (`canned`).
  const supportSettings = (
    <ServiceSettingsShell service="support">
      <Route path="overview" element="Overview" />
      <Route path="canned" element="Replies" />
    </ServiceSettingsShell>
  );
  return render(
    <MemoryRouter initialEntries={[`/app/acme/${path}`]}>
      <Company permissions={permissions}>
        <SurfaceContext value={surface}>
          <Address />
          <Routes>
            <Route path="/app/:orgId">
              <Route index element="Home" />
              {AdminRoutes}
              <Route path="support/settings/*" element={supportSettings} />
              <Route
                path="*"
                element={<ServiceSettingsLink service="support" label="Desk settings" />}
              />
            </Route>
          </Routes>
        </SurfaceContext>
      </Company>
    </MemoryRouter>,
  );
}

// An empty `to` is the company's home, `/app/acme`. The support rows cover three outcomes: an
// approver lands on `canned` as the first page open to them, an unknown page leads to `overview`,
// and a member with `support.read` alone is sent out to `/support`.
test.each([
  { from: 'admin/people', to: '/admin/people/members' },
  { from: 'admin/nothing/here', to: '/admin' },
  { from: 'admin/communications', to: '/meetings/settings' },
  { from: 'admin/sign/webhooks?x=1', to: '/sign/settings/webhooks?x=1' },
  { from: 'admin/ai/employees', to: '/ailune/settings/employees' },
  { from: 'admin/company/audit', permissions: ['audit.read'] satisfies Permission[], to: '' },
  {
    from: 'support/settings',
    permissions: ['support.approve'] satisfies Permission[],
    to: '/support/settings/canned',
  },
  { from: 'support/settings/nothing', to: '/support/settings/overview' },
  {
    from: 'support/settings/canned',
    permissions: ['support.read'] satisfies Permission[],
    to: '/support',
  },
])('$from leads to the company’s $to', async ({ from, permissions, to }) => {
  await open(from, permissions);
  // Polled, since the address settles only after the routes have loaded and redirected.
  await expect.poll(() => address.query()?.textContent).toBe(`/app/acme${to}`);
});

test('the hub lists four pages of a section, and leads to a service’s own settings', async () => {
  await open('admin');
  await expect.element(link('5 more')).toHaveAttribute('href', '/app/acme/admin/visitors/overview');
  await expect
    .element(link('Channels'))
    .toHaveAttribute('href', '/app/acme/support/settings/channels');
  // Checked last: `query` does not wait, so before the hub is drawn the link would be missing
  // anyway.
  expect(link('Roles').query()).toBeNull();
});

test('who manages people alone finds the way to those pages', async () => {
  await open('admin', ['people.admin']);
  const hub = page.getByRole('region', { name: 'All settings' });
  await expect.element(hub.getByRole('link', { name: 'Invitations' })).toBeVisible();
  expect(document.querySelector('[data-state="not-permitted"]')).toBeNull();
});

test('a closed section sums up its news, the open one marks its page', async () => {
  await open('admin/visitors/events/e1');
  await expect.element(link('Events')).toHaveAttribute('aria-current', 'page');
  // The counts 2 and 1 are summed while the section is closed; once it is open, Invitations
  // carries its own 2.
  await link(/^People 3/).click();
  await expect.element(link(/^Invitations 2/)).toBeVisible();
});

test('no permission stands in for the one that a page asks for', async () => {
  await open('admin/company/audit');
  await expect.poll(() => document.querySelector('[data-state="not-permitted"]')).not.toBeNull();
});

test('in the office the sheet shows a page’s title, for as long as the page is there', async () => {
  const setSection = vi.fn();
  const screen = await open('admin/company/profile', ADMIN, { surface: 'world', setSection });
  // The title is handed to the surface instead of being drawn, which is why no heading is found
  // below.
  await expect.poll(() => setSection.mock.lastCall).toEqual(['Profile']);
  expect(page.getByRole('heading').query()).toBeNull();
  // Leaving has to clear the title, or the sheet would go on naming a page that is gone.
  await screen.unmount();
  expect(setSection).toHaveBeenLastCalledWith(null);
});

test.each<[Permission, number]>([
  ['support.approve', 1],
  ['support.read', 0],
])('with %s there are %i links to the desk’s settings', async (permission, count) => {
  await open('support', [permission]);
  expect(link('Desk settings').elements()).toHaveLength(count);
});

test('a code without a label is shown in plain words', () => {
  // `String` gives the text key back unchanged, so the first result shows which key was chosen
  // without needing a dictionary.
  const labels = ['ended', 'ended_early', ''].map((code) =>
    labelOf(String, MEETING_STATUS_LABELS, code),
  );
  expect(labels).toEqual(['mStatusEnded', 'Ended early', '—']);
});
