/*
 * Runs the Google routes against a started test service, from the redirect to the consent page up
 * to the session, code or error that comes out. The `consent` helper plays the person at the page
 * and also checks on each run that an answer works once. Every test starts its own service, so
 * accounts and links made in one don't reach the next. Mails are read from the outbox, and time
 * moves by the service's clock.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import type { AccountCalls } from '#contracts/accounts/account-calls.ts';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import type { IssuedTokens } from '#contracts/desktop/desktop-session.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { openDesktopSession } from '#service/frame/credentials.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

const OWNER = 'owner@sample.example';
const STRANGER = 'zaid@acme.example';
const INVITED = 'karim.mansour@sample.example';

/** Goes through the consent page as a person would, and gives where the browser is sent. */
async function consent(browser: TestClient, start: string, email?: string): Promise<string> {
  const pageAddress = (await browser.send(start)).headers.get('Location') ?? '';
  const page = await (await browser.send(pageAddress)).text();
  const action = page.match(/action="([^"]+)"/)?.[1];
  const attempt = page.match(/name="attempt" value="([^"]+)"/)?.[1] ?? '';
  // Without an email the `account` parameter is left out, which the service takes as a cancel.
  const answer = `${action}?${new URLSearchParams({ attempt, ...(email && { account: email }) })}`;
  const destination = (await browser.send(answer)).headers.get('Location') ?? '';
  // The same answer goes out again after its destination was read: the attempt is used up by then,
  // whether it ended well, in an error or in a cancel.
  expect((await browser.send(answer)).headers.get('Location')).toBe('/sign-in?error=GOOGLE_FAILED');
  return destination;
}

// `//evil.example` is no local path, so `Purpose` drops it and the sign-in ends on `/` instead of
// failing.
test.each([
  { query: 'intent=signin&next=/app/sample/work', email: OWNER, ends: '/app/sample/work' },
  { query: 'intent=signin&next=//evil.example', email: OWNER, ends: '/' },
  { query: 'intent=signin', email: STRANGER, ends: '/sign-in?error=GOOGLE_NO_ACCOUNT' },
  { query: 'intent=signin', ends: '/sign-in?error=GOOGLE_CANCELLED' },
  { query: 'intent=signup', email: STRANGER, ends: '/sign-up?provider=google' },
  { query: 'intent=invitation', email: INVITED, ends: '/app/sample/welcome' },
  { query: 'intent=invitation', email: STRANGER, ends: '/join?error=INVITATION_EMAIL_MISMATCH' },
])('$query as $email ends on $ends', async ({ query, email, ends }) => {
  const service = await startTestService();
  const browser = service.visitor();
  // The token exists in readable form in the mail alone, so it is cut from the link there.
  const token = outboxIn(service)
    .find(({ to }) => to === INVITED)
    ?.link?.split('invitation=')[1];
  const invitation = `organizationId=${service.organizationId}&token=${token}`;
  // The invitation's parameters go along in every row; the other intents ignore them.
  expect(await consent(browser, `product/auth/google/start?${query}&${invitation}`, email)).toBe(
    ends,
  );
  expect((await browser.send('product/me')).ok).toBe(!ends.includes('error'));
});

test('the desktop gets a code on its port that only its verifier redeems, once', async () => {
  const service = await startTestService();
  const [browser, desktop] = [service.visitor(), service.visitor()];
  const [verifier, state] = ['v'.repeat(43), 's'.repeat(43)];
  // A SHA-256 digest has 32 bytes, which base64url writes as 43 characters, the exact length that
  // `DesktopCaller` demands.
  const challenge = createHash('sha256').update(verifier).digest('base64url');
  const start = `product/desktop/auth/google/start?intent=signin&code_challenge=${challenge}&state=${state}&port=50123&next=/sample`;
  const callback = `http://127.0.0.1:50123/oauth/callback?state=${state}`;
  // The desktop hears of a cancel too, on the same port and with its `state`, so it need not wait
  // on.
  expect(await consent(browser, start)).toBe(`${callback}&error=GOOGLE_CANCELLED`);

  const [address, code] = (await consent(browser, start, OWNER)).split('&code=');
  expect(address).toBe(callback);
  // The browser only carried the code and must not end up signed in.
  expect(browser.headers.has('Cookie')).toBe(false);
  const redeem = (secret: string) =>
    desktop.post<IssuedTokens>('product/desktop/token', {
      grant_type: 'authorization_code',
      code,
      code_verifier: secret,
    });
  // The challenge travelled in the open address, so knowing it must not be enough. The next call
  // shows that this failed try did not use up the code.
  await expect(redeem(challenge)).rejects.toMatchObject({ status: 400 });
  const tokens = await redeem(verifier);
  await expect(redeem(verifier)).rejects.toMatchObject({ status: 400 });

  expect(tokens).toMatchObject({ next: '/sample' });
  desktop.headers.set('Authorization', `Bearer ${tokens.accessToken}`);
  expect(await desktop.get('product/me')).toMatchObject({ user: { email: OWNER } });
  // The proof went along with the code, so the desktop session may step up just as a browser
  // session could.
  expect(
    (await desktop.calls<AccountCalls>('product/')('GET auth/security')()).stepUpUntil,
  ).not.toBeNull();
});

test('a linked identity signs in until it is disconnected, and nobody links another’s', async () => {
  const service = await startTestService();
  const member = await service.signIn('employee');
  const link = (email?: string) =>
    consent(member, 'product/auth/google/start?intent=link&next=/back', email);
  const signIn = (email: string) =>
    consent(service.visitor(), 'product/auth/google/start?intent=signin', email);

  // The owner's address leads `knownAccount` to another account that is in use, so the identity
  // stays there.
  expect(await link(OWNER)).toBe('/back?error=GOOGLE_ALREADY_LINKED');
  expect(await link()).toBe('/back?error=GOOGLE_CANCELLED');
  expect(await link(STRANGER)).toBe('/back?linked=google');
  expect(await signIn(STRANGER)).toBe('/');
  await member.calls<AccountCalls>('product/')('POST auth/google/disconnect')();
  // The stranger's identity is linked to nobody now. The employee's own address finds the account,
  // but a proven address no longer opens it once Google was disconnected.
  for (const email of [STRANGER, 'employee@sample.example']) {
    expect(await signIn(email)).toBe('/sign-in?error=GOOGLE_NO_ACCOUNT');
  }

  // Pressed in search of one's own account, it has made another, which does not keep the identity.
  await consent(service.visitor(), 'product/auth/google/start?intent=signup', STRANGER);
  // The account made by that sign-up has no password and no company, so `isUnused` lets the
  // identity move over.
  expect(await link(STRANGER)).toBe('/back?linked=google');
});

test('without a password, only a fresh sign-in sets one, and Google cannot be disconnected', async () => {
  const service = await startTestService();
  // The first arrival creates the account and a later one finds it again, so `old` and `fresh` are
  // two sessions of the same person.
  const arrive = async () => {
    const browser = service.visitor();
    await consent(browser, 'product/auth/google/start?intent=signup', STRANGER);
    await browser.loadSession();
    return browser.calls<AccountCalls>('product/');
  };
  const password = { newPassword: 'a first password' };
  const old = await arrive();
  await expect(old('POST auth/google/disconnect')()).rejects.toMatchObject({
    code: 'LAST_SIGN_IN_METHOD',
  });
  // Long enough for the proof of the first session to run out, while the session itself goes on.
  await service.clock.advance(11 * MINUTE_MS);
  expect((await old('GET auth/security')()).stepUpUntil).toBeNull();
  const fresh = await arrive();
  // The fresh proof belongs to the other session; sharing the account does not lend it to this
  // one.
  await expect(old('POST auth/password')(password)).rejects.toMatchObject({
    code: 'STEP_UP_REQUIRED',
  });
  await expect(fresh('POST auth/password')(password)).resolves.toBeDefined();
});

test('an old session gets no proof by handing itself on, nor by linking another identity', async () => {
  const service = await startTestService();
  const [owner, desktop, browser] = [service.visitor(), service.visitor(), service.visitor()];
  await consent(owner, 'product/auth/google/start?intent=signup', STRANGER);
  const { user } = await owner.get<SignedInUser>('product/me');
  // Opened directly and without a proof, unlike a session that comes from a redeemed code.
  const { accessToken } = await service.store.transaction(() =>
    openDesktopSession(service, user.id),
  );
  desktop.headers.set('Authorization', `Bearer ${accessToken}`);
  const { url } = await desktop.post<{ url: string }>('product/desktop/web-handoff', { path: '/' });
  await browser.post('product/desktop/web-handoff/redeem', { code: url.split('#code=')[1] });

  // Nobody holds this identity, so the refusal comes from the check that a linked identity is
  // never replaced by another.
  expect(
    await consent(
      browser,
      'product/auth/google/start?intent=link&next=/back',
      'thief@acme.example',
    ),
  ).toBe('/back?error=GOOGLE_FAILED');
  // Somebody still signed in returns to `next` with the error, not to the sign-in page.
  expect(await consent(browser, 'product/auth/google/start?intent=signin&next=/back')).toBe(
    '/back?error=GOOGLE_CANCELLED',
  );
  expect(await browser.calls<AccountCalls>('product/')('GET auth/security')()).toMatchObject({
    methods: { google: { email: STRANGER } },
    stepUpUntil: null,
  });
});

const REGION = { locale: 'en', country: 'US', baseCurrency: 'USD', timezone: 'UTC' };

// An invitation leads into the inviting company. The other intents lead to the one that the
// impostor founded, since the account with its membership passes to the colleague.
test.each([
  ['invitation', '/app/sample/welcome?next=password'],
  ['signin', '/app/acme/welcome?next=password'],
  ['signup', '/app/acme/welcome?next=password'],
  // Past the first steps, she is offered afterwards what she came for.
  [
    'signin&next=/app/acme/work',
    '/app/acme/settings?section=access&linked=google&next=%2Fapp%2Facme%2Fwork',
  ],
])(
  'somebody who signed up under a colleague’s address is out once she comes by Google: %s',
  async (intent, ends) => {
    const service = await startTestService();
    const [impostor, colleague] = [service.visitor(), service.visitor()];
    const password = 'the impostor’s own';
    await impostor.post('product/auth/signup', {
      ...REGION,
      name: 'Not Zaid',
      email: STRANGER,
      password,
      companyName: 'Acme',
    });
    await impostor.loadSession();
    // Just the row that ends in the settings needs a finished onboarding; otherwise
    // `pathToPassword` picks the welcome page.
    if (ends.includes('settings')) {
      const { memberships } = await impostor.get<SignedInUser>('product/me');
      const { organizationId } = memberships[0] ?? {};
      await impostor.put('product/me/onboarding', { organizationId });
    }
    // A linked identity keeps Google out for a proven address only. This one is unproven, so the
    // colleague must still get in.
    await consent(impostor, 'product/auth/google/start?intent=link', 'impostor@evil.example');

    // The inviter may be the impostor: only the mailed copy of a link proves an address.
    const owner = await service.signIn('owner');
    const invitee = { email: STRANGER, name: 'Zaid', role: 'admin' };
    await owner.post(`${COMPANY}/members/invitations`, invitee);
    const link = outboxIn(service).find(({ to, link }) => to === STRANGER && link)?.link;
    const invitation = `organizationId=${service.organizationId}&token=${link?.split('invitation=')[1]}`;
    const start = `product/auth/google/start?intent=${intent}&${invitation}`;
    // The account may as well be her own, and then she misses its password.
    expect(await consent(colleague, start, STRANGER)).toBe(ends);

    expect(await colleague.get('product/me')).toMatchObject({ user: { email: STRANGER } });
    // All three ways in have to end together: the open session, the password and the linked
    // identity.
    await expect(impostor.get('product/me')).rejects.toMatchObject({ status: 401 });
    await expect(
      service.visitor().post('product/auth/login', { email: STRANGER, password }),
    ).rejects.toMatchObject({ code: 'INVALID_CREDENTIALS' });
    expect(
      await consent(
        service.visitor(),
        'product/auth/google/start?intent=signin',
        'impostor@evil.example',
      ),
    ).toBe('/sign-in?error=GOOGLE_NO_ACCOUNT');
  },
);

test('an identity linked at an unattended screen is told by mail, and a reset by mail ends it', async () => {
  const service = await startTestService();
  const left = await service.signIn('owner');
  await consent(left, 'product/auth/google/start?intent=link', 'thief@acme.example');
  // The newest mail stands first in the outbox, which the later reads of index 0 count on as well.
  expect(outboxIn(service)[0]).toMatchObject({
    to: OWNER,
    text: expect.stringContaining('thief@acme.example'),
  });

  const browser = service.visitor();
  await browser.post('product/auth/password/forgot', { email: OWNER });
  const token = outboxIn(service)[0]?.link?.split('#token=')[1];
  await browser.post('product/auth/password/reset', { token, password: 'a new password' });
  expect(outboxIn(service)[0]).toMatchObject({
    to: OWNER,
    text: expect.stringContaining('thief@acme.example was disconnected'),
  });
  const signIn = (email: string) =>
    consent(service.visitor(), 'product/auth/google/start?intent=signin', email);
  expect(await signIn('thief@acme.example')).toBe('/sign-in?error=GOOGLE_NO_ACCOUNT');
  // Unlike a disconnect by the member, the reset leaves the owner's address open to Google.
  expect(await signIn(OWNER)).toBe('/');
});
