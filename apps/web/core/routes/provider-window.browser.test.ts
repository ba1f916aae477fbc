/*
 * Runs the popup's way out and back in a browser, with `window.open` and `window.close` replaced,
 * so no window really opens or closes.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import {
  isProviderWindow,
  onProviderReturn,
  openProviderWindow,
  returnFromProviderWindow,
} from './provider-window.ts';

test('over the office only the popup knows that it is one; blocked, the page itself goes', () => {
  document.documentElement.dataset.velkariWorld = 'true';
  const flagAtOpening: boolean[] = [];
  // The flag is read inside `open` because a popup copies the session storage at that moment.
  // `null` is what a blocked popup gives, and `#consent` lets the page "go" without leaving the
  // test.
  vi.spyOn(window, 'open').mockImplementation(() => {
    flagAtOpening.push(isProviderWindow());
    return null;
  });
  openProviderWindow('#consent');
  expect([...flagAtOpening, isProviderWindow()]).toEqual([true, false]);
  expect(location.hash).toBe('#consent');
});

test('a popup hands a company’s path back to its opener, and nothing else', async () => {
  const close = vi.spyOn(window, 'close').mockReturnValue();
  const received: string[] = [];
  onTestFinished(onProviderReturn((target) => received.push(target)));
  expect(returnFromProviderWindow('/app/acme/not-a-popup')).toBe(false);

  // Each return removes the flag, so it is set anew. `/settings` is sent first: once the second
  // path has arrived, its absence shows that the listener dropped it.
  for (const target of ['/settings', '/app/acme/files']) {
    sessionStorage.setItem('velkari.provider-window', '1');
    expect(returnFromProviderWindow(target)).toBe(true);
  }
  await expect.poll(() => received).toEqual(['/app/acme/files']);
  expect(close).toHaveBeenCalledTimes(2);
});
