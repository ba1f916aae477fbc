/*
 * Tests that signatures, consent and filled-in values stay tied to the person who gave them, also
 * when a signer is corrected, replaced or wants to delegate. `start` sends one request and returns
 * helpers bound to it: `open` turns the newest mailed link into a session, `enter` goes on to give
 * consent, and `current` reads the stored envelope. The tests then act as the signer through the
 * client, or as the owner through the correction call, and compare stored fields, history or
 * evidence. Where finishing sets off further work, the clock is advanced by zero so that what is
 * already due has run before the result is read.
 */
import { expect, test } from 'vitest';
import type { AgreementCalls } from '#contracts/sign/agreement-calls.ts';
import { DISCLOSURE_VERSION } from '#contracts/sign/ceremony.ts';
import type { SignFieldType } from '#contracts/sign/sign.ts';
import { historyOf } from '#service/areas/sign/envelope/history.ts';
import { evidenceOf } from '#service/areas/sign/envelope/seal.ts';
import { envelopesOf, withRecipient } from '#service/areas/sign/envelopes.ts';
import {
  lastLinkTo,
  type RequestOptions,
  sendRequest,
} from '#service/areas/sign/testing/sent-request.ts';
import { startSignService } from '#service/areas/sign/testing/sign-service.ts';
import { signerIn } from '#service/areas/sign/testing/signer.ts';
import { samplePerson } from '#service/sample/people.ts';
import { refused } from '#service/testing/refused.ts';

const TYPED = { kind: 'signature', method: 'type', typedText: 'Noura' } as const;
const PNG =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

/**
 * The options shape the request that is sent, such as extra fields, a file to upload or another
 * signer. The client belongs to a visitor without an account, so it gets in by a mailed link
 * alone.
 */
async function start(options?: RequestOptions) {
  const { service, change, step } = await startSignService();
  const client = signerIn(service.visitor());
  const request = await sendRequest(service, options);
  // A function rather than a value, so that an assertion sees the envelope as stored at that
  // moment and not as it was when sent.
  const current = () => envelopesOf(service).get(request.envelope.id);
  /** To the consent, by the newest link. */
  const open = async (address = request.email) => {
    // Looked up at the time of the call, because a correction sends a new invitation and may
    // change the address.
    const link = lastLinkTo(service, address);
    // The last 43 characters of the link are the part that is exchanged for a session.
    const { sessionToken } = await client.exchange(link.slice(-43));
    return { token: sessionToken, state: await client.state(sessionToken) };
  };
  const enter = async (address?: string) => {
    const { token } = await open(address);
    await client.consent(token, DISCLOSURE_VERSION);
    return token;
  };
  return { ...request, service, change, step, client, current, open, enter };
}

test('an adoption signs what is required; any other place is signed by its own press', async () => {
  // Added beside the signature field that the request already has, which is required.
  const waiver = { id: 'waiver', type: 'signature', required: false } as const;
  const { client, enter, service, current, envelope } = await start({ fields: [waiver] });
  const token = await enter();
  // Without an adopted signature there is nothing to place, so the press is refused.
  await refused(client.setField(token, 'waiver', 'true'), 'SIGN_FIELD_INVALID');
  // Takes anything with fields, so it reads the answers to the client as well as the stored
  // envelope.
  const signedIn = ({ fields }: { fields: { id: string; signed: boolean }[] }) =>
    fields.filter(({ signed }) => signed).map(({ id }) => id);
  const required = envelope.fields[0]?.id ?? '';
  expect(signedIn(await client.adoptSignature(token, TYPED))).toEqual([required]);
  expect(signedIn(await client.setField(token, 'waiver', 'true'))).toContain('waiver');
  expect(signedIn(await client.setField(token, 'waiver', 'false'))).toEqual([required]);
  // The optional place could be cleared again above, but a required signature cannot be withdrawn.
  await refused(client.setField(token, required, 'false'), 'SIGN_FIELD_INVALID');
  await client.finish(token);
  // A press after finishing raises no error but must leave no trace: the stored envelope still
  // lists the required field alone as signed.
  await client.setField(token, 'waiver', 'true');
  await service.clock.advance(0);
  expect(current().status).toBe('completed');
  expect(signedIn(current())).toEqual([required]);
});

test('an uploaded file is sealed with the rest', async () => {
  const { service, client, change, enter, current, envelope } = await start({ file: 'Passport' });
  const token = await enter();
  // The `file` option given to `start` makes one attachment request, whose id the upload has to
  // name.
  const requestId = envelope.attachmentRequests[0]?.id ?? '';
  await client.uploadAttachment(token, requestId, { name: 'passport.png', base64: PNG });
  await client.adoptSignature(token, TYPED);
  await client.finish(token);
  await service.clock.advance(0);
  expect(evidenceOf(service, current())).toMatchObject({ sealValid: true });

  // Swaps the bytes behind the upload directly in the store and leaves its other details alone.
  // The evidence has to notice this from the content.
  await change(() => {
    const content = service.bytes.keep(Buffer.from('another passport'));
    const attachmentRequests = current().attachmentRequests.map((request) => ({
      ...request,
      uploaded: request.uploaded && { ...request.uploaded, content },
    }));
    envelopesOf(service).update(envelope.id, { attachmentRequests });
  });
  expect(evidenceOf(service, current())).toMatchObject({ sealValid: false });
});

test('another person at the same address consents anew, and the history names who put them there', async () => {
  const { service, enter, open, envelope, email } = await start();
  // Consent is given once before the correction, so that being asked for it again below shows that
  // it did not pass to Mary.
  await enter();
  const owner = (await service.signIn('owner')).calls<AgreementCalls>();
  // `seen` carries the address that the sender's dialog showed. It stays at the first address
  // throughout, which is what makes the last correction of this test stale.
  const correct = (name: string, address: string) =>
    owner('POST sign/envelopes/:id/correct')(
      envelope.id,
      {
        ...{ recipientId: envelope.recipients[0]?.id ?? '', name, email: address },
        reason: 'His wife signs',
      },
      { seen: { email } },
    );
  await correct('Mary', email);
  expect((await open()).state.step).toBe('consent');
  const by = samplePerson('owner').name;
  // The correction and the new invitation bear the owner's name, while the delivery, which no
  // person performs, must not.
  expect(historyOf(service, envelope.id).slice(-3)).toMatchObject([
    { type: 'recipient.corrected', recipientName: 'Mary', summary: { by } },
    { type: 'invitation.sent', recipientName: 'Mary', summary: { by } },
    {
      type: 'invitation.delivered',
      recipientName: 'Mary',
      summary: expect.not.objectContaining({ by }),
    },
  ]);

  await correct('Mary', 'mary@outside.example');
  // From a dialog that still shows the address before.
  await refused(correct('Dr Mary', email), 'VERSION_CONFLICT');
});

test('whoever replaces a signer is not named as them; what else was filled in stays', async () => {
  // Builds a field that the sender has filled in and locked; the last field below is unlocked
  // again, so the signer could change it.
  const filled = (type: SignFieldType, value: string, label = '') => ({
    ...{ type, value, label, locked: true },
  });
  const { service, current, enter, envelope } = await start({
    signer: { email: 'bounce@outside.example' },
    fields: [
      filled('full_name', 'Noura  Saleh'),
      filled('email', 'bounce@outside.example'),
      filled('text', 'Director', 'Job title'),
      filled('number', '900', 'Fee'),
      { ...filled('text', 'May', 'Start'), locked: false },
    ],
  });
  const owner = (await service.signIn('owner')).calls<AgreementCalls>();
  const correct = (name: string, email: string) =>
    owner('POST sign/envelopes/:id/correct')(envelope.id, {
      ...{ recipientId: envelope.recipients[0]?.id ?? '', name, email, reason: 'Left' },
    });
  // Lists the values still present, in field order; a cleared field drops out.
  const kept = () => current().fields.flatMap(({ value }) => value ?? []);
  // A new address for the same name clears the email field. The name is stored with two spaces and
  // survives, so spacing does not make it another name.
  await correct('Noura Saleh', 'noura@outside.example');
  expect(kept()).toEqual(['Noura  Saleh', 'Director', '900', 'May']);
  // Now the name differs and the address does not, so the full name is cleared and the rest stays.
  await correct('Nora Saleh', 'noura@outside.example');
  expect(kept()).toEqual(['Director', '900', 'May']);
  // From here on, it may be her own entry.
  await enter('noura@outside.example');
  // After the signer has been in, another person takes over both name and address. The unlocked
  // “May” could be her entry and goes, as does her job title; the locked fee stays.
  await correct('Eve Moss', 'eve@outside.example');
  expect(kept()).toEqual(['900']);
});

// The first row puts a different person in place, so the title is cleared. In the second the names
// differ in letter case alone, which counts as the same person and keeps “Director”. Neither name
// uses Latin letters, so the comparison has to work for other scripts too.
test.each([
  { first: '王伟', next: '李娜', title: null },
  { first: 'ИВАН ПЕТРОВ', next: 'Иван Петров', title: 'Director' },
])('at the same address, $next in place of $first signs as $title', async (row) => {
  const { service, current, envelope, email } = await start({
    signer: { name: row.first },
    fields: [{ type: 'title', value: 'Director', locked: true }],
  });
  const owner = (await service.signIn('owner')).calls<AgreementCalls>();
  const recipientId = envelope.recipients[0]?.id ?? '';
  const correction = { recipientId, name: row.next, email, reason: 'So it is right' };
  await owner('POST sign/envelopes/:id/correct')(envelope.id, correction, { seen: { email } });
  expect(current().fields.find(({ type }) => type === 'title')?.value).toBe(row.title);
});

test('a witness cannot hand their part to the signer', async () => {
  const { service, change, draft, step } = await startSignService();
  const made = await draft([{ name: 'ann' }, { name: 'wes', role: 'witness' }]);
  const [ann, wes] = made.recipients.map(({ id }) => id);
  if (!ann || !wes) throw new Error('The draft is empty.');
  // Ties the witness to Ann and permits delegation by changing the draft itself, before it is
  // sent.
  const witnessed = withRecipient({ ...made, allowDelegation: true }, wes, { witnessFor: ann });
  await change(() => envelopesOf(service).save(witnessed));
  await step(made.id, { kind: 'send' });
  await step(made.id, { kind: 'finish', recipientId: ann });
  const client = signerIn(service.visitor());
  const link = lastLinkTo(service, 'wes@outside.example');
  const { sessionToken } = await client.exchange(link.slice(-43));
  await client.consent(sessionToken, DISCLOSURE_VERSION);
  // The capital letter checks that addresses are compared without regard to case. The second
  // attempt keeps the name Ann and passes with another address, so it is the address that decides.
  const successor = { name: 'Ann', email: 'Ann@outside.example', reason: 'On leave' };
  await refused(client.delegate(sessionToken, successor), 'SIGN_WITNESS_IS_SIGNER');
  await client.delegate(sessionToken, { ...successor, email: 'cara@outside.example' });
});

test('who signed in person is sent a link to the signed copy', async () => {
  const signer = { inPerson: true, hostUserId: samplePerson('owner').accountId };
  const { service, step, client, current, open, email, envelope } = await start({ signer });
  // Signing in person needs no mailed link, and `lastLinkTo` answers with an empty string when
  // there is none.
  expect(lastLinkTo(service, email)).toBe('');
  await step(envelope.id, { kind: 'finish', recipientId: envelope.recipients[0]?.id ?? '' });
  await service.clock.advance(0);
  // The link found now was sent after completion, and leads straight to the finished step with its
  // download.
  const { token, state } = await open();
  expect(state).toMatchObject({ step: 'done', completedDownload: true });
  const answer = await client.document(token, current().documents[0]?.id ?? '');
  expect(answer.headers.get('Content-Type')).toBe('application/pdf');
});
