/*
 * Plays the desktop's side of a Google sign-in for a page under a faked bridge: `callsOf` shows
 * what the page asked of it, and `emit` sends the events the page waits for. The session itself
 * comes from `signInAs`, so it must exist before the `done` event makes the page look for it. The
 * end of the session keeps the same order, first the cookies and then the event.
 */
import { expect, test } from 'vitest';
import { pretendDesktop } from '#tests/support/desktop/fake-desktop-page.ts';
import { mailedLink, signInAs } from '#tests/support/sign-in.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits({ strictness: 'specified' });

test('Google sign-in ends on the wanted route, and the end of the session on the sign-in page', async () => {
  const page = await newVisitor();
  // Without 3D the office ends at once on its error screen, which serves as well and stands still.
  await page.addInitScript('HTMLCanvasElement.prototype.getContext = () => null');
  const desktop = await pretendDesktop(page, { startPath: '/sample/hq' });
  await page.goto(url('/'));
  await page.getByRole('button', { name: 'Continue with Google' }).click();
  expect(await desktop.callsOf('googleSignIn')).toEqual([['sign-in', '/sample/hq', undefined]]);
  await desktop.emit({ type: 'google-sign-in', status: 'waiting' });
  await page.getByText('Finish signing in with Google').waitFor();

  await signInAs(page, url(), 'owner');
  await desktop.emit(
    { type: 'google-sign-in', status: 'done' },
    { type: 'navigate', path: '/app/sample/people?tab=leave' },
  );
  // The address becomes that of the office, `/sample`, while the wanted path waits whole in
  // session storage, its query included.
  await expect
    .poll(() => page.evaluate(() => sessionStorage.getItem('velkari:desktop:open-area')))
    .toBe('/app/sample/people?tab=leave');
  await expectAddress(page, '/sample');

  // A refresh that fails must leave the page of somebody who is signed in as it is.
  const shown = await page.getByRole('alert').getByRole('heading').elementHandle();
  await page.route('**/product/auth/session', (route) => route.fulfill({ status: 503 }), {
    times: 1,
  });
  // Listening starts before the event, or a quick answer could be missed.
  const retried = page.waitForResponse('**/product/me');
  await desktop.emit({ type: 'google-sign-in', status: 'done' });
  await retried;
  // The very element from before must still be in the document; one drawn anew with the same text
  // would not do.
  expect(await shown?.evaluate((heading) => heading.isConnected)).toBe(true);

  await page.context().clearCookies();
  await desktop.emit({ type: 'session', state: { signedIn: false, expiresIn: null } });
  await page.getByRole('heading', { name: 'Welcome back' }).waitFor();
});

test('an invitation travels with the Google sign-in', async () => {
  const page = await newVisitor();
  const desktop = await pretendDesktop(page);
  const link = await mailedLink(url(), 'karim.mansour@sample.example');
  await page.goto(link);
  await page.getByRole('button', { name: 'Continue with Google' }).click();
  const token = new URLSearchParams(new URL(link).hash).get('invitation');
  // Without a `startPath` the second argument is null.
  expect(await desktop.callsOf('googleSignIn')).toMatchObject([['sign-in', null, { token }]]);
});
