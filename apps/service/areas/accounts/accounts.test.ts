/*
 * Tests signing in, reset links and the signed-in person's own settings through requests to a
 * freshly started service. Each test has its own service, so try limits, sessions and mails do not
 * carry over. Time passes by moving the service's clock, and links are taken from its outbox. A
 * call without an expectation is a check as well: a refusal would reject and fail the test.
 */
import { describe, expect, test, vi } from 'vitest';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { DAY_MS, MINUTE_MS } from '#service/frame/clock.ts';
import { SAMPLE_PEOPLE } from '#service/sample/people.ts';
import { startTestService, type TestService } from '#service/testing/test-service.ts';

const OWNER = { email: 'owner@sample.example', password: SAMPLE_PASSWORD };
const LOGIN = 'product/auth/login';
const SIGNED_OUT = { status: 401, code: 'AUTHENTICATION_REQUIRED' };

describe('signing in', () => {
  test('every sample person is a member with their role, and only the newcomer is new', async () => {
    const service = await startTestService();
    for (const { key, email, role } of SAMPLE_PEOPLE) {
      expect(await (await service.signIn(key)).get('product/me')).toMatchObject({
        user: { email },
        memberships: [{ slug: 'sample', roles: [role], onboarded: key !== 'newcomer' }],
      });
    }
  });

  test('gives a cookie that scripts cannot read, which signing out makes worthless', async () => {
    const service = await startTestService();
    const ended = vi.fn();
    service.events.on('sessionEnded', ended);
    const browser = service.visitor();
    // Capitals and surrounding spaces in the address must not keep its owner out.
    const body = JSON.stringify({ ...OWNER, email: ' Owner@Sample.example ' });
    const response = await browser.send(LOGIN, { method: 'POST', body });
    expect(response.headers.get('Set-Cookie')).toMatch(/Path=\/;.*HttpOnly; SameSite=Lax/);
    await browser.loadSession();
    // Searches the whole answer as text, so a password field at any depth would be found.
    expect(JSON.stringify(await browser.get('product/me'))).not.toMatch(/password/i);

    // The cookie is kept and put back after signing out. The refusal then shows that the service
    // itself ended the session, not just that the browser lost its cookie.
    const cookie = browser.headers.get('Cookie') ?? '';
    await browser.post('product/auth/logout');
    browser.headers.set('Cookie', cookie);
    await expect(browser.get('product/me')).rejects.toMatchObject(SIGNED_OUT);
    // The refused request with the old cookie must not report a second end.
    expect(ended).toHaveBeenCalledOnce();
  });

  test('a session ends after thirty days', async () => {
    const service = await startTestService();
    const owner = await service.signIn('owner');
    await service.clock.advance(30 * DAY_MS);
    await expect(owner.get('product/me')).rejects.toMatchObject(SIGNED_OUT);
  });

  // Each row spoils one field of a valid sign-in. Status and code are the same for the three, so
  // the answer does not tell which part was wrong.
  test.each([
    { wrong: 'password', path: LOGIN, body: { password: 'another' } },
    { wrong: 'address', path: LOGIN, body: { email: 'nobody@sample.example' } },
    { wrong: 'company', path: 'auth/company-login', body: { organizationId: 'other' } },
  ])('a wrong $wrong is refused like the others', async ({ path, body }) => {
    const attempt = (await startTestService()).visitor().post(path, { ...OWNER, ...body });
    await expect(attempt).rejects.toMatchObject({ status: 401, code: 'INVALID_CREDENTIALS' });
  });

  test('ten wrong passwords close that address for a quarter of an hour', async () => {
    const service = await startTestService();
    const browser = service.visitor();
    for (let guess = 0; guess < 10; guess++) {
      const attempt = browser.post(LOGIN, { ...OWNER, password: `guess ${guess}` });
      await expect(attempt).rejects.toMatchObject({ status: 401 });
    }
    // The right password is refused too, as the limit is checked before the password. Tries 1 to
    // 10 get 401, the eleventh 429.
    await expect(browser.post(LOGIN, OWNER)).rejects.toMatchObject({ status: 429 });
    // The same browser still gets in under another address: tries are counted by address, not by
    // client.
    await browser.post(LOGIN, { ...OWNER, email: 'admin@sample.example' });
    await service.clock.advance(15 * MINUTE_MS);
    await browser.post(LOGIN, OWNER);
  });
});

describe('a reset link', () => {
  const FORGOT = 'product/auth/password/forgot';
  const INVALID = { code: 'RESET_LINK_INVALID' };

  // Asks for a link and returns a function that redeems it with a given password. It reads the
  // first mail in the outbox, so it counts on the newest standing first. Both requests come from
  // visitors who are not signed in.
  async function askForLink(service: TestService) {
    await service.visitor().post(FORGOT, { email: OWNER.email });
    const token = outboxIn(service)[0]?.link?.split('token=')[1];
    return (password: string) =>
      service.visitor().post('product/auth/password/reset', { token, password });
  }

  test('works once, spends the other links and ends every session of that person', async () => {
    const service = await startTestService();
    const [owner, admin] = [await service.signIn('owner'), await service.signIn('admin')];
    // Asked for one after the other, so that two unused links exist at the same time.
    const [resetByOlder, reset] = [await askForLink(service), await askForLink(service)];
    // Too short a password is refused without spending the link, which the next line still uses.
    await expect(reset('short')).rejects.toMatchObject({ code: 'VALIDATION_ERROR' });
    await reset('a new password');

    await expect(reset('yet another one')).rejects.toMatchObject(INVALID);
    await expect(resetByOlder('yet another one')).rejects.toMatchObject(INVALID);
    await expect(owner.get('product/me')).rejects.toMatchObject(SIGNED_OUT);
    // Another person's session must survive the reset.
    await admin.get('product/me');
    // The old password is worthless from now on, while the new one opens the account.
    await expect(owner.post(LOGIN, OWNER)).rejects.toMatchObject({ status: 401 });
    await owner.post(LOGIN, { ...OWNER, password: 'a new password' });
  });

  test('gives its answer again to whoever lost it, though it ended their session', async () => {
    const service = await startTestService();
    const owner = await service.signIn('owner');
    await service.visitor().post(FORGOT, { email: OWNER.email });
    const token = outboxIn(service)[0]?.link?.split('token=')[1];
    const body = JSON.stringify({ token, password: 'a new password' });
    // The key marks both sendings as one request. Without it the second would come with a spent
    // token and be refused.
    const request = { method: 'POST', headers: { 'Idempotency-Key': 'once' }, body };
    // The names are for the reader; what counts is that the same request goes out twice and gets
    // 200 each time, though the first has ended the session it was sent with.
    for (const _ of ['lost', 'heard']) {
      expect((await owner.send('product/auth/password/reset', request)).status).toBe(200);
    }
  });

  test('runs out after thirty minutes', async () => {
    const service = await startTestService();
    const reset = await askForLink(service);
    await service.clock.advance(30 * MINUTE_MS);
    await expect(reset('a new password')).rejects.toMatchObject(INVALID);
  });

  // Both addresses get the same five answers and the same refusal at the sixth. Just the outbox
  // differs, with 5 mails against 0, so the answers do not give away whether an account exists.
  test.each([
    { email: OWNER.email, mails: 5 },
    { email: 'nobody@sample.example', mails: 0 },
  ])(
    'can be asked for five times an hour, with one answer, by $email',
    async ({ email, mails }) => {
      const service = await startTestService();
      const ask = () => service.visitor().post(FORGOT, { email });
      for (let time = 0; time < 5; time++) expect(await ask()).toEqual({ requested: true });
      await expect(ask()).rejects.toMatchObject({ status: 429 });
      expect(outboxIn(service).filter(({ to }) => to === email)).toHaveLength(mails);
    },
  );
});

test('the account keeps look, onboarding and last place, and refuses what is not sound', async () => {
  const service = await startTestService();
  const { organizationId } = service;
  // The newcomer is the one sample person not yet onboarded, so the true at the end must come from
  // the request below.
  const newcomer = await service.signIn('newcomer');
  const appearance = lookPresetAppearance('creative');
  await newcomer.put('product/me/appearance', appearance);
  await newcomer.put('product/me/onboarding', { organizationId });
  await newcomer.put('product/me/context', { organizationId, worldId: 'a world' });

  // A property that the schema does not know is refused, not silently dropped.
  const odd = newcomer.put('product/me/appearance', { ...appearance, wings: true });
  await expect(odd).rejects.toMatchObject({ code: 'VALIDATION_ERROR' });
  const foreign = newcomer.put('product/me/context', { organizationId: 'other' });
  await expect(foreign).rejects.toMatchObject({ code: 'FORBIDDEN' });
  // Read after the two refused requests, so it also shows that neither of them changed what was
  // kept.
  expect(await newcomer.get<SignedInUser>('product/me')).toMatchObject({
    user: { appearance },
    memberships: [{ onboarded: true }],
    lastOrganizationId: organizationId,
    lastWorldId: 'a world',
  });
});
