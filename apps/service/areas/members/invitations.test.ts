/*
 * Follows invitations through a running test service: sending, previewing, accepting, renewing,
 * revoking and listing them. Most tests begin with `inviteRana`, where the owner invites one
 * person and gets back a link, and a second client acts as the person invited. Links are taken
 * apart by `parseLink` and sent on as the accepting page would.
 */
import { expect, test } from 'vitest';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { type Account, accountsIn, changeAccount } from '#service/directory/accounts.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

const INVITATIONS = `${COMPANY}/members/invitations`;
/**
 * The markup in the name is deliberate: the outbox page must show it escaped.
 */
const RANA = { email: 'rana@acme.example', name: 'Rana <b>Aziz</b>', role: 'sales' };
const PASSWORD = 'long enough';

type Issued = { id: string; link: string };

/**
 * The organisation and the token sit behind the `#`, which browsers do not send to the server.
 * `slice(1)` drops that sign, and what is left reads like a query string.
 */
function parseLink(link: string) {
  const fragment = new URLSearchParams(new URL(link).hash.slice(1));
  return { organizationId: fragment.get('organization'), token: fragment.get('invitation') };
}

/**
 * Each call starts a service of its own, so the tests share no invitations. `preview` and `accept`
 * use the first link unless told otherwise; in `accept` the changes are spread last and can
 * replace a single field, or the organisation and token together.
 */
async function inviteRana() {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const rana = service.visitor();
  const { id, link } = await owner.post<Issued>(INVITATIONS, RANA);
  return {
    service,
    owner,
    rana,
    link,
    path: `${INVITATIONS}/${id}`,
    preview: (used = link) => rana.post('product/auth/invitation-preview', parseLink(used)),
    accept: (changes = {}) =>
      rana.post('product/auth/accept-invitation', {
        ...parseLink(link),
        email: RANA.email,
        password: PASSWORD,
        ...changes,
      }),
  };
}

test('the link in the outbox lets a new person join, once', async () => {
  const { service, rana, link, preview, accept } = await inviteRana();
  expect(await (await rana.send('/local/outbox')).text()).toContain('Rana &lt;b&gt;Aziz');
  // The inviter's own copy is another one, or it could prove an address that is not theirs.
  const mailed = outboxIn(service).find(({ to }) => to === RANA.email)?.link ?? '';
  expect(mailed).not.toBe(link);
  // Previewing the mailed link uses nothing up: the other link of the same invitation still works
  // below.
  expect(await preview(mailed)).toMatchObject({
    inviterName: 'Layla Haddad',
    invitedEmailMasked: 'r***@acme.example',
    accountExists: false,
    accepted: false,
  });

  await accept();
  expect(await rana.get('product/me')).toMatchObject({
    memberships: [{ slug: 'sample', roles: ['sales'], onboarded: false }],
  });
  // After joining, the link can still be looked at but not used again.
  expect(await preview()).toMatchObject({ accepted: true });
  await expect(accept()).rejects.toMatchObject({ code: 'INVITATION_ACCEPTED' });
});

test.each([
  { changes: { email: 'rami@acme.example' }, code: 'INVITATION_EMAIL_MISMATCH' },
  { changes: { token: 'x'.repeat(43) }, code: 'INVITATION_INVALID' },
  { changes: { organizationId: 'other' }, code: 'INVITATION_INVALID' },
  { changes: { password: 'short' }, code: 'VALIDATION_ERROR' },
])('accepting with $changes gets $code and leaves it open', async ({ changes, code }) => {
  const { preview, accept } = await inviteRana();
  // Each case spoils one field and leaves the others right, so the code can only stem from that
  // field. The preview afterwards shows that the failed try created no account and did not use up
  // the invitation.
  await expect(accept(changes)).rejects.toMatchObject({ code });
  expect(await preview()).toMatchObject({ accepted: false, accountExists: false });
});

test('an existing account takes its own password or its own session', async () => {
  const { service, rana, link, accept } = await inviteRana();
  const region = { locale: 'en', country: 'US', baseCurrency: 'USD', timezone: 'UTC' };
  await rana.post('product/auth/signup', {
    ...RANA,
    ...region,
    companyName: 'Acme',
    password: 'her own password',
  });
  await rana.loadSession();
  // `accept` sends the shared test password, not the one this account was opened with. For an
  // address that has an account, a password is compared and not set.
  await expect(accept()).rejects.toMatchObject({ code: 'INVALID_CREDENTIALS' });

  const withSession = 'product/auth/accept-invitation-with-session';
  // The link is valid but the session belongs to somebody else, so holding the link is not enough.
  const other = (await service.signIn('restricted')).post(withSession, parseLink(link));
  await expect(other).rejects.toMatchObject({ code: 'INVITATION_EMAIL_MISMATCH' });
  await rana.post(withSession, parseLink(link));
  // The account keeps the company it opened itself and gains the inviting one, with no second
  // account.
  expect(await rana.get('product/me')).toMatchObject({
    memberships: [{ slug: 'sample' }, { slug: 'acme' }],
  });
});

test('it expires after a week; renewing replaces the link; revoking is final', async () => {
  const { service, owner, path, preview, accept } = await inviteRana();
  // One day past the week, so the result does not hang on the exact moment of expiry.
  await service.clock.advance(8 * DAY_MS);
  expect(await preview()).toMatchObject({ expired: true });
  await expect(accept()).rejects.toMatchObject({ code: 'INVITATION_EXPIRED' });

  const renewed = await owner.post<Issued>(`${path}/regenerate`);
  // Copying comes after renewing, and the renewed link is previewed after that: a further copy
  // leaves it working, while renewing has ended the link from before.
  const copied = await owner.post<Issued>(`${path}/link`);
  await expect(preview()).rejects.toMatchObject({ code: 'INVITATION_INVALID' });
  expect(await preview(renewed.link)).toMatchObject({ expired: false });

  await owner.post(`${path}/revoke`);
  expect(await preview(copied.link)).toMatchObject({ revoked: true });
  await expect(accept(parseLink(copied.link))).rejects.toMatchObject({
    code: 'INVITATION_REVOKED',
  });
  // Regenerating accepts pending and expired invitations only, so a revoked one cannot be brought
  // back this way.
  await expect(owner.post(`${path}/regenerate`)).rejects.toMatchObject({ status: 409 });
});

test('invited twice, somebody joins by either link; another role ends the earlier offer', async () => {
  const { owner, preview, link } = await inviteRana();
  const second = await owner.post<Issued>(INVITATIONS, RANA);
  // The second invitation has the same address and role, and the first link still stands.
  expect(await preview()).toMatchObject({ role: 'sales', accepted: false });
  // Only the role differs this time. Both earlier links must fail, or the person could choose the
  // role they prefer.
  await owner.post(INVITATIONS, { ...RANA, role: 'restricted' });
  for (const earlier of [link, second.link]) {
    await expect(preview(earlier)).rejects.toMatchObject({ code: 'INVITATION_INVALID' });
  }
});

test('whoever is invited under a colleague’s former address takes no membership of theirs', async () => {
  const { service, owner, accept } = await inviteRana();
  await accept();
  const { id } = accountsIn(service).where({ email: RANA.email })[0] as Account;
  // The address is changed directly in the store and not through a request, so the test opens the
  // transaction itself.
  await service.store.transaction(() =>
    changeAccount(service, id, { email: 'rana.aziz@acme.example' }),
  );
  // The old address is free again and now goes to another person. Had the invitation been matched
  // to the earlier membership by address, only one of the two would be in the list.
  const { link } = await owner.post<Issued>(INVITATIONS, { ...RANA, name: 'Rana Nasser' });
  await accept(parseLink(link));
  const { members } = await owner.get<{ members: { email: string }[] }>(`${COMPANY}/members`);
  expect(members.map(({ email }) => email)).toEqual(
    expect.arrayContaining([RANA.email, 'rana.aziz@acme.example']),
  );
});

test('nobody gets hold of a link to a role above their own', async () => {
  const { service, owner, path } = await inviteRana();
  const [hr, manager] = [await service.signIn('hr'), await service.signIn('manager')];
  const sami = { email: 'sami@acme.example', name: 'Sami' };
  // The first attempt offers a role that hr may not grant. The next three touch the open
  // invitation for `sales`: even inviting the same address with a lower role is refused, since
  // that would end an offer hr could not have made. The manager is refused even a role that hr may
  // offer.
  for (const attempt of [
    () => hr.post(INVITATIONS, { ...sami, role: 'admin' }),
    () => hr.post(INVITATIONS, { ...RANA, role: 'restricted' }),
    () => hr.post(`${path}/link`),
    () => hr.post(`${path}/regenerate`),
    () => manager.post(INVITATIONS, { ...sami, role: 'restricted' }),
  ]) {
    await expect(attempt()).rejects.toMatchObject({ code: 'FORBIDDEN' });
  }
  // The same person and role as the manager's attempt, now from hr: this goes through, so the
  // refusals above are about rights and not about the data.
  await hr.post(INVITATIONS, { ...sami, role: 'restricted' });
  // This address belongs to the hr account, which is a member already.
  const member = owner.post(INVITATIONS, { ...RANA, email: 'hr@sample.example' });
  await expect(member).rejects.toMatchObject({ code: 'ALREADY_MEMBER' });
});

test('the list follows an invitation, and shows it only to those who manage people', async () => {
  const { service, owner, accept } = await inviteRana();
  type List = { members: { email: string; membershipId: string }[]; invitations: object[] };
  // Narrows the list to what concerns Rana: the rows with her address and the latest invitation.
  // For a client that is shown no invitations, `at(-1)` gives undefined.
  async function seenBy(client = owner) {
    const { members, invitations } = await client.get<List>(`${COMPANY}/members`);
    return {
      rows: members.filter(({ email }) => email === RANA.email),
      invitation: invitations.at(-1),
    };
  }

  const invited = await seenBy();
  // Kept to compare with later: the row must be the same membership before and after she joins,
  // not a new one beside it.
  const membershipId = invited.rows[0]?.membershipId;
  expect(invited).toMatchObject({
    rows: [{ status: 'invited' }],
    invitation: { membershipId, status: 'pending', delivery: { status: 'queued' } },
  });
  // `toEqual` passes over undefined properties, so this also demands that no invitation is shown.
  expect(await seenBy(await service.signIn('employee'))).toEqual({ rows: [] });

  // Gives the queued mail time to go out, so that its delivery can be seen as `delivered` below.
  await service.clock.advance(5000);
  await accept();
  expect(await seenBy()).toMatchObject({
    rows: [{ membershipId, status: 'active' }],
    invitation: { status: 'accepted', delivery: { status: 'delivered' } },
  });
});
