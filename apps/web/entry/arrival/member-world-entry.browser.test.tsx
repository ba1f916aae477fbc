/*
 * Opens the member entry at an address that names no office and checks where the member ends up.
 * The request method of the product API is replaced, so the list of offices is either WORLDS or a
 * failure. Every other address falls to a route that prints it as a heading, so a redirect can be
 * read from the page like any other text.
 */
import { MemoryRouter, Route, Routes, useLocation } from 'react-router';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Permission } from '#contracts/accounts/session.ts';
import { productApi } from '#core/service/product-api.ts';
import { ACME_ID, memberOf, personWith } from '#core/session/testing/people.ts';
import { MemberWorldEntry } from './member-world-entry.tsx';

/**
 * The remembered office stands second, so that opening it can be told apart from falling back to
 * the first one.
 */
const WORLDS = [
  { id: 'first', name: 'First', slug: 'hq' },
  { id: 'last', name: 'Last', slug: 'studio' },
];

afterEach(() => vi.restoreAllMocks());

/**
 * The query is printed too, which shows that "?room=cafe" survives the way into an office but not
 * the way to the company's home.
 */
function Address() {
  const { pathname, search } = useLocation();
  return <h1>{pathname + search}</h1>;
}

test.each<{
  who: string;
  permissions?: Permission[];
  lastWorldId?: string;
  fails?: boolean;
  shown: string;
}>([
  { who: 'without the right to join', permissions: [], shown: `/app/${ACME_ID}` },
  { who: 'with a last office', lastWorldId: 'last', shown: '/acme/studio?room=cafe' },
  { who: 'whose last office is gone', lastWorldId: 'gone', shown: '/acme/hq?room=cafe' },
  { who: 'whose list of offices fails', fails: true, shown: 'There is no office yet' },
])('a member $who who names no office gets $shown', async (row) => {
  // A row that says nothing about permissions gets the right to join.
  const { permissions = ['world.join'], lastWorldId = null, fails, shown } = row;
  vi.spyOn(productApi.http, 'request').mockImplementation(async () => {
    if (fails) throw new Error('offline');
    return WORLDS;
  });
  const membership = memberOf({ permissions });
  const me = { ...personWith([membership]), lastWorldId };
  const member = { me, membership, organizationId: ACME_ID };
  await render(
    <MemoryRouter initialEntries={['/app/acme/world?room=cafe']}>
      <Routes>
        <Route
          path="/app/acme/world"
          element={<MemberWorldEntry {...member} addressMode="legacy" />}
        />
        <Route path="*" element={<Address />} />
      </Routes>
    </MemoryRouter>,
  );
  // Without the exact match, an address that merely contains the expected one, such as the home
  // path with a query behind it, would pass.
  await expect.element(page.getByRole('heading', { name: shown, exact: true })).toBeVisible();
});
