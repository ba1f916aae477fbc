/*
 * Changes a member's rights while a page behind the gate is open, and checks which rights the page
 * then sees.
 */
import { MemoryRouter, Route, Routes } from 'react-router';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Permission } from '#contracts/accounts/session.ts';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { ACME_ID, memberOf, personWith } from '#core/session/testing/people.ts';
import { WorkspaceGate } from './workspace-gate.tsx';

afterEach(() => {
  vi.restoreAllMocks();
  useSessionStore.setState(useSessionStore.getInitialState());
});

/**
 * Replaces the whole person in the store, as a refreshed session would; `give` may be called
 * before and after rendering.
 */
const give = (...permissions: Permission[]) =>
  useSessionStore.setState({
    status: 'ready',
    me: personWith([memberOf({ permissions })], ACME_ID),
  });

// A page keeps the right it was opened with beside the new one, while the office has just the
// present ones.
test.each([
  { place: 'page', path: '/app/acme/customers', left: 'sales.create crm.read' },
  { place: 'office, whose sheet holds its own', path: '/app/acme/world/studio', left: 'crm.read' },
])('after a change of rights, the $place has $left', async ({ path, left }) => {
  // No request is ever answered, so the rights change through `give` alone.
  vi.spyOn(productApi.http, 'request').mockReturnValue(new Promise(() => {}));
  give('sales.create');
  await render(
    <MemoryRouter initialEntries={[path]}>
      <Routes>
        <Route
          path="/app/:orgId/*"
          element={
            <WorkspaceGate>
              {({ membership }) => <h1>{membership.permissions.join(' ')}</h1>}
            </WorkspaceGate>
          }
        />
      </Routes>
    </MemoryRouter>,
  );
  // The first rights must be on screen before they change, or there would be nothing to keep.
  await expect.element(page.getByRole('heading')).toHaveTextContent(/^sales.create$/);
  give('crm.read');
  await expect.element(page.getByRole('heading', { name: left, exact: true })).toBeVisible();
});
