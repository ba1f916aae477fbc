/*
 * Drives the member and invitation calls through a test service, signed in as people of the sample
 * company, and checks who may change whom and what becomes of an invitation's link. Each test
 * starts a service of its own, so roles and invitations do not leak from one to the next. Roles
 * are made and deleted straight in the store, the rest goes through the calls, and a link is taken
 * up by a visitor without a session. The last test asks the live directory instead.
 */
import { expect, test } from 'vitest';
import type { MemberCalls } from '#contracts/people/member-calls.ts';
import type { DirectoryPage } from '#contracts/people/members.ts';
import { PERMISSION_CATALOGUE } from '#rules/people/role-permissions.ts';
import { createRole, deleteRole } from '#service/directory/role-changes.ts';
import { openLiveOffice } from '#service/live/testing/live-office.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import {
  COMPANY,
  signInTo,
  startTestService,
  type TestService,
} from '#service/testing/test-service.ts';

const RANA = { email: 'rana@acme.example', name: 'Rana Aziz' };

const idOf = (key: SampleKey) => samplePerson(key).memberId;
const membersAs = async (service: TestService, key: SampleKey) =>
  (await service.signIn(key)).calls<MemberCalls>();
/**
 * Creating and deleting roles here takes a context with permissions. This one holds the whole
 * catalogue, so it may hand out any right in it.
 */
const grantor = (service: TestService) => ({
  ...service,
  permissions: new Set(PERMISSION_CATALOGUE),
});
const addRole = (service: TestService, name: string) =>
  service.store.transaction(() =>
    createRole(grantor(service), { name, description: '', permissions: PERMISSION_CATALOGUE }),
  );

function accept(service: TestService, link: string) {
  // The token sits in the fragment of the link, which is read like a query once its leading # is
  // cut: `#invitation=abc` gives `abc`.
  const token = new URLSearchParams(new URL(link).hash.slice(1)).get('invitation');
  const body = {
    organizationId: SAMPLE_COMPANY_ID,
    token,
    email: RANA.email,
    password: 'long enough',
  };
  return service.visitor().post('product/auth/accept-invitation', body);
}

// The first four rows fail because of who acts on whom or which role is handed out. The last fails
// on the role itself: even an owner cannot give one that does not exist, and that is a validation
// error.
test.each([
  { who: 'hr', whom: 'restricted', role: 'admin', code: 'FORBIDDEN' },
  { who: 'admin', whom: 'owner', role: 'employee', code: 'FORBIDDEN' },
  { who: 'admin', whom: 'admin', role: 'employee', code: 'FORBIDDEN' },
  { who: 'manager', whom: 'employee', role: 'restricted', code: 'FORBIDDEN' },
  { who: 'owner', whom: 'employee', role: 'wizard', code: 'VALIDATION_ERROR' },
] as const)('$who cannot make $whom $role', async ({ who, whom, role, code }) => {
  const members = await membersAs(await startTestService(), who);
  await expect(members('PUT members/:id/role')(idOf(whom), { role })).rejects.toMatchObject({
    code,
  });
});

test('a new role holds at once, and so does a removal', async () => {
  const service = await startTestService();
  // Both sign in before the role changes, and neither signs in again. What the second session may
  // do later therefore shows that rights are looked up anew for a call.
  const [admin, tom] = [await membersAs(service, 'admin'), await membersAs(service, 'restricted')];
  await admin('PUT members/:id/role')(idOf('restricted'), { role: 'hr' });
  expect(await tom('GET members')()).toMatchObject({ canManage: true });
  // Managing members as hr does not reach up to an admin.
  await expect(tom('POST members/:id/remove')(idOf('admin'))).rejects.toMatchObject({
    code: 'FORBIDDEN',
  });
  await admin('POST members/:id/remove')(idOf('restricted'));
  await expect(tom('GET members')()).rejects.toMatchObject({ code: 'FORBIDDEN' });
});

test('a custom role is shown by name, and with all rights still leaves the last owner', async () => {
  const service = await startTestService();
  const { id } = await addRole(service, 'Deputy');
  const owner = await membersAs(service, 'owner');
  // The sample's admin now holds the custom role, which has every permission of the catalogue but
  // is not the owner role itself.
  await owner('PUT members/:id/role')(idOf('admin'), { role: id });
  const deputy = await membersAs(service, 'admin');
  expect((await deputy('GET members')()).roleNames).toMatchObject({ [id]: 'Deputy' });
  // The code is LAST_OWNER and not FORBIDDEN: the deputy has the right to do this, but the company
  // would be left without an owner. Giving the owner another role is refused for the same reason.
  await expect(deputy('POST members/:id/remove')(idOf('owner'))).rejects.toMatchObject({
    code: 'LAST_OWNER',
  });
  await expect(deputy('PUT members/:id/role')(idOf('owner'), { role: 'hr' })).rejects.toMatchObject(
    { code: 'LAST_OWNER' },
  );
  // With a second owner in place, the removal refused above goes through.
  await owner('PUT members/:id/role')(idOf('finance'), { role: 'owner' });
  await deputy('POST members/:id/remove')(idOf('owner'));
});

test('an invitation to a role that was deleted lets nobody in', async () => {
  const service = await startTestService();
  const { id: role } = await addRole(service, 'Deputy');
  const owner = await membersAs(service, 'owner');
  const { link } = await owner('POST members/invitations')({ ...RANA, role });
  // The role goes after the link was made, so the check has to happen when the link is used.
  await service.store.transaction(() => deleteRole(grantor(service), role));
  await expect(accept(service, link)).rejects.toMatchObject({ code: 'INVITATION_REVOKED' });
  // The same address can be invited again to a role that exists, and the new link lets the person
  // in.
  await accept(service, (await owner('POST members/invitations')({ ...RANA, role: 'sales' })).link);
});

test('an invitee is listed once; another role or a removal ends their link', async () => {
  const service = await startTestService();
  const owner = await membersAs(service, 'owner');
  const listed = async () =>
    (await owner('GET members')()).members.filter(({ email }) => email === RANA.email);
  // Leaves a revoked invitation behind for the same address, so the list below has a chance to
  // show the person twice.
  await owner('POST members/invitations/:id/revoke')(
    (await owner('POST members/invitations')({ ...RANA, role: 'sales' })).id,
  );
  const { link } = await owner('POST members/invitations')({ ...RANA, role: 'restricted' });
  const id = (await listed())[0]?.membershipId ?? '';

  // The invitee stays on the list as invited, now with the new role, but the link mailed for the
  // old role no longer opens anything.
  await owner('PUT members/:id/role')(id, { role: 'admin' });
  expect(await listed()).toMatchObject([{ status: 'invited', roles: ['admin'] }]);
  await expect(accept(service, link)).rejects.toMatchObject({ code: 'INVITATION_INVALID' });

  // A fresh link for the same membership, whose id is still the one read above. Removing that
  // membership takes the person off the list and gives a different code from the changed role:
  // revoked, not invalid.
  const again = await owner('POST members/invitations')({ ...RANA, role: 'sales' });
  await owner('POST members/:id/remove')(id);
  expect(await listed()).toEqual([]);
  await expect(accept(service, again.link)).rejects.toMatchObject({ code: 'INVITATION_REVOKED' });
});

test('removing and revoking may be pressed again after a lost answer', async () => {
  const owner = await membersAs(await startTestService(), 'owner');
  const { id } = await owner('POST members/invitations')({ ...RANA, role: 'sales' });
  const invitee = (await owner('GET members')()).members.find(({ email }) => email === RANA.email);
  // Order matters: the invitation is revoked first, then the invitee's membership is removed, then
  // that of an active member. Each is pressed twice and has to answer the same both times.
  for (const press of [
    () => owner('POST members/invitations/:id/revoke')(id),
    () => owner('POST members/:id/remove')(invitee?.membershipId ?? ''),
    () => owner('POST members/:id/remove')(idOf('sales')),
  ]) {
    expect(await press()).toEqual(await press());
  }
  // Pressing again is forgiven only for a member who once existed; an unknown id is still an
  // error.
  await expect(owner('POST members/:id/remove')('nobody')).rejects.toMatchObject({
    code: 'NOT_FOUND',
  });
});

test('the directory says who is in an office, and who is at work without one', async () => {
  const office = await openLiveOffice();
  // Three cases in one page: the employee enters the office, sales only signs in and asks, and the
  // owner does neither.
  await office.enter('employee');
  const sales = await signInTo(office.service, 'sales');
  const { items = [] } = await sales.get<DirectoryPage>(`live/${COMPANY}/directory`);
  const entryOf = (key: SampleKey) => items.find(({ id }) => id === samplePerson(key).accountId);
  expect(entryOf('employee')).toMatchObject({ name: 'Yusuf Karim', status: 'online' });
  expect(entryOf('sales')).toMatchObject({ status: 'online' });
  expect(entryOf('owner')).toMatchObject({ status: 'offline' });
});
