/*
 * Mounts useHeadingFocus in a small router and follows the focus through two page changes made by
 * key. The first link belongs to the list page and vanishes with it; the second stands in the
 * navigation and outlives the change.
 */
import { useRef } from 'react';
import { Link, MemoryRouter, Route, Routes, useLocation } from 'react-router';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { useHeadingFocus } from './use-heading-focus.ts';

function Frame() {
  const main = useRef<HTMLElement>(null);
  // The area stays the same throughout, so neither move counts as a change of area.
  useHeadingFocus(main, 'work', useLocation().pathname);
  return (
    <>
      <nav>
        <Link to="/">All</Link>
      </nav>
      <main ref={main}>
        <Routes>
          <Route path="/" element={<List />} />
          <Route path="/page" element={<h1>Marina Bay</h1>} />
        </Routes>
      </main>
    </>
  );
}

function List() {
  return (
    <>
      <h1>Projects</h1>
      <Link to="/page">Open the page</Link>
    </>
  );
}

test('a heading takes the focus only where the page took its control away', async () => {
  await render(
    <MemoryRouter>
      <Frame />
    </MemoryRouter>,
  );
  const press = async (name: string) => {
    page.getByRole('link', { name }).element().focus();
    await userEvent.keyboard('{Enter}');
  };
  await press('Open the page');
  await expect.element(page.getByRole('heading', { name: 'Marina Bay' })).toHaveFocus();
  await press('All');
  // The link has the focus beforehand, so without this wait the next check could pass on the old
  // page.
  await expect.element(page.getByRole('heading', { name: 'Projects' })).toBeVisible();
  await expect.element(page.getByRole('link', { name: 'All' })).toHaveFocus();
});
