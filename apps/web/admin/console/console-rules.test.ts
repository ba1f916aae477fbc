/*
 * Checks the plain rules behind the console pages with tables of input and expected result,
 * without drawing any component. Country names and permission labels are checked in both
 * languages, and the audit log's words in English. Many cases sit in pairs on either side of a
 * limit, so a changed limit shows up as a failure here.
 */
import { expect, test } from 'vitest';
import { PERMISSION_CATALOGUE } from '#rules/people/role-permissions.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';
import { reasonInWords, shortResource } from './audit/audit-labels.ts';
import { logoProblem } from './branding/logo-rules.ts';
import { regionOptions } from './company/region-rules.ts';
import { destinationBody } from './integrations/destination-rules.ts';
import { fallbackFor } from './members/routing-rules.ts';
import { setupItems } from './overview/setup-rules.ts';
import { permissionLabel } from './roles/permission-labels.ts';

test.each(['en', 'ar'] as const)('in "%s" no country is listed twice', (language) => {
  const options = regionOptions(language, 'DE');
  // Two codes with the same label would make the set smaller than the list.
  expect(new Set(options.map(({ label }) => label)).size).toBe(options.length);
  const codes = options.map(({ value }) => value);
  // DD and UK are read as DE and GB and would repeat their names, while EU and ZZ are no
  // countries. The pattern has no anchors but meets only codes of two letters. The matches are
  // sorted because the options come in the order of their labels.
  expect(codes.filter((code) => /DE|DD|GB|UK|EU|ZZ/.test(code)).sort()).toEqual(['DE', 'GB']);
  // QQ has no name, so it is listed only because it is the current code, and its label is the code
  // itself.
  expect(regionOptions(language, 'QQ')).toContainEqual({ value: 'QQ', label: 'QQ' });
});

test.each(['en', 'ar'] as const)('in "%s" every permission has a label of its own', (language) => {
  const labels = PERMISSION_CATALOGUE.map((key) => permissionLabel(key, language));
  // A dot marks a label that is still a raw key such as audit.read, and an earlier index marks a
  // repeated one. Comparing the offending labels with an empty list makes a failure print them.
  expect(
    labels.filter((label, index) => label.includes('.') || labels.indexOf(label) < index),
  ).toEqual([]);
});

// Known keys and values are put into words, and free text such as "Wrong terms · see e-mail" stays
// as it is. An empty value depends on its key: accent= becomes a dash, tasks= becomes "Each member
// chooses" and encryption= leaves the bare name.
test.each([
  [
    'role.updated',
    'Auditor · +audit.read −company.admin.read',
    'Auditor · + Read the audit log, − Open company administration',
  ],
  ['member.role_changed', 'Omar Farouk · manager', 'Omar Farouk · Manager'],
  ['expense.rejected', 'Wrong terms · see e-mail', 'Wrong terms · see e-mail'],
  [
    'company.profile_updated',
    'Acme · timezone=Asia/Dubai · locale=ar · country=AE · accent=',
    'Acme · Time zone: Asia/Dubai · Language: العربية · Country: United Arab Emirates · Accent colour: —',
  ],
  [
    'notifications.rule_changed',
    'Omar Farouk · chat=email',
    'Omar Farouk · Mentions, replies and personal messages: App and email',
  ],
  ['notifications.rule_changed', 'Acme · tasks=', 'Acme · Tasks and projects: Each member chooses'],
  [
    'communications.policy.updated',
    'Acme · waitingRoom=false · maxParticipants=50 · encryption=',
    'Acme · Guests wait until they are let in: Switched off · Maximum number of participants: 50 · Encryption',
  ],
  [
    'currencies.updated',
    'Acme · currencies=CHF, PLN · baseCurrency=CHF',
    'Acme · Currencies in use: CHF, PLN · Default currency: CHF',
  ],
])('the audit log words %s "%s"', (action, reason, worded) => {
  // Direction marks are taken off first, so the expected texts can be written plainly.
  expect(withoutDirections(reasonInWords(action, reason, 'en'))).toBe(worded);
});

// A domain is called by its own name and a recipe by its title. A role or parking space has just
// an id here, so its kind is shown.
test.each([
  ['role:9724ab81-5c1d-4a0e-8a53-0d1f5a6f2c11', 'Role'],
  ['domain:hq.acme.example', 'hq.acme.example'],
  ['recipe:welcome_customer', 'Welcome new customers'],
  ['parking_space:9724ab81', 'Parking space'],
])('the audit log calls "%s" by a name or kind', (resource, short) => {
  expect(shortResource(resource, 'en')).toBe(short);
});

// The limit is inclusive: 1,000,000 bytes pass and one more is refused. Both refused types are
// tiny, so it is the type that stops them.
test.each([
  { type: 'image/gif', size: 10, problem: 'logoType' },
  { type: 'image/svg+xml', size: 10, problem: 'logoType' },
  { type: 'image/webp', size: 1_000_000, problem: null },
  { type: 'image/png', size: 1_000_001, problem: 'logoTooLarge' },
])('a logo of $type with $size bytes: $problem', ({ problem, ...file }) => {
  expect(logoProblem(file)).toBe(problem);
});

// A check that is absent differs from one that is false. With no checks two items remain, while
// logo: false and domain: true add two more, one open and one done.
test.each([
  { invited: 0, checks: {}, done: [false, false] },
  { invited: 1, checks: { logo: false, domain: true }, done: [true, false, false, true] },
])('the checklist leaves out what is undetermined: $checks', ({ invited, checks, done }) => {
  const items = setupItems({ team: { members: 1, invited }, workspace: { worlds: [] } }, checks);
  expect(items.map((item) => item.done)).toEqual(done);
});

// A rule for everyone goes before the member's own choice: with both channels on, chat set to
// 'off' still gives 'off'. Without either, the app is used. Object.values compares by position, so
// the order of the properties in fallbackFor's result matters.
test.each([
  { own: undefined, everyone: {}, holds: ['tnTheirChoice', 'app'] },
  { own: { email: true, inApp: false }, everyone: {}, holds: ['tnTheirChoice', 'email'] },
  { own: { email: false, inApp: false }, everyone: {}, holds: ['tnTheirChoice', 'off'] },
  { own: { email: true, inApp: true }, everyone: { chat: 'off' }, holds: ['tnAsEveryone', 'off'] },
] as const)('without a rule of their own a member gets $holds', ({ own, everyone, holds }) => {
  expect(Object.values(fallbackFor({ own: { chat: own } }, everyone, 'chat'))).toEqual(holds);
});

// An existing destination may leave the address empty. For a new one, the refused address has 21
// characters with its spaces but 19 without them, and the accepted one has 20. A name of blanks is
// refused as well.
test.each([
  { change: {}, isNew: false, isSent: true },
  { change: { webhookUrl: ' https://a.example/x ' }, isNew: true, isSent: false },
  { change: { webhookUrl: 'https://a.example/xy' }, isNew: true, isSent: true },
  { change: { name: ' ' }, isNew: false, isSent: false },
])('a destination with $change is sent: $isSent', ({ change, isNew, isSent }) => {
  const draft = { name: 'News', channelLabel: '', maxPerHour: 600, webhookUrl: '', ...change };
  const body = destinationBody(
    { ...draft, events: [], detailLevel: 'standard', locale: 'en' },
    { isNew },
  );
  // A refused draft gives null, which passes through the && unchanged. Otherwise the check tells
  // whether the body has an address: it is there for a new destination and left out for an
  // existing one whose field was empty.
  expect(body && 'webhookUrl' in body).toBe(isSent ? isNew : null);
});
