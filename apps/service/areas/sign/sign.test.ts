/*
 * Follows signing requests from draft to seal, and checks at each stage what is allowed, who is
 * told and what is refused. The first two tests call `transition` directly on envelopes in memory;
 * most others drive a running test service, where `step` moves an envelope on and `change` wraps
 * other writes. Time passes when a test advances the clock, which also sets off the jobs that have
 * fallen due. The order of the lines within a test therefore matters.
 */
import { expect, test } from 'vitest';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { signSettings } from '#service/areas/sign/sign-settings.ts';
import { DAY_MS, MINUTE_MS } from '#service/frame/clock.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { refused } from '#service/testing/refused.ts';
import { COMPANY } from '#service/testing/test-service.ts';
import { eventsOf } from './envelope/history.ts';
import { evidenceOf } from './envelope/seal.ts';
import { type Step, transition } from './envelope/status-and-turns.ts';
import { activeRecipients, envelopesOf, recipientIn, withRecipient } from './envelopes.ts';
import { inviteAgain } from './sending/invitations-and-endings.ts';
import { readLink, resumeSigningSession } from './sending/signing-links.ts';
import { draftFromTemplate, templatesOf } from './templates.ts';
import { startSignService, type TestRecipient } from './testing/sign-service.ts';

const NOW = '2030-01-01T00:00:00.000Z';
/**
 * Matches by code alone, so the wording of a message can change freely.
 */
const refusal = (code: string) => expect.objectContaining({ code });

// Nothing is stored between the steps: each `transition` returns the envelope that the next row
// starts from.
test('the turn passes by routing order: equals together, witnesses after their signer, copies never', async () => {
  const { draft } = await startSignService();
  let envelope = await draft([
    { name: 'copy', role: 'cc' },
    { name: 'late', routingOrder: 7 },
    { name: 'last', routingOrder: 7 },
    { name: 'ann', routingOrder: 2 },
    { name: 'bob', role: 'approver', routingOrder: 2 },
    { name: 'witness', role: 'witness' },
  ]);
  // Reads the current `envelope`, and gives an empty id for a name that isn't there.
  const idOf = (wanted: string) =>
    envelope.recipients.find(({ name }) => name === wanted)?.id ?? '';
  // The witness can be tied to a signer only after the draft has given both their ids.
  envelope = withRecipient(envelope, idOf('witness'), { witnessFor: idOf('late') });
  const finish = (name: string): Step => ({ kind: 'finish', recipientId: idOf(name) });
  // Each row holds a step, the status after it and who is active then. Ann and bob share order 2
  // and start together; order 7 waits until both are done. The witness of 'late' becomes active as
  // soon as 'late' has finished, without waiting for 'last'. The last finish leads to
  // 'finalizing', and it takes the seal to reach 'completed'.
  const story: [Step, string, string[]][] = [
    [{ kind: 'send' }, 'sent', ['ann', 'bob']],
    [finish('bob'), 'in_progress', ['ann']],
    [finish('ann'), 'in_progress', ['late', 'last']],
    [finish('late'), 'in_progress', ['last', 'witness']],
    [finish('last'), 'in_progress', ['witness']],
    [finish('witness'), 'finalizing', []],
    [{ kind: 'seal' }, 'completed', []],
  ];
  for (const [step, status, active] of story) {
    envelope = transition(envelope, step, { now: NOW, timezone: 'UTC' });
    // The names come in the order of the recipient list, which is why 'last' stands before
    // 'witness'.
    expect([envelope.status, activeRecipients(envelope).map(({ name }) => name)]).toEqual([
      status,
      active,
    ]);
  }
});

test('the sample shows every status, and each refuses the steps that are not its own', async () => {
  const { service } = await startSignService();
  // Reads the stored envelope afresh each time; the steps below all throw, so the sample stays as
  // it was.
  const sample = (key: string) => envelopesOf(service).get(sampleId(`envelope ${key}`));
  const finish = (key: string, position: number): Step => ({
    kind: 'finish',
    recipientId: sampleId(`sign recipient ${key} ${position}`),
  });
  // Each row names a sample, its status, a step and the expected refusal. 'SIGN_ENVELOPE_CLOSED'
  // covers more than ended requests: a draft can't be voided, a seal needs 'finalizing', and a
  // request in 'finalizing' no longer expires. 'SIGN_NOT_YOUR_TURN' appears while the request is
  // still running.
  const cases: [string, string, Step, string][] = [
    ['saffron', 'draft', { kind: 'void', reason: 'No' }, 'SIGN_ENVELOPE_CLOSED'],
    ['lighting', 'sent', { kind: 'send' }, 'SIGN_NOT_DRAFT'],
    ['lighting', 'sent', finish('lighting', 2), 'SIGN_NOT_YOUR_TURN'],
    ['oasis', 'in_progress', finish('oasis', 1), 'SIGN_NOT_YOUR_TURN'],
    ['oasis', 'in_progress', { kind: 'seal' }, 'SIGN_ENVELOPE_CLOSED'],
    ['joinery', 'finalizing', { kind: 'expire' }, 'SIGN_ENVELOPE_CLOSED'],
    ['marina', 'completed', { kind: 'void', reason: 'No' }, 'SIGN_ENVELOPE_CLOSED'],
    ['ufuq', 'declined', finish('ufuq', 2), 'SIGN_ENVELOPE_CLOSED'],
    ['stone', 'expired', finish('stone', 1), 'SIGN_ENVELOPE_CLOSED'],
    ['saffronFirst', 'voided', finish('saffronFirst', 1), 'SIGN_ENVELOPE_CLOSED'],
  ];
  for (const [key, status, step, code] of cases) {
    // Checked first, so that a changed sample shows up as a wrong status and not as a puzzling
    // refusal.
    expect(sample(key).status).toBe(status);
    // The key is passed as the message, to tell which row failed.
    expect(() => transition(sample(key), step, { now: NOW, timezone: 'UTC' }), key).toThrow(
      refusal(code),
    );
  }
});

test('a draft that could not be finished is not sent', async () => {
  const { draft, step } = await startSignService();
  const ann = { name: 'ann' };
  // Each row takes one thing away from a draft that could otherwise be sent. A copy alone leaves
  // nobody who acts. Bob as witness names no signer, and that is reported ahead of any complaint
  // about his signature.
  const cases: [TestRecipient[], object, string][] = [
    [[ann], { documents: [] }, 'SIGN_NO_DOCUMENTS'],
    [[{ ...ann, role: 'cc' }], {}, 'SIGN_NO_RECIPIENTS'],
    [[ann], { fields: [] }, 'SIGN_SIGNER_WITHOUT_SIGNATURE'],
    [[ann, { name: 'bob', role: 'witness' }], {}, 'SIGN_WITNESS_WITHOUT_SIGNER'],
  ];
  for (const [people, more, code] of cases) {
    // Every row gets a draft of its own, so no case depends on the one before.
    await expect(step((await draft(people, more)).id, { kind: 'send' })).rejects.toMatchObject({
      code,
    });
  }
});

test('a way of signing that was forbidden since is not used any more', async () => {
  const { service, draft, step, change } = await startSignService();
  // 'standard' is among the allowed methods at this point, so the draft itself is in order.
  const { id } = await draft([{ name: 'ann' }], { authMethod: 'standard' });
  // Built on the current settings to carry their version, without which `save` would refuse the
  // change.
  const rules = { ...signSettings.of(service), defaultAuthMethod: 'email_otp' } as const;
  await change(() => signSettings.save(service, { ...rules, allowedAuthMethods: ['email_otp'] }));
  // Ann is no member, so the draft's method is held against the new list when it is sent.
  await expect(step(id, { kind: 'send' })).rejects.toMatchObject({
    code: 'SIGN_AUTH_METHOD_NOT_ALLOWED',
  });
});

test('a request is seen by those who take part, and only its own member opens a session', async () => {
  const { service, callsAs, change } = await startSignService();
  // The first recipient of this sample is the manager, as approver.
  const [id, seat] = [sampleId('envelope lighting'), sampleId('sign recipient lighting 1')];
  const [owner, manager, employee] = [
    await callsAs('owner'),
    await callsAs('manager'),
    await callsAs('employee'),
  ];
  const start = 'POST sign/envelopes/:id/recipients/:recipientId/session';
  // The manager takes part but doesn't run the request: no actions on it, just a part of their
  // own.
  expect(await manager('GET sign/envelopes/:id')(id)).toMatchObject({
    actions: [],
    myAction: { role: 'approver', recipientId: seat },
  });
  expect((await owner('GET sign/envelopes/:id')(id)).actions).toContain('void');
  // The employee has no share in it and is told that it doesn't exist, not that it is forbidden.
  await expect(employee('GET sign/envelopes/:id')(id)).rejects.toMatchObject({ code: 'NOT_FOUND' });
  // Seeing and voiding the request doesn't entitle the owner to sign in the manager's place.
  await expect(owner(start)(id, seat)).rejects.toMatchObject({ code: 'FORBIDDEN' });

  const { sessionToken } = await manager(start)(id, seat);
  // Resuming writes the time of last use, so it needs `change` although it looks like a reading.
  const resume = () => change(() => resumeSigningSession(service, sessionToken));
  await service.clock.advance(29 * MINUTE_MS);
  expect(await resume()).toMatchObject({ envelopeId: id, recipientId: seat });
  // The 29 minutes before ended in a use, which started the idle time again. Now 30 minutes pass
  // without one, and the session is refused.
  await service.clock.advance(30 * MINUTE_MS);
  await expect(resume()).rejects.toMatchObject({ code: 'SIGN_SESSION_INVALID' });
});

test('a member was told when their turn came, not when the request was sent', async () => {
  const { service, draft, step } = await startSignService();
  const { accountId: userId, name } = samplePerson('employee');
  // The employee has order 2 and has to wait for ann.
  const { id, recipients } = await draft([{ name: 'ann' }, { name, userId, routingOrder: 2 }]);
  await step(id, { kind: 'send' });
  // A day between the sending and the turn keeps the two times apart; without it the test would
  // pass for either.
  await service.clock.advance(DAY_MS);
  const told = new Date(service.clock.now()).toISOString();
  await step(id, { kind: 'finish', recipientId: recipients[0]?.id ?? '' });
  // Lets the delivery happen, and also shows that `at` keeps the time of the turn and not that of
  // the reading.
  await service.clock.advance(DAY_MS);
  const { delivery } = recipientIn(envelopesOf(service).get(id), recipients[1]?.id ?? '');
  // `told` was taken just before ann finished, a day after the sending.
  expect(delivery).toMatchObject({ state: 'sent', at: told });
});

test('a reminder repeats the link, a new link ends the old one, and time ends the request', async () => {
  const { service, draft, step, change } = await startSignService();
  // Gives reminders on days 1 and 2 and none after that, with the expiry on day 9.
  const reminders = { firstAfterDays: 1, repeatEveryDays: 1, maxReminders: 2 };
  const { id, recipients } = await draft([{ name: 'ann' }], { reminders, expiresInDays: 9 });
  const recipientId = recipients[0]?.id ?? '';
  const mails = () => outboxIn(service).filter(({ to }) => to === 'ann@outside.example');
  // The newest mail comes first, so this is the token of the latest one; it stands after '#t=' in
  // the link.
  const token = () => mails()[0]?.link?.split('#t=')[1] ?? '';
  // With `rotate` the recipient gets a new link, without it the same one again.
  const resend = (rotate: boolean) =>
    change(() => inviteAgain(service, envelopesOf(service).get(id), { recipientId, rotate }));

  await step(id, { kind: 'send' });
  const first = token();
  // Directly after the invitation, a resend is refused.
  await expect(resend(false)).rejects.toMatchObject({ code: 'SIGN_RESEND_TOO_SOON' });
  await service.clock.advance(5 * DAY_MS);
  // Three mails in 5 days: the invitation and two reminders. The third reminder exceeds
  // `maxReminders`. The token is still the first one.
  expect([mails().length, token()]).toEqual([3, first]);
  await resend(true);
  // The new token must work before the old one's refusal means anything.
  expect(readLink(service, token()).recipientId).toBe(recipientId);
  expect(() => readLink(service, first)).toThrow(refusal('SIGN_LINK_REPLACED'));
  // Now day 10. The warning went out on day 7, which is 9 less the usual 2, and the expiry
  // followed on day 9.
  await service.clock.advance(5 * DAY_MS);
  // Newest first, so the expiry stands ahead of the warning.
  expect(
    mails()
      .slice(0, 2)
      .map(({ subject }) => subject),
  ).toEqual(['“Terms” has expired', '“Terms” expires soon']);
  expect(mails()[1]?.text).toMatch(/expires on \w+ \d+, \d{4}/);
});

test('who is spared by somebody’s refusal hears whose it was', async () => {
  const { service, draft, step } = await startSignService();
  // Both have the same order, so bob had already been invited when ann declined.
  const { id, recipients } = await draft([{ name: 'ann' }, { name: 'bob' }]);
  await step(id, { kind: 'send' });
  await step(id, { kind: 'decline', recipientId: recipients[0]?.id ?? '', reason: 'Too dear' });
  const mail = outboxIn(service).find(({ to }) => to === 'bob@outside.example');
  // The pattern runs to the end of the text, so nothing may follow the closing sentence, and just
  // white space may stand between the two.
  expect(mail).toMatchObject({
    subject: '“Terms” was declined',
    text: expect.stringMatching(/ann declined\.\s+Nothing more is asked of you\.$/),
  });
});

test('the last signature leads to a sealed file; a change to it or to the history breaks the seal', async () => {
  const { service, draft, step, change } = await startSignService();
  const fresh = await draft([{ name: 'ann' }]);
  const { id } = fresh;
  const recipientId = fresh.recipients[0]?.id ?? '';
  // Arabic letters beside Western digits make the drawing deal with both writing directions in one
  // value.
  const fields = fresh.fields.map((field) => ({ ...field, value: 'دبي 2030' }));
  // Filled in while the envelope is still a draft, ahead of the sending.
  await change(() => envelopesOf(service).update(id, { fields }));
  await step(id, { kind: 'send' });
  await step(id, { kind: 'finish', recipientId });
  // Ann's finish leaves the envelope in 'finalizing'; advancing by nothing runs the sealing job
  // that is due at once.
  await service.clock.advance(0);

  const sealed = envelopesOf(service).get(id);
  const [document] = sealed.documents;
  expect([sealed.status, evidenceOf(service, sealed)?.sealValid]).toEqual(['completed', true]);
  expect(document?.final?.size).toBeGreaterThan(document?.source.size ?? 0);
  // The changed name is never stored. The seal is checked against the envelope passed in, so a
  // changed copy is enough to break it.
  expect(evidenceOf(service, withRecipient(sealed, recipientId, { name: 'Eve' }))?.sealValid).toBe(
    false,
  );
  const owner = await service.signIn('owner');
  const copy = () =>
    owner.answer(`${COMPANY}/sign/envelopes/${id}/documents/${document?.id}/final`);
  // The download works before the file is spoiled, so the later refusal is due to the change
  // alone.
  expect((await (await copy()).arrayBuffer()).byteLength).toBe(document?.final?.size);
  await change(() => {
    // Zeros of the same length as the sealed file: comparing sizes wouldn't notice, so the content
    // has to be checked.
    const spoiled = service.bytes.keep(Buffer.alloc(document?.final?.size ?? 0));
    const documents = sealed.documents.map((one) => ({
      ...one,
      final: one.final && { ...one.final, id: spoiled.id },
    }));
    return envelopesOf(service).update(id, { documents });
  });
  // Read again, because `sealed` still points to the good file.
  expect(evidenceOf(service, envelopesOf(service).get(id))?.sealValid).toBe(false);
  await refused(copy(), 'SIGN_FILE_CHANGED');
  await change(() => eventsOf(service).update(`${id} 2`, { at: NOW }));
  // Uses the earlier `sealed`, whose documents are intact. The seal therefore fails here because
  // of the changed event and not because of the spoiled file.
  expect(evidenceOf(service, sealed)?.sealValid).toBe(false);
});

test('a template gives each person the fields of their role, and asks for all roles', async () => {
  const { service, change } = await startSignService();
  const template = templatesOf(service).get(sampleId('sign template design'));
  const senderId = sampleId('account owner');
  const client = {
    roleId: sampleId('sign role design 1'),
    name: 'Ann',
    email: 'ann@outside.example',
  };
  // The name and address are made up on purpose, while `userId` points to the owner.
  const own = {
    roleId: sampleId('sign role design 2'),
    name: 'x',
    email: 'x@y.invalid',
    userId: senderId,
  };
  const use = (people: (typeof client)[]) =>
    change(() => draftFromTemplate(service, template, { senderId, people }));
  // Two people for two roles, but both take the first: the number is right and the second role is
  // still empty.
  await expect(use([client, client])).rejects.toMatchObject({ code: 'SIGN_TEMPLATE_ROLES' });
  // The people are given in the reverse order of the roles, to show that they are matched by
  // `roleId` and not by position.
  const made = await use([own, client]);
  expect(made.fields.map(({ recipientId }) => recipientIn(made, recipientId).email)).toEqual([
    client.email,
    client.email,
    'owner@sample.example',
    'owner@sample.example',
  ]);
});
