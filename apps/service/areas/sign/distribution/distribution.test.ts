/*
 * Tests bulk sends and public links through the service's own calls, with a clock that the tests
 * move. `start` signs in a manager and offers `check`, which posts a list and gets a draft,
 * `send`, which also sends it, and `load`, which reads batch and rows. Sending happens in a job,
 * so a test has to advance the clock before agreements exist. Two tests call `readRecipientList`
 * directly, because they concern the reading of a list alone. The last two cover when a public
 * link counts as open and how versions guard its changes.
 */
import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import type { AgreementCalls } from '#contracts/sign/agreement-calls.ts';
import type { DistributionCalls } from '#contracts/sign/distribution-calls.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import { signSettings } from '#service/areas/sign/sign-settings.ts';
import { templatesOf } from '#service/areas/sign/templates.ts';
import { startSignService } from '#service/areas/sign/testing/sign-service.ts';
import { membersOf, requireMember } from '#service/directory/members.ts';
import { MINUTE_MS, SECOND_MS } from '#service/frame/clock.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { refused } from '#service/testing/refused.ts';
import { readRecipientList } from './recipient-list.ts';

const templateId = sampleId('sign template confidentiality');
const roleId = sampleId('sign role confidentiality 1');

/**
 * Numbers people from zero: `listOf(2)` yields the header and the rows for P0 and P1, so `p25` is
 * the 26th person.
 */
const listOf = (count: number) =>
  `name,email\n${Array.from({ length: count }, (_, n) => `P${n},p${n}@out.example`).join('\n')}`;

async function start() {
  const { service, change } = await startSignService();
  const call = (await service.signIn('manager')).calls<AgreementCalls & DistributionCalls>();
  const terms = { templateId, bulkRoleId: roleId, name: 'Suppliers' };
  const check = async (csv: string) =>
    (await call('POST sign/bulk')({ ...terms, source: { kind: 'csv', csv } })).batch;
  // Passes on the version that the check returned, as a sender would who has just looked at the
  // draft.
  async function send(csv: string) {
    const { id, version } = await check(csv);
    await call('POST sign/bulk/:id/send')(id, { version });
    return id;
  }
  return { service, change, call, terms, check, send, load: call('GET sign/bulk/:id') };
}

test('lists that cannot be used are refused, each with its reason', async () => {
  const { check, call, terms } = await start();
  // The fourth list has a quote that is never closed. The last has 41 columns, the two needed and
  // 39 more.
  for (const [csv, code] of [
    ['name,email\n\n', 'EMPTY'],
    ['name,mail\nA,a@b.example', 'NO_EMAIL_COLUMN'],
    ['who,email\nA,a@b.example', 'NO_NAME_COLUMN'],
    ['name,email\n"A,a@b.example', 'CSV_INVALID'],
    [listOf(1001), 'TOO_MANY_ROWS'],
    [`name,email${',x'.repeat(39)}\nA,a@b.example`, 'TOO_MANY_COLUMNS'],
  ] as const)
    await refused(check(csv), `SIGN_BULK_${code}`);
  // Overrides the template and role in `terms`. No fixed recipient is named for the template's
  // other role, so it cannot be sent.
  const twoRoles = {
    templateId: sampleId('sign template design'),
    bulkRoleId: sampleId('sign role design 1'),
    source: { kind: 'csv', csv: listOf(1) },
  } as const;
  await refused(call('POST sign/bulk')({ ...terms, ...twoRoles }), 'SIGN_TEMPLATE_ROLES');
});

test('a column fills the listed person’s fields, and another’s only where they have none', () => {
  // Position, size and the like are filler; what counts here is whose field it is, its label and
  // its type.
  const field = (id: string, recipientId: string, label: string) => ({
    ...{ id, recipientId, label, type: 'text' as const, documentId: '', page: 0 },
    ...{ x: 0, y: 0, width: 1, height: 1, required: true, options: [], validation: {} },
  });
  // “Salary” exists for both people, so the column fills the listed person's field and leaves the
  // countersigner's empty. “Budget” exists for the countersigner alone and is filled there.
  // “Title” is also the countersigner's alone, yet its column is ignored.
  const fields = [
    field('own', 'listed', 'Salary'),
    field('theirs', 'countersigner', 'Salary'),
    field('budget', 'countersigner', 'Budget'),
    field('post', 'countersigner', 'Title'),
    { ...field('remote', 'listed', 'Remote'), type: 'checkbox' as const },
  ];
  const csv = `name,email,Salary,Budget,Remote,Title
Ada,ada@out.example,900,A7,نعم,Engineer
Bea,bea@out.example,900,A7,maybe,Engineer`;
  const { columns, people } = readRecipientList(csv, { fields, roleId: 'listed' });
  // The Arabic word for yes is read as a ticked box and stored as `true`.
  expect(people[0]?.values).toEqual({ own: '900', budget: 'A7', remote: 'true' });
  // “maybe” is neither yes nor no, so Bea's row gets an error that names the column and what it
  // takes.
  expect(people[1]?.errorMessage).toContain('“Remote” does not fit its field, which takes “yes”');
  expect(columns.at(-1)).toMatchObject({ column: 'Title', target: 'ignored' });
});

test('an address is taken without what was copied along', () => {
  // The headers are Arabic, the first address begins with an invisible direction mark and the
  // second with `mailto:`. Both additions must be gone from the result.
  const csv = 'الاسم,البريد الالكتروني\nأمل,\u200Eamal@out.example\nBen,mailto:ben@out.example';
  const { people } = readRecipientList(csv, { fields: [], roleId: 'listed' });
  expect(people.map(({ email }) => email)).toEqual(['amal@out.example', 'ben@out.example']);
});

test('only sound rows are sent, with their values locked into their fields', async () => {
  const { service, change, check, send, load } = await start();
  // Adds a text and a number field to the template, copied from its first field under new ids. The
  // number field comes last, which the check with `fields.at(-1)` below relies on.
  await change(() => {
    const { fields } = templatesOf(service).get(templateId);
    const more = (['text', 'number'] as const).flatMap((type) =>
      fields.slice(0, 1).map((one) => ({ ...one, id: randomUUID(), type, label: `Their ${type}` })),
    );
    templatesOf(service).update(templateId, { fields: [...fields, ...more] });
  });
  // The dot in “1.250” is read as a thousands separator, so the value becomes 1250.
  const draft = await check('name,email,their number\nAda,ada@out.example,"1.250"');
  expect((await load(draft.id)).rows).toMatchObject([
    { numbers: [{ label: 'Their number', value: '1250' }] },
  ]);
  // Uses semicolons, other column order and other letter case than the lists above. The first row
  // is sound, and the seven after it each have one flaw, in the order of the outcomes expected
  // below.
  const id = await send(`Email;NAME;their number;Shoe;language;their text
 Ada@Out.example;Ada;1200;38;Arabic
b@out.example; ;1
c@out.example;???? ?????;1
not an address;Cy;1
ada@out.example;Ada again;1
e@out.example;Eve;plenty
bounce@out.example;Fay;
gus@out.example;Gus;1;;;木工`);
  // Enough for the job, whose runs are a second apart, to get through this short list.
  await service.clock.advance(MINUTE_MS);
  const { batch, rows } = await load(id);
  expect(batch.columns.map(({ target }) => target).join()).toBe(
    'email,name,field,ignored,locale,field',
  );
  // The fifth row repeats the first address in different letter case, which still counts as a
  // duplicate.
  expect(rows.map(({ status, errorCode }) => errorCode ?? status)).toEqual([
    'sent',
    'NAME_MISSING',
    'NAME_UNREADABLE',
    'EMAIL_INVALID',
    'EMAIL_DUPLICATE',
    'SIGN_BULK_VALUE_INVALID',
    'SIGN_BULK_NOT_DELIVERED',
    'SIGN_FIELD_LETTERS',
  ]);
  expect(batch.status).toBe('completed_with_errors');
  const { fields, recipients } = envelopesOf(service).get(rows[0]?.envelopeId ?? '');
  expect(fields.at(-1)).toMatchObject({ value: '1200', locked: true });
  expect(recipients).toMatchObject([{ email: 'ada@out.example', locale: 'ar' }]);
  // Another member who may use bulk sends but did not create this one is answered as if it did not
  // exist.
  const other = (await service.signIn('sales')).calls<DistributionCalls>();
  await expect(other('GET sign/bulk/:id')(id)).rejects.toMatchObject({ status: 404 });
});

test('a send goes in steps; cancelling it spares the rows that were still to come', async () => {
  const { service, call, send, load } = await start();
  const id = await send(listOf(60));
  // The batch has left the draft state, so a second send is refused whatever version it names.
  await refused(call('POST sign/bulk/:id/send')(id, { version: 2 }), 'VERSION_CONFLICT');
  // The first second passes before rows are taken up, the next before they are sent, so 25 of the
  // 60 have gone out by now.
  await service.clock.advance(2 * SECOND_MS);
  expect((await load(id)).batch).toMatchObject({ status: 'running', counts: { sent: 25 } });
  // Moments after their invitations the 25 are skipped; in the test with chosen members, a
  // reminder two minutes after sending goes through.
  const reminded = await call('POST sign/bulk/:id/remind')(id);
  expect(reminded.batch.lastAction).toMatchObject({ done: 0, skipped: 25 });

  // By now the second group is marked `sending`. Voiding must stop it too, so 60 less 25 leaves 35
  // rows skipped.
  await call('POST sign/bulk/:id/void')(id, { reason: 'Wrong terms' });
  await service.clock.advance(MINUTE_MS);
  const { batch, rows } = await load(id);
  expect(batch).toMatchObject({ counts: { sent: 25, waiting: 0 }, lastAction: { done: 25 } });
  expect(rows.filter(({ status }) => status === 'skipped')).toHaveLength(35);
  // `p25` is the first person of that second group, taken up but never written to.
  expect(outboxIn(service).some(({ to }) => to === 'p25@out.example')).toBe(false);
});

test('a changed template stops a draft and a send under way, and leaves no agreement', async () => {
  const { service, change, call, check, send, load } = await start();
  const [draft, id] = [await check(listOf(1)), await send(listOf(2))];
  // The version changes before the clock moves, so the queued batch has not sent a row yet. The
  // draft is refused at the call, the other by the job.
  await change(() => templatesOf(service).update(templateId, { version: 2 }));
  await refused(call('POST sign/bulk/:id/send')(draft.id, { version: 1 }), 'SIGN_TEMPLATE_CHANGED');
  await service.clock.advance(MINUTE_MS);
  expect((await load(id)).batch.counts).toMatchObject({ sent: 0, failed: 2 });
  // The template is compared before a draft is made, so the two failed rows leave nothing behind.
  expect(envelopesOf(service).count({ originId: id })).toBe(0);
});

test('chosen members sign with their accounts, and are reminded together', async () => {
  const { service, call, terms, load } = await start();
  const userId = samplePerson('employee').accountId;
  // The same member is chosen twice, yet a single agreement is expected at the end.
  const source = { kind: 'people' as const, userIds: [userId, userId] };
  const { id } = (await call('POST sign/bulk')({ ...terms, source })).batch;
  await call('POST sign/bulk/:id/send')(id, { version: 1 });
  await service.clock.advance(2 * MINUTE_MS);
  await call('POST sign/bulk/:id/remind')(id);
  expect((await load(id)).batch.lastAction).toMatchObject({ action: 'remind', done: 1 });
  expect(envelopesOf(service).where({ originId: id })).toMatchObject([
    { recipients: [{ userId }] },
  ]);
});

test('a bounced row counts as sent once its address is corrected', async () => {
  const { service, call, send, load } = await start();
  // The sample address bounces, so the row fails although its agreement exists and can be
  // corrected.
  const id = await send('name,email\nIda,bounce@out.example');
  await service.clock.advance(5 * SECOND_MS);
  const envelope = envelopesOf(service).get((await load(id)).rows[0]?.envelopeId ?? '');
  const recipientId = envelope.recipients[0]?.id ?? '';
  // The first correction leads to an address that cannot be delivered to either, so row and batch
  // stay failed. The second succeeds, and the row then shows the new address and no error.
  for (const [email, batchStatus, row] of [
    ['full@out.example', 'completed_with_errors', { status: 'failed' }],
    ['ida@out.example', 'completed', { status: 'sent', email: 'ida@out.example', errorCode: null }],
  ] as const) {
    const correction = { recipientId, name: 'Ida Berg', email, reason: 'Typo' };
    await call('POST sign/envelopes/:id/correct')(envelope.id, correction);
    expect(await load(id)).toMatchObject({ batch: { status: batchStatus }, rows: [row] });
  }
  // The title was made from the name in the list and has to follow the corrected one.
  expect(envelopesOf(service).get(envelope.id).title).toMatch(/: Ida Berg$/);
});

test('a link that turns its visitors away is not listed as open', async () => {
  const { service, change, call } = await start();
  const terms = { name: 'Visits', templateId, publicRoleId: roleId };
  const { id } = await call('POST sign/public-links')(terms);
  // The owner reads the state, because the manager who created the link is removed later in the
  // test.
  const owner = (await service.signIn('owner')).calls<DistributionCalls>();
  const state = async () =>
    (await owner('GET sign/public-links')()).items.find((one) => one.id === id)?.state;
  // Changes this one setting and keeps the others as they are.
  const allowOutsiders = (externalSigningEnabled: boolean) =>
    change(() =>
      signSettings.save(service, { ...signSettings.of(service), externalSigningEnabled }),
    );
  await allowOutsiders(false);
  // The state follows from the setting at the time of reading, so the link is active again once
  // the setting is restored.
  expect(await state()).toBe('archived');
  await allowOutsiders(true);
  expect(await state()).toBe('active');
  const creator = requireMember(service, samplePerson('manager').accountId);
  // With its creator gone the link shows as archived, although outside signing is still allowed.
  await change(() => membersOf(service).remove(creator.id));
  expect(await state()).toBe('archived');
});

test('a link is paused, ends by the clock, and once removed is not changed again', async () => {
  const { service, call } = await start();
  // Ends five seconds ahead by the service's clock, so advancing a minute is sure to pass it.
  const terms = { name: 'Visits', expiresAt: new Date(service.clock.now() + 5000).toISOString() };
  const { id } = await call('POST sign/public-links')({
    ...terms,
    templateId,
    publicRoleId: roleId,
  });
  // Sends name and end date along unchanged, so status and version are what varies between the
  // calls.
  const put = (version: number, status: 'active' | 'paused') =>
    call('PATCH sign/public-links/:id')(id, { ...terms, version, status });
  expect((await put(1, 'paused')).state).toBe('paused');
  // The pause raised the version to 2, so a second change that still names 1 is refused.
  await refused(put(1, 'active'), 'VERSION_CONFLICT');
  await service.clock.advance(MINUTE_MS);
  // The change is accepted, but setting a link to active does not reopen it once its end has
  // passed.
  expect((await put(2, 'active')).state).toBe('expired');
  await call('DELETE sign/public-links/:id')(id);
  // Version 3 would be the right one by now; the refusal comes from the removal and not from a
  // conflict.
  await expect(put(3, 'active')).rejects.toMatchObject({ status: 404 });
});
