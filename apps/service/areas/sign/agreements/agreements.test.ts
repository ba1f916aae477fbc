/*
 * Checks the agreement calls from end to end: who sees what, what a correction or copy carries
 * over, how evidence and contracts hold together, and what the assistant tells whom. Each test
 * starts its own service through start, so changes made in one do not reach another. Sample people
 * sign in and act through the same calls as a client. The store is touched directly to build
 * states that would take long to reach by calls, and to look at results that the answers do not
 * show.
 */
import { createHash, randomUUID, verify } from 'node:crypto';
import { unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import type { AskRequest } from '#contracts/assistant/assistant.ts';
import type { RecordCalls } from '#contracts/records/record-calls.ts';
import type { AgreementCalls } from '#contracts/sign/agreement-calls.ts';
import type { DraftCalls } from '#contracts/sign/draft-calls.ts';
import type { EnvelopeCalls } from '#contracts/sign/envelope-calls.ts';
import { type AgreementView, fieldToSave } from '#contracts/sign/sign.ts';
import { askAilune } from '#service/areas/assistant/testing/ask.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { recordEvent } from '#service/areas/sign/envelope/history.ts';
import { envelopesOf, withRecipient } from '#service/areas/sign/envelopes.ts';
import { readLink } from '#service/areas/sign/sending/signing-links.ts';
import { lastLinkTo } from '#service/areas/sign/testing/sent-request.ts';
import { startSignService } from '#service/areas/sign/testing/sign-service.ts';
import { signerIn } from '#service/areas/sign/testing/signer.ts';
import { membersOf, requireMember } from '#service/directory/members.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { refused } from '#service/testing/refused.ts';
import { COMPANY } from '#service/testing/test-service.ts';

/**
 * The sample ids follow from their keys, so the tests can name an envelope by a readable key
 * without looking it up.
 */
const envelopeId = (key: string) => sampleId(`envelope ${key}`);
const sha256 = (bytes: Uint8Array = new Uint8Array()) =>
  createHash('sha256').update(bytes).digest('hex');

async function start() {
  const kit = await startSignService();
  // Each call signs in a client of its own, so several people can act side by side in one test.
  async function as(who: SampleKey) {
    const client = await kit.service.signIn(who);
    const call = client.calls<AgreementCalls & DraftCalls & EnvelopeCalls & RecordCalls>();
    const listed = async (view: AgreementView, q?: string) =>
      (await call('GET sign/envelopes')({ view, q })).items.map(({ id }) => id);
    // A refused download rejects the promise, which lets the tests pass this straight to refused.
    const bytesOf = async (path: string) =>
      new Uint8Array(await (await client.answer(`${COMPANY}/sign/${path}`)).arrayBuffer());
    return { call, listed, bytesOf, client };
  }
  return { ...kit, as, owner: await as('owner') };
}

test('each view lists its own, page by page, and only what the member may see', async () => {
  const { as, owner } = await start();
  // Done before the cases are checked: the 'archived' view then holds this envelope, and searching
  // for it under 'all' finds nothing.
  await owner.call('POST sign/envelopes/:id/archive')(envelopeId('hana'));
  // The view, the search text and the keys of the expected envelopes, in the expected order.
  const cases: [AgreementView, string, string[]][] = [
    ['drafts', '', ['saffron']],
    ['waiting_for_me', '', ['oasis']],
    ['waiting_for_others', '', ['drawings', 'lighting', 'northlight']],
    ['completed', '', ['marina']],
    ['declined', '', ['ufuq']],
    ['expired', '', ['stone']],
    ['voided', '', ['saffronFirst']],
    ['archived', '', ['hana']],
    ['all', 'whitfield', ['lighting', 'marina']],
    ['all', 'hana', []],
  ];
  // The second argument of expect names the case that failed. toEqual compares arrays in order, so
  // the sorting is checked along with the content.
  for (const [view, q, keys] of cases)
    expect(await owner.listed(view, q), `${view} ${q}`).toEqual(keys.map(envelopeId));

  const first = await owner.call('GET sign/envelopes')({ limit: 6 });
  // The second page is asked for with the cursor alone. Joined, both pages must equal the unpaged
  // list, so nothing may be skipped or repeated at the boundary.
  const rest = await owner.call('GET sign/envelopes')({ cursor: first.nextCursor ?? '' });
  expect([...first.items, ...rest.items].map(({ id }) => id)).toEqual(await owner.listed('all'));

  const employee = await as('employee');
  expect(await employee.listed('all')).toEqual([envelopeId('drawings')]);
  // The company-wide search is another way to the same envelopes and has to keep to the same
  // visibility.
  const { items } = await employee.call('GET company/search')({ q: 'SG-' });
  expect(items.map(({ id }) => id)).toEqual([envelopeId('drawings')]);
});

test('sharing shows a request to a colleague, who reads along and cannot steer it', async () => {
  const { service, change, as, owner } = await start();
  const [id, sales] = [envelopeId('lighting'), await as('sales')];
  // Before sharing, the answer is NOT_FOUND, which does not reveal that the envelope exists. The
  // same call at the end of the test gives FORBIDDEN, because by then the colleague can see it.
  await refused(sales.call('POST sign/envelopes/:id/void')(id, { reason: 'Mine' }), 'NOT_FOUND');
  await owner.call('POST sign/envelopes/:id/share')(id, {
    userId: samplePerson('sales').accountId,
  });
  expect(await sales.listed('waiting_for_others')).toContain(id);
  const { actions } = await sales.call('GET sign/envelopes/:id')(id);
  expect(actions).toEqual(['download']);
  // Where and on what somebody signed is for the sender only.
  const summary = { reason: 'Away', ipAddress: '192.0.2.1', browser: 'Lynx' };
  // Recorded directly, so that the summary has known values: one that everybody reading along may
  // see and two that are for the sender.
  await change(() => recordEvent(service, id, 'recipient.viewed', { summary }));
  // The event recorded last stands at the end of the activity, so at(-1) picks the one made above.
  const lastSummaryFor = async ({ call }: typeof owner) =>
    (await call('GET sign/envelopes/:id/activity')(id)).events.at(-1)?.summary;
  expect(await lastSummaryFor(owner)).toEqual(summary);
  expect(await lastSummaryFor(sales)).toEqual({ reason: 'Away' });
  await refused(sales.call('POST sign/envelopes/:id/void')(id, { reason: 'Mine' }), 'FORBIDDEN');
});

test('a correction leaves the first person no link, no phone message and no signature', async () => {
  const { service, draft, step, change, owner } = await start();
  const made = await draft([{ name: 'ann' }, { name: 'bob' }]);
  const [ann = '', bob = ''] = made.recipients.map(({ id }) => id);
  // Marks the fields of both people as signed. The check at the end can then tell whether the
  // correction clears the fields of the corrected person and leaves the other's alone.
  const fields = made.fields.map((field) => ({ ...field, signed: true }));
  const byPhone = { phone: '+971500000001', linkChannel: 'sms' } as const;
  const seen = { ...byPhone, viewedAt: made.createdAt };
  // Has to be saved before sending, so that the first invitation goes to the phone and there is an
  // earlier token to test.
  await change(() => envelopesOf(service).save(withRecipient({ ...made, fields }, ann, seen)));
  await step(made.id, { kind: 'send' });
  await step(made.id, { kind: 'finish', recipientId: bob });
  // Takes the part after '#t=' from the links sent to one address or phone number. Messages to
  // others, or without a link, turn into an empty array and vanish in flatMap.
  const tokensTo = (address: string) =>
    outboxIn(service).flatMap(({ to, link }) => (to === address && link?.split('#t=')[1]) || []);
  const correct = (recipientId: string) =>
    owner.call('POST sign/envelopes/:id/correct')(made.id, {
      ...{ recipientId, name: 'Cara', email: 'cara@outside.example', reason: 'Wrong person' },
    });

  await correct(ann);
  // The phone holds exactly one token, the one from the first sending; a second would mean that
  // the correction had sent a message to the old number.
  const [earlier = '', ...later] = tokensTo(byPhone.phone);
  expect(later).toEqual([]);
  // The first person's link has to stop working although the recipient behind it still exists.
  expect(() => readLink(service, earlier)).toThrow('renewed');
  // The correction replaces the person but keeps the recipient id, so the new link leads to the
  // same place in the envelope.
  expect(readLink(service, tokensTo('cara@outside.example')[0] ?? '').recipientId).toBe(ann);
  const signed = envelopesOf(service)
    .get(made.id)
    .fields.filter((field) => field.signed);
  // The set leaves one entry per person: of the two who had signed fields, the one who was not
  // corrected remains.
  expect(new Set(signed.map(({ recipientId }) => recipientId))).toEqual(new Set([bob]));
  // Somebody who has finished can no longer be replaced, or their signature would end up under
  // another name.
  await refused(correct(bob), 'SIGN_RECIPIENT_DONE');
});

test('nobody is handed the link of a member, or of somebody whose turn has not come', async () => {
  const { owner } = await start();
  // Recipients of the sample envelope are numbered by position, which gives their ids without
  // reading the envelope first.
  const copy = (position: number) =>
    owner.call('POST sign/envelopes/:id/copy-link')(envelopeId('lighting'), {
      recipientId: sampleId(`sign recipient lighting ${position}`),
    });
  // The two refusals have different codes: the first recipient is a member and gets no link to
  // hand on, the second is not due yet.
  await refused(copy(1), 'SIGN_NO_LINK');
  await refused(copy(2), 'SIGN_NOT_YOUR_TURN');
});

test('the evidence archive proves the downloaded file without the service', async () => {
  const { as, owner } = await start();
  const id = envelopeId('marina');
  const [document] = (await owner.call('GET sign/envelopes/:id')(id)).documents;
  const final = await owner.bytesOf(`envelopes/${id}/documents/${document?.id}/final`);
  const archive = unzipSync(await owner.bytesOf(`envelopes/${id}/evidence-package`));
  // Finds an entry by the start of its name, since the files under original/ and signed/ have
  // names of their own. A missing entry becomes an empty buffer, whose digest does not match that
  // of a real file.
  const entry = (start: string) =>
    Buffer.from(Object.entries(archive).find(([name]) => name.startsWith(start))?.[1] ?? []);
  const manifest = entry('manifest.json');
  // The signature covers the exact bytes of the manifest, so they are verified as they come and
  // parsed afterwards. Key and signature are both taken from the archive, without a call to the
  // service.
  expect(verify('sha256', manifest, entry('public-key.pem'), entry('manifest.sig'))).toBe(true);
  // Ties the signed manifest to real files: the original inside the archive and the final file
  // that was downloaded separately.
  expect(JSON.parse(String(manifest)).documents).toMatchObject([
    { sourceSha256: sha256(entry('original/')), finalSha256: sha256(final) },
  ]);
  expect(sha256(entry('signed/'))).toBe(sha256(final));
  expect(String(entry('certificate.pdf'))).toMatch(/^%PDF-/);
  // The two refusals differ in kind: the employee may not know of this envelope, while the owner
  // sees the other one but it is not completed yet.
  await refused((await as('employee')).bytesOf(`envelopes/${id}/certificate`), 'NOT_FOUND');
  await refused(owner.bytesOf(`envelopes/${envelopeId('oasis')}/certificate`), 'FORBIDDEN');
});

test('copies start from the original, a countersignature from the signed file', async () => {
  const { owner } = await start();
  const { call, bytesOf } = owner;
  const id = envelopeId('marina');
  const {
    documents: [document],
    fields,
  } = await call('GET sign/envelopes/:id')(id);
  const { template } = await call('POST sign/templates')({ envelopeId: id, name: 'Lobby' });
  // Every role of the template needs a person; who it is does not matter here, so all get the same
  // one.
  const recipients = template.roles.map(({ id }: { id: string }) => ({
    roleId: id,
    name: 'A',
    email: 'a@b.example',
  }));
  const used = await call('POST sign/templates/:id/use')(template.id, { recipients });
  // The version sent is not the one the template stands at, so the change is refused instead of
  // overwriting it.
  await refused(call('PATCH sign/templates/:id')(template.id, { version: 2 }), 'VERSION_CONFLICT');
  // Deleted before the draft made from it is checked below, which shows that the draft and its
  // source file do not depend on the template.
  await call('DELETE sign/templates/:id')(template.id);

  // Each case holds the answer, the digest expected of the source file and the number of fields.
  // The countersignature starts from the signed file and with 0 fields, the other two from the
  // original with all of its fields.
  const cases = [
    [used, document?.sourceSha256, fields.length],
    [await call('POST sign/envelopes/:id/duplicate')(id), document?.sourceSha256, fields.length],
    [await call('POST sign/envelopes/:id/countersign')(id), document?.finalSha256, 0],
  ] as const;
  for (const [{ envelope }, hash, fieldCount] of cases) {
    const path = `envelopes/${envelope.id}/documents/${envelope.documents[0]?.id}/source`;
    expect([envelope.status, envelope.fields.length]).toEqual(['draft', fieldCount]);
    expect(sha256(await bytesOf(path))).toBe(hash);
  }
});

test('what was written to the first person stands in a copy, and goes to nobody by a template', async () => {
  const { draft, owner } = await start();
  // The words address one person by name, so it shows whether they are carried on to somebody
  // else.
  const words = { subject: 'For Ann', message: 'Dear Ann' };
  const { id } = await draft([{ name: 'ann' }], words);
  const { template } = await owner.call('POST sign/templates')({ envelopeId: id, name: 'Terms' });
  const recipients = [{ roleId: template.roles[0].id, name: 'Ben', email: 'ben@outside.example' }];
  const used = await owner.call('POST sign/templates/:id/use')(template.id, { recipients });
  // The template is filled with another person, so subject and message start empty. The duplicate
  // below keeps its recipient and therefore the words too.
  expect(used.envelope).toMatchObject({ subject: '', message: '' });
  expect((await owner.call('POST sign/envelopes/:id/duplicate')(id)).envelope).toMatchObject(words);
});

test('whoever takes the first person’s place gets codes by their own phone only', async () => {
  const { draft, owner } = await start();
  const identify = owner.call('PUT sign/envelopes/:id/recipients/:recipientId/identity');
  const correct = owner.call('PATCH sign/envelopes/:id/recipients/:recipientId');
  const byPhone = { phone: '+971500000001', linkChannel: 'sms', authMethod: 'sms_otp' } as const;
  const { id, recipients } = await draft([{ name: 'ann' }]);
  const ann = recipients[0]?.id ?? '';
  await identify(id, ann, byPhone);
  // Changes the spelling of the name and the address on the original, before the copy is made from
  // it.
  await correct(id, ann, { name: 'Ánn', email: 'office@outside.example' });
  const { envelope: copy } = await owner.call('POST sign/envelopes/:id/duplicate')(id);
  const copied = copy.recipients[0]?.id ?? '';
  await identify(copy.id, copied, byPhone);
  // Renaming to Ben on the copy, where the phone is the one first entered for ann, clears both the
  // phone and the channel for the link. The version is taken from this last answer, so that the
  // sending below is not refused as outdated.
  const { version, ...replaced } = (await correct(copy.id, copied, { name: 'Ben' })).envelope;
  expect(replaced.recipients[0]?.identity).toMatchObject({ phone: null, linkChannel: null });
  const send = owner.call('POST sign/envelopes/:id/send');
  // With the phone cleared there is nowhere to send a code, and the envelope may not go out like
  // that.
  await refused(send(copy.id, { version }), 'SIGN_PHONE_MISSING');

  // The counterpart: a different number is entered on the original before the renaming, and it has
  // to survive that renaming.
  const byOwnPhone = { ...byPhone, phone: '+971500000002' };
  await identify(id, ann, byOwnPhone);
  const { envelope } = await correct(id, ann, { name: 'Ben' });
  expect(envelope.recipients[0]?.identity).toMatchObject(byOwnPhone);
});

test('a copy is hosted by its maker when the first host has left', async () => {
  const { service, change, draft, owner } = await start();
  const original = await draft([{ name: 'ann' }]);
  // A random id belongs to no member, which gives the state of an envelope whose host has left
  // without removing anybody.
  const hosted = { inPerson: true, hostUserId: randomUUID() };
  const recipientId = original.recipients[0]?.id ?? '';
  await change(() => envelopesOf(service).save(withRecipient(original, recipientId, hosted)));
  const { envelope } = await owner.call('POST sign/envelopes/:id/duplicate')(original.id);
  // The owner made the copy and so takes the host's place; keeping the old id would leave nobody
  // to hand the device over.
  expect(envelope.recipients[0]?.identity?.host?.userId).toBe(samplePerson('owner').accountId);
});

test('a contract is signed by the person, then the sender, and filed for those two', async () => {
  const { service, step, as, owner } = await start();
  const userId = samplePerson('newcomer').accountId;
  const { envelope } = await owner.call('POST sign/people/:userId/contracts')(userId, {
    templateId: sampleId('sign template employment'),
    roleId: sampleId('sign role employment 1'),
  });
  // The person comes first and the owner, who is the caller, second. The loop that finishes the
  // envelope further down relies on this order.
  expect(envelope.recipients.map(({ isMe, routingOrder }) => [isMe, routingOrder])).toEqual([
    [false, 1],
    [true, 2],
  ]);
  // Turns the date field into a title field, so that there is one the service can fill in from
  // what it knows of the person. The other fields are sent back unchanged, because the call takes
  // the whole set.
  const fields = envelope.fields
    .map(fieldToSave)
    .map((field) => (field.type === 'date_signed' ? { ...field, type: 'title' as const } : field));
  const { version } = envelope;
  await owner.call('PUT sign/envelopes/:id/fields')(envelope.id, { version, fields });
  // Saving the fields has raised the version by one, so sending with the old number would be
  // refused.
  await owner.call('POST sign/envelopes/:id/send')(envelope.id, { version: version + 1 });
  // After sending, the title is filled in and locked, so the signer finds it there and cannot
  // alter it.
  expect(envelopesOf(service).get(envelope.id).fields).toContainEqual(
    expect.objectContaining({ value: 'Junior designer', locked: true }),
  );
  for (const { id } of envelope.recipients)
    await step(envelope.id, { kind: 'finish', recipientId: id });
  // The time stays the same; this gives work that is due at once its turn before the results are
  // read.
  await service.clock.advance(0);

  const { items } = await owner.call('GET sign/people/:userId/contracts')(userId);
  // The new contract stands before the older one from the sample data.
  expect(items.map((one) => one.envelopeId)).toEqual([envelope.id, envelopeId('hana')]);
  const filesOf = async (who: SampleKey) =>
    (await (await as(who)).call('GET company/search')({ q: '-signed' })).items.map(({ id }) => id);
  expect(items[0]?.signedFileIds).toHaveLength(1);
  // The signed file is found by the person whose contract it is, while a manager who did not take
  // part finds nothing.
  expect([await filesOf('newcomer'), await filesOf('manager')]).toEqual([
    items[0]?.signedFileIds,
    [],
  ]);
  const employee = await as('employee');
  // A colleague without rights gets an empty list and no refusal.
  expect(await employee.call('GET sign/people/:userId/contracts')(userId)).toEqual({
    canCreate: false,
    items: [],
  });
});

test('who leaves before the company has signed their contract still gets it', async () => {
  const { service, step, change, owner } = await start();
  const { accountId, email } = samplePerson('newcomer');
  const { envelope } = await owner.call('POST sign/people/:userId/contracts')(accountId, {
    templateId: sampleId('sign template employment'),
    roleId: sampleId('sign role employment 1'),
  });
  const { id, version, recipients } = envelope;
  await owner.call('POST sign/envelopes/:id/send')(id, { version });
  await step(id, { kind: 'finish', recipientId: recipients[0]?.id ?? '' });
  // Falls between the two signatures: the person has signed, the company has not. The membership
  // is removed by its own id, which is looked up from the account id.
  await change(() => membersOf(service).remove(requireMember(service, accountId).id));
  await step(id, { kind: 'finish', recipientId: recipients[1]?.id ?? '' });
  await service.clock.advance(0);
  const client = signerIn(service.visitor());
  // Without a membership there is no sign-in, so the person comes as a visitor. The token is cut
  // from the end of the last link mailed to them and exchanged for a session.
  const { sessionToken } = await client.exchange(lastLinkTo(service, email).slice(-43));
  expect(await client.state(sessionToken)).toMatchObject({ completedDownload: true });
});

test('the assistant says who is awaited, of what the asker may see', async () => {
  const { as } = await start();
  async function ask(who: SampleKey, question: Pick<AskRequest, 'text' | 'page'>) {
    // Compares the last part of the assistant's answer as one string, so a name is found wherever
    // in it it stands.
    return JSON.stringify((await askAilune((await as(who)).client, question)).at(-1));
  }
  const page = { entityType: 'sign_envelope', entityId: envelopeId('northlight') };
  const about = { text: 'Explain this agreement and who still needs to sign.', page };
  // The dot lets one character of any kind stand directly before the name.
  expect(await ask('owner', about)).toMatch(/did not reach .Dr Amelia Grant/);
  // The same question about the same page, from somebody who may not see the agreement: the name
  // must not slip into the answer.
  expect(await ask('employee', about)).not.toContain('Amelia');
  // Asks in Arabic what is waiting for the asker's signature, which tests the Arabic words of the
  // skill as well. The completed agreement must stay out of the answer.
  const waiting = await ask('employee', { text: 'ما الذي ينتظر توقيعي؟' });
  expect([waiting.includes('Oasis drawings'), waiting.includes('Marina')]).toEqual([true, false]);
});
