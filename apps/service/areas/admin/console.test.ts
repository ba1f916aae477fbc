/*
 * Tries the admin console through the calls a client makes, against a service with sample data
 * that is new for each test. All but the office deletion begin with startAs, which signs in one
 * sample person and gives the service for looking behind the calls, the client for plain paths and
 * a typed caller. Steps within a test build on each other, so their order matters. One table runs
 * the same check for lost updates over seven kinds of records.
 */
import { expect, test } from 'vitest';
import type { BookingCalls } from '#contracts/bookings/booking-calls.ts';
import type { Caller } from '#contracts/calling/caller.ts';
import type { ChatCalls } from '#contracts/communications/chat-calls.ts';
import type { CommunicationsCalls } from '#contracts/communications/communications-calls.ts';
import type { AdminCalls } from '#contracts/company/admin-calls.ts';
import type { FinanceCalls } from '#contracts/finance/finance-calls.ts';
import type { NotificationCalls } from '#contracts/notifications/notification-calls.ts';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import type { DirectoryPage } from '#contracts/people/members.ts';
import { MAX_LOGO_BYTES } from '#contracts/uploads.ts';
import { PERMISSION_CATALOGUE } from '#rules/people/role-permissions.ts';
import { guestLinksOf } from '#service/areas/guests/guest-links.ts';
import { channelsFor } from '#service/areas/notifications/chosen-channels.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { publishedWorld } from '#service/areas/worlds/worlds.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { openLiveOffice } from '#service/live/testing/live-office.ts';
import { SAMPLE_COMPANY_ID, SAMPLE_OFFICE_ID } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { COMPANY, signInTo, startTestService } from '#service/testing/test-service.ts';

/**
 * Grants nothing itself, so a right found in a role made from it came from a preset or from the
 * test's own fields.
 */
const ROLE = { name: 'Auditor', description: '', permissions: [] };
const PNG_HEAD = Buffer.from('89504e470d0a1a0a0000000d494844520000000800000008', 'hex');
/**
 * The second argument of Buffer.concat is the total length, and the rest is filled with zeros:
 * png(100) is the 24 bytes of the head and 76 zero bytes. That gives a picture of an exact size
 * without real image data.
 */
const png = (bytes: number) => Buffer.concat([PNG_HEAD], bytes).toString('base64');
/**
 * For toMatchObject, which then compares the status and ignores the rest of the error.
 */
const refused = (status: number) => ({ status });

async function startAs(key: SampleKey) {
  const service = await startTestService();
  const client = await service.signIn(key);
  return { service, client, admin: client.calls<AdminCalls>() };
}

test('every permission stands in exactly one group', async () => {
  const { groups } = await (await startAs('owner')).admin('GET admin/permissions')();
  // Flattening keeps duplicates, so the sorted lists differ when a permission stands in two groups
  // as well as when it is missing.
  expect(groups.flatMap(({ keys }) => keys).sort()).toEqual([...PERMISSION_CATALOGUE].sort());
});

test('a role starts from a standard one, and a change leaves the other fields alone', async () => {
  const { admin } = await startAs('admin');
  const made = await admin('POST admin/roles')({
    ...ROLE,
    description: 'Reads',
    presetKey: 'restricted',
  });
  // The request itself sent an empty list, so this right can only come from the preset.
  expect(made.permissions).toContain('world.join');

  const renamed = await admin('PUT admin/roles/:id')(made.id, { name: 'Reviewer' });
  // The version may move with each change, so any number will do; the other fields must match
  // exactly.
  const version = expect.any(Number);
  expect(renamed).toEqual({ ...made, name: 'Reviewer', version });
  // The list sent replaces the old one and is not added to it: world.join is gone afterwards.
  const narrowed = await admin('PUT admin/roles/:id')(made.id, { permissions: ['audit.read'] });
  expect(narrowed).toEqual({ ...renamed, permissions: ['audit.read'], version });
});

/**
 * Joined, so that one caller can reach the records of all these areas in the table below.
 */
type WholeCalls = AdminCalls &
  HrCalls &
  FinanceCalls &
  BookingCalls &
  CommunicationsCalls &
  ChatCalls;
type Call = Caller<WholeCalls>;
/**
 * Saves a record whose content is made from the digit in "one", so '7' and '8' give different
 * content. Without "seen" the save states no version.
 */
type SaveWhole = (
  call: Call,
  one: string,
  seen?: { seen: { version?: number } },
) => Promise<unknown>;

/**
 * Expects a start such as 07:00. The rows put a 0 before the digit, so it must be a single one to
 * give a valid time before 17:00.
 */
const HOURS = (start: string) => [{ day: 'mon', start, end: '17:00' } as const];

// Each row has a label, a read that gives the version and a save. The meeting policy calls its
// version policyVersion, so that row renames it for the shared steps.
test.each<[string, (call: Call) => Promise<{ version?: number }>, SaveWhole]>([
  [
    'the profile',
    (call) => call('GET admin/profile')(),
    (call, one, seen) =>
      call('PUT admin/profile')(
        { name: `Studio ${one}`, locale: 'en', country: 'AE', timezone: 'UTC' },
        seen,
      ),
  ],
  [
    'the brand',
    (call) => call('GET admin/branding')(),
    (call, one, seen) =>
      call('PUT admin/branding')({ displayName: one, logoUrl: null, accent: null }, seen),
  ],
  [
    'the company week',
    (call) => call('GET admin/working-hours')(),
    (call, one, seen) =>
      call('PUT admin/working-hours')({ timezone: 'UTC', days: HOURS(`0${one}:00`) }, seen),
  ],
  [
    'bank details',
    (call) => call('GET company/payment-instructions')(),
    (call, one, seen) => call('POST company/payment-instructions')({ note: one }, seen),
  ],
  [
    'hours for bookings',
    (call) => call('GET bookings/availability')(),
    (call, one, seen) =>
      call('PUT bookings/availability')(
        { timezone: 'UTC', weekly: { mon: [[`0${one}:00`, '17:00']] } },
        seen,
      ),
  ],
  [
    'the meeting policy',
    async (call) => ({ version: (await call('GET communications/status')()).policyVersion }),
    (call, one, seen) =>
      call('POST communications/policy')({ maxParticipants: 10 + Number(one) }, seen),
  ],
  [
    'a room’s topic',
    (call) => call('GET communications/conversations/general')(),
    async (call, one, seen) => {
      // This read only finds the id of the room. The version sent is still the one the test passes
      // in, so an outdated one stays outdated.
      const { id } = await call('GET communications/conversations/general')();
      return call('PATCH communications/conversations/:id')(id, { topic: one }, seen);
    },
  ],
])('of two who saw the same, the second does not replace %s unseen', async (_, read, save) => {
  const call: Call = (await startAs('owner')).client.calls<WholeCalls>();
  const seen = await read(call);
  // Passes, and makes the version in "seen" outdated for the next save.
  await save(call, '7', { seen });
  await expect(save(call, '8', { seen })).rejects.toMatchObject({ code: 'VERSION_CONFLICT' });
  // The same content goes through once the record has been read again, so the refusal was about
  // the version alone.
  await save(call, '8', { seen: await read(call) });
  // A save that states no version is not checked and replaces what is there.
  await save(call, '9');
});

test('nobody grants a right that they lack, by any way', async () => {
  const { admin } = await startAs('admin');
  const { id } = await admin('POST admin/roles')(ROLE);
  const payroll = { permissions: ['payroll.read'] };
  // Three ways to the same refusal follow: naming the permission in a new role, taking it in
  // through a preset, and adding it to a role that exists.
  await expect(admin('POST admin/roles')({ ...ROLE, ...payroll })).rejects.toMatchObject(
    refused(403),
  );
  await expect(admin('POST admin/roles')({ ...ROLE, presetKey: 'owner' })).rejects.toMatchObject(
    refused(403),
  );
  await expect(admin('PUT admin/roles/:id')(id, payroll)).rejects.toMatchObject(refused(403));
  // The wildcard is refused with 400 and not 403: it is no valid entry in the list, whoever sends
  // it.
  await expect(admin('PUT admin/roles/:id')(id, { permissions: ['*'] })).rejects.toMatchObject(
    refused(400),
  );
  // A standard role cannot be reached by this call, so its key is answered as not found.
  await expect(admin('PUT admin/roles/:id')('employee', { permissions: [] })).rejects.toMatchObject(
    refused(404),
  );
});

test('the logo is a picture within the limit, and goes before a logo address', async () => {
  const { service, admin } = await startAs('owner');
  // Not signed in, since guests must be able to read the brand.
  const visitor = service.visitor();
  const brand = `product/brand/${SAMPLE_COMPANY_ID}`;
  const look = { displayName: 'C&P', logoUrl: 'https://cdn.example/logo.png', accent: null };
  await admin('PUT admin/branding')(look);
  expect(await visitor.get('live/office/sample')).toMatchObject({ organizationName: 'C&P' });
  await expect(
    admin('PUT admin/branding')({ ...look, logoUrl: 'javascript:1' }),
  ).rejects.toMatchObject(refused(400));
  // SVG can carry script, so it does not count as a picture here.
  await expect(
    admin('POST admin/branding/logo')({ base64: btoa('<svg onload="x()"/>') }),
  ).rejects.toMatchObject(refused(400));
  // Any failure will do, as the limit is applied both to the request body and when decoding.
  await expect(
    admin('POST admin/branding/logo')({ base64: png(MAX_LOGO_BYTES + 1) }),
  ).rejects.toThrow();

  // Exactly the limit is still allowed; one byte more was refused above.
  await admin('POST admin/branding/logo')({ base64: png(MAX_LOGO_BYTES) });
  const first = await visitor.get<{ logoUrl: string }>(brand);
  // The address is a path within the service, which shows that the uploaded picture goes before
  // the external address saved earlier.
  const answer = await service.fetch(new Request(service.origin + first.logoUrl));
  expect(answer.headers.get('Cache-Control')).toBe('no-cache');
  expect((await answer.arrayBuffer()).byteLength).toBe(MAX_LOGO_BYTES);
  await admin('POST admin/branding/logo')({ base64: png(100) });
  // The name has not changed, so the difference must be in the logo address: another picture gets
  // another address.
  expect(await visitor.get(brand)).not.toEqual(first);

  await admin('DELETE admin/branding/logo')();
  // With the upload gone, the saved external address applies again; uploading had not erased it.
  expect(await visitor.get(brand)).toEqual({ name: 'C&P', logoUrl: look.logoUrl });
});

test('an office bears its company’s name, logo and colour, wherever its plan came from', async () => {
  const { service, client, admin } = await startAs('owner');
  // A function, so that each call reads the published office anew.
  const theme = () => publishedWorld(service, SAMPLE_STUDIO_ID).snapshot.companyTheme;
  const look = (displayName: string | null, accent: string | null) =>
    admin('PUT admin/branding')({ displayName, logoUrl: null, accent });
  const before = theme();
  expect(before.companyName).toBe('Cedar & Palm');

  // Changes the brand only. The office itself is not saved until the draft further down.
  await look('C&P', '#aa3366');
  await admin('POST admin/branding/logo')({ base64: png(100) });
  const { logoUrl } = await client.get<{ logoUrl: string }>(`product/brand/${SAMPLE_COMPANY_ID}`);
  const { snapshot, version } = publishedWorld(service, SAMPLE_STUDIO_ID);
  // Stands for a plan brought over from another company, with that company's name and logo in it.
  const fromElsewhere = { companyName: 'Others', companyLogo: '/api/v1/product/brand/others/logo' };
  const draft = { ...snapshot, companyTheme: { ...snapshot.companyTheme, ...fromElsewhere } };
  // Sends the version just read, as the snapshot is saved on top of that one.
  await client.put(`${COMPANY}/worlds/${SAMPLE_STUDIO_ID}/snapshot`, { version, snapshot: draft });
  const own = { companyName: 'C&P', companyLogo: logoUrl, primaryColor: '#aa3366' };
  expect(theme()).toMatchObject(own);

  await look(null, null);
  await admin('DELETE admin/branding/logo')();
  // The saved draft held a foreign name and the colour #aa3366. Full equality shows that neither
  // comes through once the brand is reset.
  expect(theme()).toEqual(before);
});

test('the audit log names what was changed, and a repeated request is not logged twice', async () => {
  const { client, admin } = await startAs('owner');
  const { memberId, name } = samplePerson('employee');
  const role = await admin('POST admin/roles')(ROLE);
  // The role is given by id, but the log is expected to show its name, Auditor.
  await client.put(`${COMPANY}/members/${memberId}/role`, { role: role.id });
  const domain = await client.post<{ id: string }>(`${COMPANY}/domains`, { hostname: 'a.example' });
  // The second pass finds the domain gone and the recipe already on. Both calls must still
  // succeed, without adding an entry.
  for (const _ of ['first', 'again']) {
    await client.delete(`${COMPANY}/domains/${domain.id}`);
    await client.put(`${COMPANY}/company/automation/recipes/project_kickoff`, { enabled: true });
  }
  // Exactly as many as the events expected, so one logged twice would take the place of another
  // and show up in the comparison.
  const { items } = await admin('GET admin/audit')({ limit: 5 });
  // Sorted, because the order of the entries is not what is tested.
  expect(items.map(({ action, reason }) => [action, reason]).sort()).toEqual([
    ['automation.enabled', undefined],
    ['domain.added', undefined],
    ['domain.removed', undefined],
    ['member.role_changed', `${name} · Auditor`],
    ['role.created', 'Auditor'],
  ]);
});

test('the audit log has the new value of each field that changed, and nothing for a repetition', async () => {
  const { client, admin } = await startAs('owner');
  const { name, locale, country } = await admin('GET admin/profile')();
  // The whole form is sent twice without a version, so the repetition is accepted and not refused
  // as a conflict.
  for (const _ of ['first', 'again'])
    await admin('PUT admin/profile')({ name, locale, country, timezone: 'Asia/Tokyo' });
  await admin('PUT admin/branding')({ displayName: 'C&P', logoUrl: null, accent: '#aa3366' });
  await client.put(`${COMPANY}/notification-policies`, {
    userId: null,
    category: 'chat',
    delivery: 'email',
  });
  const { items } = await admin('GET admin/audit')({ limit: 3 });
  // Just the fields that differ are named: logoUrl was sent as null and is absent, and so are the
  // unchanged name, locale and country.
  expect(items.map(({ reason }) => reason).sort()).toEqual([
    `${name} · chat=email`,
    `${name} · displayName=C&P · accent=#aa3366`,
    `${name} · timezone=Asia/Tokyo`,
  ]);
});

test('deleting an office shows people out and closes every way into it', async () => {
  const office = await openLiveOffice();
  const inside = await office.enter('employee');
  const owner = await signInTo(office.service, 'owner');
  const worlds = owner.calls<AdminCalls>();
  const admin = owner.calls<AdminCalls>();
  const { now } = await admin('GET admin/overview')();
  const directory = `live/organizations/${SAMPLE_COMPANY_ID}/directory`;
  const { items = [] } = await owner.get<DirectoryPage>(directory);
  const shown = items.filter(({ status }) => status !== 'offline').map(({ id }) => id);
  // The owner is only signed in while the employee has entered the office; both must count as
  // present.
  const [atHome, inOffice] = [samplePerson('owner'), samplePerson('employee')];
  expect(shown).toEqual(expect.arrayContaining([atHome.accountId, inOffice.accountId]));
  // The overview and the directory must agree on the number, whatever it is.
  expect(now.online).toBe(shown.length);
  // Upper and lower case count: the office is called Studio, so this does not confirm.
  await expect(
    worlds('DELETE worlds/:id')(SAMPLE_STUDIO_ID, { confirmation: 'studio' }),
  ).rejects.toMatchObject(refused(400));

  await worlds('DELETE worlds/:id')(SAMPLE_OFFICE_ID, { confirmation: 'Cedar & Palm HQ' });
  // The deleted office had been the default, and the remaining one takes its place.
  expect(await owner.get(`${COMPANY}/address`)).toMatchObject({ defaultWorldId: SAMPLE_STUDIO_ID });
  const links = guestLinksOf(office.service).where({ worldId: SAMPLE_OFFICE_ID });
  // Reduces the links to their distinct states. The single true also proves that there were links,
  // as none would give an empty list.
  expect([...new Set(links.map(({ isRevoked }) => isRevoked))]).toEqual([true]);

  // Spaces around the name are forgiven, unlike the wrong case above.
  await worlds('DELETE worlds/:id')(SAMPLE_STUDIO_ID, { confirmation: ' Studio ' });
  // The room closes only after the commit and the client hears of it over its connection, so the
  // test has to wait for it.
  await expect.poll(() => inside.refusals).toContain('ACCESS_REVOKED');
  expect((await admin('GET admin/overview')()).attention[0]).toMatchObject({ code: 'noOffice' });
});

test('the overview follows invitations as they run out', async () => {
  const { service, admin } = await startAs('owner');
  const before = await admin('GET admin/overview')();
  // Without an open invitation at the start, the zero expected later would prove nothing.
  expect(before.team.invited).toBeGreaterThan(0);
  // Long enough for all the open invitations to run out.
  await service.clock.advance(8 * DAY_MS);
  const { team, attention } = await admin('GET admin/overview')();
  expect(team).toEqual({ members: before.team.members, invited: 0 });
  const expired = attention.find(({ code }) => code === 'invitationsExpired');
  // At least as many, since some may have run out before the test began.
  expect(expired?.count).toBeGreaterThanOrEqual(before.team.invited);
  expect(expired?.link).toBe('../people?tab=invitations');
});

test('a member’s notification rule goes before the one for everyone, until it is removed', async () => {
  const { service, client } = await startAs('hr');
  const { accountId } = samplePerson('employee');
  // A null user means everyone, and a null delivery removes the rule.
  const lay = (userId: string | null, delivery: 'email' | 'off' | null) =>
    client.calls<NotificationCalls>()('PUT notification-policies')({
      userId,
      category: 'tasks',
      delivery,
    });
  const channels = () => channelsFor(service, accountId, 'task_assigned');

  await lay(null, 'off');
  await lay(accountId, 'email');
  // The member's own rule wins over "off" for everyone, and "email" keeps the notice in the app as
  // well.
  expect(channels()).toMatchObject({ inApp: true, email: true });
  // With the own rule removed, "off" for everyone applies again.
  const { members } = await lay(accountId, null);
  expect(channels()).toMatchObject({ inApp: false, email: false });
  // Everyone is meant by null only; any other value is looked up as a person.
  await expect(lay('everyone', 'email')).rejects.toMatchObject(refused(404));

  const restricted = members.find(({ userId }) => userId === samplePerson('restricted').accountId);
  // The choices shown for a member depend on the person: support is not offered to this one.
  expect(restricted?.available).not.toContain('support');
});
