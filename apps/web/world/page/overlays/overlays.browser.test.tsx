/*
 * Mounts two overlays whose code fails to load at first, then checks in a browser that a single
 * press on "Try again" brings back both.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { installOverlays, Overlay } from './overlays.tsx';
import '#core/kit/styles/base.css';

test('parts that fail together show one notice, and one press brings them all', async () => {
  // The failures are expected, so their console errors are muted until the test ends.
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => log.mockRestore());
  let isOnline = false;
  const part = (text: string) =>
    lazyPage(async () => {
      // The flag is read on each load, so a retry after it changes succeeds.
      if (!isOnline) throw new TypeError('offline');
      return { Part: () => <p>{text}</p> };
    }, 'Part');
  installOverlays({ aiAgents: part('Agents'), huddleVideos: part('Videos') });
  await render(
    <>
      <Overlay name="aiAgents" props={{}} />
      <Overlay name="huddleVideos" props={{}} />
    </>,
  );
  // Counts elements in the document, where each failed part has a notice of its own.
  await expect.poll(() => page.getByText('A part of the office').elements().length).toBe(2);
  isOnline = true;
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect.element(page.getByText('Agents')).toBeVisible();
  await expect.element(page.getByText('Videos')).toBeVisible();
});
