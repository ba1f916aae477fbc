/*
 * Checks the two ways out of a failed page: a new address after a throw, and a returning network
 * after code that did not load. `Area` serves both, since it throws at "/broken" alone.
 */
import { Link, MemoryRouter, useLocation } from 'react-router';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { LazyPage, lazyPage } from './lazy-page.tsx';
import { PageBoundary } from './page-boundary.tsx';

function Area() {
  if (useLocation().pathname === '/broken') throw new Error('The floor gave way.');
  return <p>Sound page</p>;
}

test('a page that throws leaves its frame standing, and the next address starts afresh', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  // Registered at once, so the console is restored even when an expectation fails.
  onTestFinished(() => log.mockRestore());
  await render(
    <MemoryRouter initialEntries={['/broken']}>
      <Link to="/sound">Elsewhere</Link>
      <PageBoundary>
        <Area />
      </PageBoundary>
    </MemoryRouter>,
  );
  await expect.element(page.getByRole('alert')).toHaveTextContent('went wrong on our side');
  // A navigation gives the location a new key, by which the boundary forgets the failure.
  await page.getByRole('link').click();
  await expect.element(page.getByText('Sound page')).toBeVisible();
});

test('a page whose code did not come is fetched again when the network is back', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => log.mockRestore());
  // `isReplaced` finds no newer version when its fetch fails, so the reason becomes `notLoaded`,
  // which alone listens for "online".
  vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  const load = vi.fn(async () => ({ Area })).mockRejectedValueOnce(new Error('Failed to fetch'));
  const Fetched = lazyPage(load, 'Area');
  await render(
    <MemoryRouter>
      <LazyPage>
        <Fetched />
      </LazyPage>
    </MemoryRouter>,
  );
  await expect.element(page.getByRole('alert')).toHaveTextContent('Check your connection');
  // The event alone has to start the second load.
  window.dispatchEvent(new Event('online'));
  await expect.element(page.getByText('Sound page')).toBeVisible();
});
