/*
 * Plays the desktop application and a browser against one test service. signInOnDesktop signs in
 * with the headers of the application and gives back its tokens, a client that carries them, and
 * the service, so that a test can move the clock or add a second client. The tests follow tokens,
 * hand-offs and devices through use, expiry and signing out, and check that older versions are
 * turned away.
 */
import { expect, test } from 'vitest';
import type { DesktopDevice, IssuedTokens } from '#contracts/desktop/desktop-session.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

const HAND_OFF = 'product/desktop/web-handoff';
const DEVICES = 'product/desktop/devices';

/**
 * Takes a running service when a test needs two computers of the same member; otherwise it starts
 * a new one.
 */
async function signInOnDesktop(running?: Awaited<ReturnType<typeof startTestService>>) {
  const service = running ?? (await startTestService());
  const desktop = service.visitor();
  desktop.headers.set('x-velkari-client', 'desktop');
  desktop.headers.set('x-velkari-desktop-version', '1.9.0');
  // Header values cannot carry Arabic letters, so the name is percent-encoded. The device list
  // later shows it decoded.
  desktop.headers.set('x-velkari-device', `Velkari for Linux · ${encodeURIComponent('ليلى')}`);
  const body = JSON.stringify({ email: 'owner@sample.example', password: SAMPLE_PASSWORD });
  const { headers } = await desktop.send('product/auth/login', { method: 'POST', body });
  // The tokens come in a response header, as JSON in base64url.
  const issued = Buffer.from(headers.get('x-velkari-desktop-session') ?? '', 'base64url');
  const tokens: IssuedTokens = JSON.parse(issued.toString());
  desktop.headers.set('Authorization', `Bearer ${tokens.accessToken}`);
  const refresh = (token: string) =>
    desktop.post<IssuedTokens>('product/desktop/token', {
      grant_type: 'refresh_token',
      refresh_token: token,
    });
  return { service, desktop, tokens, refresh };
}

test('a sign-in gives tokens in place of a cookie, and the bearer needs no CSRF token', async () => {
  const { desktop, tokens } = await signInOnDesktop();
  expect(desktop.headers.has('Cookie')).toBe(false);
  // The prefixes differ in length, three letters here and four for the refresh token, so one kind
  // cannot match the other's pattern. The 43 characters are what 32 bytes take in base64url
  // without padding.
  expect(tokens.accessToken).toMatch(/^[a-z]{3}_[\w-]{43}$/);
  expect(tokens.refreshToken).toMatch(/^[a-z]{4}_[\w-]{43}$/);
  // Passes if it does not throw: a write with the bearer alone, and no CSRF token sent.
  await desktop.put('product/me/profile', { name: 'Layla' });
});

test('a refresh token works once, as nothing else, and not after signing out', async () => {
  const { service, desktop, tokens, refresh } = await signInOnDesktop();
  // expiresIn is in seconds and the clock in milliseconds. The token must be refused at the very
  // moment it expires, not just after it.
  await service.clock.advance(tokens.expiresIn * 1000);
  await expect(desktop.get('product/me')).rejects.toMatchObject({ status: 401 });

  const next = await refresh(tokens.refreshToken);
  await expect(refresh(tokens.refreshToken)).rejects.toMatchObject({ status: 401 });
  // Each kind of token is tried in the place of the other: an access token to refresh with, then a
  // refresh token as the bearer.
  await expect(refresh(next.accessToken)).rejects.toMatchObject({ status: 401 });
  desktop.headers.set('Authorization', `Bearer ${next.refreshToken}`);
  await expect(desktop.get('product/me')).rejects.toMatchObject({ status: 401 });

  desktop.headers.set('Authorization', `Bearer ${next.accessToken}`);
  await desktop.post('product/auth/logout');
  // This refresh token has not been used yet, so it is the signing out that ends it.
  await expect(refresh(next.refreshToken)).rejects.toMatchObject({ status: 401 });
});

test('a hand-off signs a browser in once, and looking at it spends nothing', async () => {
  const { service, desktop } = await signInOnDesktop();
  const { url } = await desktop.post<{ url: string }>(HAND_OFF, { path: '/app/sample/work' });
  // The code stands after the #, a part of the address that browsers do not send to the server, so
  // the page has to post it.
  const code = url.match(/^http:\/\/localhost\/desktop\/continue#code=([\w-]{43})$/)?.[1];
  const browser = service.visitor();
  expect(await browser.post(`${HAND_OFF}/preview`, { code })).toMatchObject({
    name: 'Layla Haddad',
  });
  // The preview names the account but must not sign the browser in. That the code still works
  // afterwards shows that looking did not spend it.
  await expect(browser.get('product/me')).rejects.toMatchObject({ status: 401 });

  expect(await browser.post(`${HAND_OFF}/redeem`, { code })).toEqual({ path: '/app/sample/work' });
  await browser.get('product/me');
  await expect(browser.post(`${HAND_OFF}/redeem`, { code })).rejects.toMatchObject({
    code: 'HANDOFF_EXPIRED',
  });
});

test.each(['two minutes', 'signing out'])('a hand-off does not outlast %s', async (what) => {
  const { service, desktop } = await signInOnDesktop();
  const { url } = await desktop.post<{ url: string }>(HAND_OFF, { path: '/' });
  // Exactly two minutes is already too late.
  if (what === 'two minutes') await service.clock.advance(2 * MINUTE_MS);
  else await desktop.post('product/auth/logout');
  // The code's alphabet has no equals sign, so what follows the first one is the whole code.
  const redeeming = service.visitor().post(`${HAND_OFF}/redeem`, { code: url.split('=')[1] });
  await expect(redeeming).rejects.toMatchObject({ code: 'HANDOFF_EXPIRED' });
});

test('a hand-off never leads to another site', async () => {
  const { desktop } = await signInOnDesktop();
  // Browsers read a backslash as a slash and drop a tab inside an address, so the second and third
  // path would lead to another host just like the first.
  for (const path of [
    '//evil.example',
    '/\\evil.example',
    '/\t/evil.example',
    'https://evil.example',
  ]) {
    await expect(desktop.post(HAND_OFF, { path })).rejects.toMatchObject({ status: 400 });
  }
});

test('the switch turns older applications away, and still tells them why', async () => {
  const { service, desktop } = await signInOnDesktop();
  const browser = await service.signIn('owner');
  // As text 1.9.0 sorts after 1.10.0, so this also checks that versions are compared by number: 9
  // is less than 10.
  await browser.put('/local/desktop/compatibility', { minimumVersion: '1.10.0' });

  await expect(desktop.get('product/me')).rejects.toMatchObject({ status: 426 });
  await expect(desktop.get(`${COMPANY}/members`)).rejects.toMatchObject({ status: 426 });
  // Still answered for the outdated version, because the check lets this path through. No
  // latestVersion was set, so there is none in the answer.
  expect(await desktop.get('product/desktop/compatibility')).toEqual({
    apiCompatibility: 1,
    minimumVersion: '1.10.0',
  });
  // A browser sends no version header and is not held to the minimum.
  await browser.get('product/me');
  desktop.headers.set('x-velkari-desktop-version', '1.10.0');
  await desktop.get('product/me');
});

test('a member sees their own computers, and signing one out ends its session', async () => {
  const laptop = await signInOnDesktop();
  const { service } = laptop;
  // Sets the two sign-ins a minute apart, so the list can be expected with the later computer
  // first.
  await service.clock.advance(MINUTE_MS);
  const { desktop } = await signInOnDesktop(service);
  // A browser session of the same member, which must not show up among the computers.
  await service.signIn('owner');
  const { items } = await desktop.get<{ items: DesktopDevice[] }>(DEVICES);
  expect(items).toMatchObject([
    { current: true },
    { current: false, label: 'Velkari for Linux · ليلى', version: '1.9.0' },
  ]);

  const other = `${DEVICES}/${items[1]?.id}`;
  const colleague = await service.signIn('employee');
  expect(await colleague.get(DEVICES)).toEqual({ items: [] });
  // Knowing the id of a device is not enough to sign it out.
  await expect(colleague.delete(other)).rejects.toMatchObject({ status: 403 });

  await desktop.delete(other);
  // Signing out the same computer again must succeed too, so a repeated request does no harm.
  await desktop.delete(other);
  await expect(laptop.desktop.get('product/me')).rejects.toMatchObject({ status: 401 });
  // Both tokens of the laptop must fail, or it could get a new session with its refresh token.
  await expect(laptop.refresh(laptop.tokens.refreshToken)).rejects.toMatchObject({ status: 401 });
});
