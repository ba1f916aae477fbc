/*
 * Walks through the signing ceremony as an outside visitor would, against a started service whose
 * clock the tests move by hand. start sends one request, opens its link and returns the client,
 * the session token and shortcuts; a test then takes steps and checks refusal codes, session views
 * and stored envelopes. Pauses, locks and expiries depend on the time advanced so far, so calls
 * within a test cannot be reordered freely. The test of address and browser runs a real server
 * instead, because it needs a true connection.
 */
import { PDFDocument } from '@cantoo/pdf-lib';
import { expect, onTestFinished, test } from 'vitest';
import { DISCLOSURE_VERSION } from '#contracts/sign/ceremony.ts';
import type { EnvelopeCalls } from '#contracts/sign/envelope-calls.ts';
import type { FilledField } from '#contracts/sign/sign.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { certificateOf } from '#service/areas/sign/agreements/certificate.ts';
import { emptyField } from '#service/areas/sign/envelope/drafts.ts';
import { historyOf } from '#service/areas/sign/envelope/history.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import { verificationSettings } from '#service/areas/sign/sign-settings.ts';
import { openPdf } from '#service/areas/sign/testing/open-pdf.ts';
import {
  addPublicLink,
  lastCodeTo,
  lastLinkTo,
  type RequestOptions,
  sendRequest,
} from '#service/areas/sign/testing/sent-request.ts';
import { startSignService } from '#service/areas/sign/testing/sign-service.ts';
import { signerIn } from '#service/areas/sign/testing/signer.ts';
import { channelsOf } from '#service/areas/support/setup-records.ts';
import { HOUR_MS, MINUTE_MS } from '#service/frame/clock.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { endAllSessions } from '#service/frame/sessions.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startServer } from '#service/server.ts';
import { temporaryDirectory } from '#service/testing/data-directory.ts';
import { refused } from '#service/testing/refused.ts';
import { TestClient } from '#service/testing/test-client.ts';
import { COMPANY } from '#service/testing/test-service.ts';

const TYPED = { kind: 'signature', method: 'type', typedText: 'Noura' } as const;
/**
 * Used whole as an image that is accepted, and cut to 64 characters as one that is refused.
 */
const PNG =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

/**
 * Gives a code that is sure to be wrong, even when the real one happens to be 000000.
 */
const otherThan = (code: string) => (code === '000000' ? '000001' : '000000');

/**
 * Starts a service of its own for each call, so counts and limits do not leak between tests. The
 * signer has opened the link but passed no gate yet.
 */
async function start(options?: RequestOptions) {
  const { service, step } = await startSignService();
  const client = signerIn(service.visitor());
  // The token is the last 43 characters of the link.
  const open = async (link: string) => (await client.exchange(link.slice(-43))).sessionToken;
  const request = await sendRequest(service, options);
  const token = await open(request.link);
  // Consents in the first session unless another token is given, as tests with a second session
  // do.
  const agree = (session = token) => client.consent(session, DISCLOSURE_VERSION);
  return { service, step, client, open, token, agree, ...request };
}

test('wrong access codes lock the person, whichever session they come from', async () => {
  const signer = { accessCodeHash: hashPassword('palm-7') };
  const { service, client, open, token, link, envelope, agree } = await start({ signer });
  // Before the gate the session can be read, but it shows neither documents nor fields.
  expect(await client.state(token)).toMatchObject({ documents: [], fields: [] });
  await refused(
    client.document(token, envelope.documents[0]?.id ?? ''),
    'SIGN_ACCESS_CODE_REQUIRED',
  );
  await refused(agree(), 'SIGN_ACCESS_CODE_REQUIRED');

  // Four wrong tries are told apart from the fifth, which already answers with the lock.
  for (let wrong = 1; wrong < 5; wrong++)
    await refused(client.accessCode(token, 'cedar'), 'SIGN_ACCESS_CODE_INVALID');
  await refused(client.accessCode(token, 'cedar'), 'SIGN_ACCESS_CODE_LOCKED');
  // A new session from the same link is no way round the lock: the right code is refused there
  // too, since the count belongs to the person.
  const second = await open(link);
  await refused(client.accessCode(second, 'palm-7'), 'SIGN_ACCESS_CODE_LOCKED');

  await service.clock.advance(15 * MINUTE_MS);
  // Spaces around the code do not matter, though the hash was made without them.
  expect((await client.accessCode(second, ' palm-7 ')).step).toBe('consent');
  // The lock is shared but the passing is not: the first session still has to enter the code.
  expect((await client.state(token)).step).toBe('access_code');
});

test('a one-time code has a pause, five tries, ten minutes, and a phone six an hour', async () => {
  const phone = '+447700900123';
  const { service, client, token } = await start({ signer: { authMethod: 'sms_otp', phone } });
  // Moves the clock first and then asks, and returns the last code that reached the phone, whether
  // or not this call sent one.
  const ask = async (afterMs: number) => {
    await service.clock.advance(afterMs);
    await client.requestOtp(token);
    return lastCodeTo(service, phone);
  };
  const first = await ask(0);
  // One millisecond short of a minute the pause still holds, so the last code sent is the first
  // one.
  expect(await ask(MINUTE_MS - 1)).toBe(first);
  for (let wrong = 1; wrong < 5; wrong++)
    await refused(client.verifyOtp(token, otherThan(first)), 'SIGN_OTP_INVALID');
  await refused(client.verifyOtp(token, otherThan(first)), 'SIGN_OTP_LOCKED');
  // Five wrong tries use the code up; the right digits no longer help.
  await refused(client.verifyOtp(token, first), 'SIGN_OTP_LOCKED');

  // The one millisecond completes the minute since the first code, 59,999 + 1, and a new code is
  // sent.
  const second = await ask(1);
  // Ten full minutes are already too long; the code is valid only for less than that.
  await service.clock.advance(10 * MINUTE_MS);
  await refused(client.verifyOtp(token, second), 'SIGN_OTP_EXPIRED');
  // These are the third to sixth codes. With the two before them the phone has had six in about
  // fifteen minutes, so the next request is refused.
  for (let sent = 3; sent <= 6; sent++) await ask(MINUTE_MS);
  await refused(ask(MINUTE_MS), 'SIGN_PHONE_LIMIT');
  // The phone limit stops further codes but leaves the last one valid: the sixth is a minute old
  // and still passes.
  expect((await client.verifyOtp(token, lastCodeTo(service, phone))).step).toBe('consent');
});

test('new codes give no end of guesses', async () => {
  const { service, client, open, token, link, email } = await start({
    signer: { authMethod: 'email_otp' },
  });
  const ask = async (session = token) => {
    await service.clock.advance(MINUTE_MS);
    await client.requestOtp(session);
    return lastCodeTo(service, email);
  };
  // Three codes with five wrong tries each make fifteen guesses. After them even the right digits
  // of a fourth code are refused, so asking for new codes does not buy guesses without end.
  for (let code = 1; code <= 3; code++) {
    const wrong = otherThan(await ask());
    // No particular refusal is expected here, because the answer changes from a wrong code to a
    // locked one within the five tries.
    for (let tries = 1; tries <= 5; tries++)
      await expect(client.verifyOtp(token, wrong)).rejects.toThrow();
  }
  await refused(client.verifyOtp(token, await ask()), 'RATE_LIMITED');
  await service.clock.advance(HOUR_MS);
  // The hour that lifts the limit has also ended the first session, so the link is opened again.
  const later = await open(link);
  expect((await client.verifyOtp(later, await ask(later))).step).toBe('consent');
});

test('WhatsApp brings the chosen templates with their fields filled, and nothing without them', async () => {
  const { service, client, open } = await start();
  const phone = '+447700900123';
  const messages = () => outboxIn(service).filter(({ to }) => to === phone);
  // Saves settings with the given template for codes, sends a fresh request over WhatsApp and asks
  // for a code. It returns how the link and the code fared, in that order.
  const askFor = async (codeTemplate: string) => {
    const whatsapp = {
      channelId: channelsOf(service).where({ channelType: 'whatsapp' })[0]?.id ?? '',
      otpTemplate: { name: codeTemplate, language: 'ar' },
      linkTemplate: { name: 'sign_link', language: 'en' },
    };
    const settings = { ...verificationSettings.of(service), whatsapp };
    await service.store.transaction(() => verificationSettings.save(service, settings));
    // The title contains {link} itself. The message expected below shows it unchanged, so a title
    // is not searched for placeholders.
    const { envelope, link } = await sendRequest(service, {
      signer: { authMethod: 'whatsapp_otp', linkChannel: 'whatsapp', phone },
      envelope: { title: 'Lease {link}' },
    });
    const { authentication } = await client.requestOtp(await open(link));
    const [recipient] = envelopesOf(service).get(envelope.id).recipients;
    return { link, states: [recipient?.phoneDelivery?.state, authentication.otp.delivery] };
  };

  const { link, states } = await askFor('sign_code');
  expect(states).toEqual(['sent', 'sent']);
  // The newest message stands first: the code, asked for after the link was opened, comes before
  // the link. The code is in Arabic and the link in English, following the language of each
  // template.
  expect(messages().map(({ text }) => text)).toEqual([
    expect.stringMatching(/^رمز التحقق هو \d{6}\./),
    `Cedar & Palm sent you “Lease {link}”. Review it here: ${link}`,
  ]);
  // With the link's template chosen for codes, neither message goes out. The outbox still holds
  // the two from before.
  expect((await askFor('sign_link')).states).toEqual(['unavailable', 'failed']);
  expect(messages()).toHaveLength(2);
});

test('the service checks values, keeps one radio of a group and refuses an early finish', async () => {
  // These fields come after the signature and date fields that the request already has, which is
  // why the date is found at index 1 below.
  const { service, client, token, agree, envelope } = await start({
    fields: [
      { id: 'yes', type: 'radio', groupKey: 'g' },
      { id: 'no', type: 'radio', groupKey: 'g' },
      { id: 'count', type: 'number', validation: { max: 20 } },
      { id: 'size', type: 'dropdown', options: ['S'], required: false },
      { id: 'price', type: 'text', value: '900', locked: true },
      { id: 'remote', type: 'checkbox', value: 'false', locked: true },
      { id: 'note', type: 'text', required: false },
    ],
  });
  expect((await agree()).progress).toEqual({ requiredDone: 2, requiredTotal: 5 });
  // Each row breaks one rule: not a number, above the maximum of 20, letters that are not
  // accepted, an option not on the list, a locked field, and a date the signer may not set,
  // although it is well formed.
  for (const [id, value, code] of [
    ['count', 'ten', 'SIGN_FIELD_NUMBER'],
    ['count', '21', 'SIGN_FIELD_RANGE'],
    ['note', '王小明', 'SIGN_FIELD_LETTERS'],
    ['size', 'XL', 'SIGN_FIELD_INVALID'],
    ['price', '1', 'SIGN_FIELD_LOCKED'],
    [envelope.fields[1]?.id ?? '', '2001-01-01', 'SIGN_FIELD_INVALID'],
  ] as const)
    await refused(client.setField(token, id, value), code);
  const cutOff = { kind: 'signature', method: 'draw', pngBase64: PNG.slice(0, 64) } as const;
  await refused(client.adoptSignature(token, cutOff), 'SIGN_SIGNATURE_IMAGE');

  // The counterpart to the refused letters above: Latin with a cedilla and Arabic with its own
  // comma are accepted in one value.
  await client.setField(token, 'note', 'Şahin، شركة');
  await client.setField(token, 'yes', 'true');
  // Choosing the second radio of group g clears the first, which is why the values below have
  // 'false' before 'true'.
  await client.setField(token, 'no', 'true');
  await client.setField(token, 'count', '12');
  // Only the signature is missing now, as finishing succeeds once it has been adopted.
  await refused(client.finish(token), 'SIGN_REQUIRED_FIELDS');
  await client.adoptSignature(token, { ...cutOff, pngBase64: PNG });
  await client.finish(token);
  // Time stands still, but work already due gets its turn. The second finish does nothing new and
  // reports the envelope as completed.
  await service.clock.advance(0);
  expect(await client.finish(token)).toMatchObject({ envelope: { status: 'completed' } });
  const values = envelopesOf(service)
    .get(envelope.id)
    .fields.map(({ value }) => value);
  const date = expect.stringMatching(/^\d{4}-\d\d-\d\d$/);
  // In field order: the signature holds no value, the date was set by the service, the radios
  // follow, then 12, the untouched dropdown, and the two locked values as the sender left them.
  expect(values).toEqual([
    ...[null, date, 'false', 'true', '12', null, '900', 'false', 'Şahin، شركة'],
  ]);
});

test('fields are filled from the first page to the last, however they were placed', async () => {
  // Listed out of reading order. The page decides before the height, so y 0.1 on page 1 comes
  // last, and at equal height the smaller x comes first.
  const fields = [
    { label: 'last', page: 1, y: 0.1 },
    { label: 'right', x: 0.6, y: 0.02 },
    { label: 'left', x: 0.1, y: 0.02 },
  ];
  const { agree } = await start({ fields });
  // The request's own fields have no label and are dropped, leaving the three placed here.
  const labels = (await agree()).fields.map(({ label }) => label).filter(Boolean);
  expect(labels).toEqual(['left', 'right', 'last']);
});

test('a session reaches only what is its own, and only while it and its request live', async () => {
  const { service, step, client, open, token, agree, envelope, link } = await start({
    fields: [{ id: 'theirs', type: 'text', recipientId: 'somebody else' }],
  });
  // Only the two fields of the request itself are shown; the one of another recipient is not.
  expect((await agree()).fields).toHaveLength(2);
  // Answers as if the field did not exist, which gives away nothing about other people's fields.
  // The document of another request is treated alike.
  await refused(client.setField(token, 'theirs', 'x'), 'NOT_FOUND');
  const other = await sendRequest(service);
  await refused(client.document(token, other.envelope.documents[0]?.id ?? ''), 'NOT_FOUND');

  // Thirty minutes end the session but not the link, which opens a second one.
  await service.clock.advance(30 * MINUTE_MS);
  await refused(client.state(token), 'SIGN_SESSION_INVALID');
  const second = await open(link);
  await step(envelope.id, { kind: 'void', reason: 'Sent in error' });
  // Voiding the request reaches a session that is already open as well as the link.
  await refused(client.finish(second), 'SIGN_ENVELOPE_VOIDED');
  await refused(open(link), 'SIGN_ENVELOPE_VOIDED');
});

test('the history and the certificate name the signer’s true address and browser', async () => {
  // Port 0 lets the system choose a free port, so runs side by side do not collide.
  const { service, origin, close } = await startServer({
    port: 0,
    dataDirectory: temporaryDirectory(),
    samplePassword: SAMPLE_PASSWORD,
    serveWeb: (_request, response) => response.end(),
  });
  onTestFinished(close);
  const browser = new TestClient({ origin, fetch });
  browser.headers.set('User-Agent', 'Browser of Noura');
  // The client claims a different address in three common proxy headers. The history must show the
  // address of the connection all the same.
  for (const header of ['Forwarded', 'X-Forwarded-For', 'X-Real-IP'])
    browser.headers.set(header, '198.51.100.7');
  const client = signerIn(browser);
  const { envelope, link } = await sendRequest(service, { file: 'Passport' });
  const { sessionToken } = await client.exchange(link.slice(-43));
  await client.consent(sessionToken, DISCLOSURE_VERSION);
  const passport = { name: 'passport.png', base64: PNG };
  await client.uploadAttachment(sessionToken, envelope.attachmentRequests[0]?.id ?? '', passport);
  await client.adoptSignature(sessionToken, TYPED);
  await client.finish(sessionToken);

  const company = { ...service, organizationId: SAMPLE_COMPANY_ID };
  const current = () => envelopesOf(company).get(envelope.id);
  // Completion comes some time after the answer to finish, and this server has no clock for the
  // test to move, so the status is polled.
  await expect.poll(() => current().status).toBe('completed');
  // Keeps the events that carry an address, which leaves out those not done from the signer's
  // browser.
  const deeds = historyOf(company, envelope.id).filter(({ summary }) => summary.ipAddress);
  expect(deeds.map(({ type }) => type)).toEqual([
    'recipient.consented',
    'recipient.viewed',
    'attachment.uploaded',
    'recipient.signed',
  ]);
  const device = { ipAddress: '127.0.0.1', browser: 'Browser of Noura' };
  for (const { summary } of deeds) expect(summary).toMatchObject(device);

  // Reads the text of the first page, where address and browser must be printed just as the
  // history has them.
  const opening = openPdf(await certificateOf(company, current()));
  const { items } = await (await (await opening.promise).getPage(1)).getTextContent();
  const lines = items.flatMap((item) => ('str' in item ? item.str : []));
  expect(lines).toEqual(expect.arrayContaining(['IP 127.0.0.1', 'Browser of Noura']));
  await opening.destroy();
});

test('whoever signs later reads what was entered before, and so does the sender', async () => {
  const { service, draft, step, change } = await startSignService();
  const client = signerIn(service.visitor());
  // The three take part one after the other: signer, signer, approver. The later ones get their
  // link only when their turn comes, so the steps below must keep this order.
  const { id, recipients, documents, fields } = await draft([
    { name: 'ann' },
    { name: 'ben', routingOrder: 2 },
    { name: 'cara', role: 'approver', routingOrder: 3 },
  ]);
  const [ann, ben, cara] = recipients.map((one) => one.id);
  const documentId = documents[0]?.id ?? '';
  const [first] = fields;
  if (!first || !ann || !ben || !cara) throw new Error('The draft is empty.');
  // Copies the shape of an existing field and names the row after its height, so that 'row 0.7'
  // can be filled later on. Different heights keep the entries from covering each other.
  const row = (recipientId: string, y: number, entry: Partial<FilledField>) => ({
    ...emptyField({ ...first, id: `row ${y}`, type: 'text', recipientId, y, height: 0.02 }),
    ...entry,
  });
  // One row is left for the first signer to fill, one is fixed by the sender for the second, and
  // one is only proposed to the second.
  const rows = [
    row(ann, 0.7, { required: true }),
    row(ben, 0.75, { value: 'Salary 900', locked: true }),
    row(ben, 0.8, { value: 'Only proposed' }),
  ];
  // The rows are written straight into the stored draft, before it is sent.
  await change(() => envelopesOf(service).update(id, { fields: [...fields, ...rows] }));
  await step(id, { kind: 'send' });

  const owner = await service.signIn('owner');
  // Picks the test's own entries out of the page text by their first word, so the rest of the
  // document does not matter.
  const entriesIn = async (answer: Response) => {
    const opening = openPdf(new Uint8Array(await answer.arrayBuffer()));
    const { items } = await (await (await opening.promise).getPage(1)).getTextContent();
    await opening.destroy();
    const texts = items.map((item) => ('str' in item ? item.str : ''));
    return texts.filter((text) => /^(Price|Salary|Only|Ann)/.test(text));
  };
  // Opens the latest link sent to this person, consents, and reads the document as it is drawn for
  // them.
  const shownTo = async (name: string) => {
    const link = lastLinkTo(service, `${name}@outside.example`);
    const { sessionToken } = await client.exchange(link.slice(-43));
    await client.consent(sessionToken, DISCLOSURE_VERSION);
    return {
      sessionToken,
      entries: await entriesIn(await client.document(sessionToken, documentId)),
    };
  };
  const sender = async () =>
    entriesIn(await owner.answer(`${COMPANY}/sign/envelopes/${id}/documents/${documentId}/final`));

  const { sessionToken, entries } = await shownTo('ann');
  // The locked salary counts as settled and is shown at once. The proposed value is not, since its
  // recipient may still change it.
  expect(entries).toEqual(['Salary 900']);
  await client.setField(sessionToken, 'row 0.7', 'Price 90,000');
  await client.adoptSignature(sessionToken, { ...TYPED, typedText: 'Ann' });
  // What the first signer has entered stays out of the sender's copy until they finish.
  expect(await sender()).toEqual(['Salary 900']);
  await client.finish(sessionToken);
  // The second signer sees the entries of the first, but not the two rows of their own: these are
  // left out of the document drawn for them. Sorting makes the order on the page irrelevant.
  expect((await shownTo('ben')).entries.sort()).toEqual(['Ann', 'Price 90,000']);
  expect((await sender()).sort()).toEqual(['Ann', 'Price 90,000', 'Salary 900']);
  // By finishing, the second signer adopts the proposed text, and from here on it is drawn for the
  // others.
  await step(id, { kind: 'finish', recipientId: ben });
  const all = ['Ann', 'Only proposed', 'Price 90,000', 'Salary 900'];
  expect((await shownTo('cara')).entries.sort()).toEqual(all);
  // A refusal by the approver takes nothing away from what the others had entered.
  await step(id, { kind: 'decline', recipientId: cara, reason: 'Too dear' });
  expect((await sender()).sort()).toEqual(all);
});

test('a member’s session ends with their sign-in', async () => {
  const { service, client } = await start();
  const { accountId: userId, name, email } = samplePerson('manager');
  // The recipient is tied to an account, so the member can begin a session from inside the
  // application without a link.
  const { envelope } = await sendRequest(service, { signer: { userId, name, email } });
  const member = (await service.signIn('manager')).calls<EnvelopeCalls>();
  const begin = member('POST sign/envelopes/:id/recipients/:recipientId/session');
  const { sessionToken } = await begin(envelope.id, envelope.recipients[0]?.id ?? '');
  expect((await client.state(sessionToken)).step).toBe('consent');
  // Ends the member's sign-ins only; the signing session is not touched directly and must fail as
  // a result.
  await service.store.transaction(() => endAllSessions(service, userId));
  await refused(client.state(sessionToken), 'SIGN_SESSION_INVALID');
});

test('wrong codes sent all at once still get five tries', async () => {
  const { client, token } = await start({ signer: { accessCodeHash: hashPassword('palm-7') } });
  // Each refusal is turned into a value, so that Promise.all waits for all eight instead of
  // stopping at the first.
  const tries = Array.from({ length: 8 }, () => client.accessCode(token, 'cedar').catch((e) => e));
  const counted = (await Promise.all(tries)).filter(({ code }) => code.endsWith('_INVALID'));
  // The fifth try answers with the lock and those after it do too, so four are left. If tries
  // running together read the same count, there would be more.
  expect(counted).toHaveLength(4);
});

test('a requested file is judged by its content, and needed to finish', async () => {
  const { client, token, agree, envelope } = await start({ file: 'Passport' });
  const requestId = envelope.attachmentRequests[0]?.id ?? '';
  // The name says PDF each time, so differences in the answers can come only from the content.
  const upload = (base64: string) =>
    client.uploadAttachment(token, requestId, { name: 'passport.pdf', base64 });
  await agree();
  await client.adoptSignature(token, TYPED);
  const pdf = await PDFDocument.create();
  pdf.addPage();
  // Saved before the script is added, which gives the same document once without and once with
  // active content.
  const plain = await pdf.saveAsBase64();
  pdf.addJavaScript('greet', 'app.alert(1)');
  await refused(upload(await pdf.saveAsBase64()), 'SIGN_ATTACHMENT_ACTIVE_CONTENT');
  await refused(upload(btoa('<html>')), 'SIGN_ATTACHMENT_TYPE');
  // The start of a real PDF is recognised as one, but it is cut short and refused as malformed.
  await refused(upload(plain.slice(0, 200)), 'SIGN_ATTACHMENT_MALFORMED');

  const { identity } = await upload(plain);
  // Removing the upload leaves the request unanswered again, and finishing is refused although the
  // signature is there.
  await client.removeAttachment(token, identity.attachments[0]?.uploaded?.id ?? '');
  await refused(client.finish(token), 'SIGN_REQUIRED_ATTACHMENTS');
  // An image is accepted under a name ending in pdf: the name does not decide.
  await upload(PNG);
  expect((await client.finish(token)).step).toBe('done');
});

test('who assigns their part loses it, and the new signer starts afresh', async () => {
  const { service, client, open, token, agree, link, email } = await start({
    envelope: { allowDelegation: true },
  });
  await agree();
  // Adopted before the part is handed on, to show below that the signature does not pass to the
  // successor.
  await client.adoptSignature(token, TYPED);
  const successor = { name: 'Faris', email: 'faris@outside.example', reason: 'On leave' };
  await refused(client.delegate(token, { ...successor, email }), 'SIGN_DELEGATION_SELF');
  await client.delegate(token, successor);
  await refused(open(link), 'SIGN_LINK_HANDED_ON');
  // The part has ended, so declining has no effect and the answer only says that it was delegated.
  expect(await client.decline(token, '')).toMatchObject({
    step: 'delegated',
    recipient: { email },
  });

  // The successor gets a link of their own and must consent anew. Nothing counts as done yet, and
  // the session names the person who handed the part on.
  const second = await open(lastLinkTo(service, successor.email));
  expect((await client.state(second)).step).toBe('consent');
  expect(await agree(second)).toMatchObject({
    progress: { requiredDone: 0 },
    identity: { delegation: { delegatedFrom: 'Noura Saleh' } },
  });
});

test('a public link makes one agreement for a confirmed address, until it is full', async () => {
  const { service, client } = await start();
  const slug = await addPublicLink(service, { maxSubmissions: 1 });
  // Asks for a code at the public link and returns the request id with it, the two values that
  // publicVerify needs.
  const begin = async (email: string) => {
    const { requestId } = await client.publicStart(slug, email);
    return [requestId, lastCodeTo(service, email)] as const;
  };
  // Compared again after the wrong code and at the end, to show that only a confirmed address
  // creates an envelope.
  const before = envelopesOf(service).count();
  // Three starts for one address are allowed and the fourth is refused; an hour later the address
  // may start again.
  for (let times = 0; times < 3; times++) await begin('a@outside.example');
  await refused(begin('a@outside.example'), 'SIGN_PUBLIC_RATE_LIMITED');
  await service.clock.advance(HOUR_MS);

  const [requestId, code] = await begin('a@outside.example');
  // Begun while the single place is still free, so that its valid code meets a link that has
  // filled up in the meantime.
  const late = await begin('b@outside.example');
  await refused(client.publicVerify(slug, requestId, otherThan(code)), 'SIGN_OTP_INVALID');
  expect(envelopesOf(service).count()).toBe(before);
  await client.publicVerify(slug, requestId, code);
  // Confirming twice, as after a lost answer, opens a session again but makes no second agreement:
  // the count at the end has grown by one.
  const again = await client.publicVerify(slug, requestId, code);
  expect((await client.state(again.sessionToken)).recipient.email).toBe('a@outside.example');
  await refused(client.publicVerify(slug, ...late), 'SIGN_PUBLIC_LINK_UNAVAILABLE');
  expect((await client.publicForm(slug)).state).toBe('full');
  expect(envelopesOf(service).count()).toBe(before + 1);
});
