/*
 * Runs the preparation of a request through the service's own calls, from reading a PDF to the
 * moment a signer in person gets a session. `start` gives each test a service with the owner
 * signed in, and `draft`, `step` and `change` bring a request into the state the test needs.
 * Refusals are checked by their code, often several in a row against one draft, which works
 * because a refused call leaves it unchanged. The tests of files call `readPdf` directly and need
 * no service.
 */
import { degrees, PDFDocument, PDFHexString, PDFName } from '@cantoo/pdf-lib';
import { expect, test } from 'vitest';
import type { DraftCalls } from '#contracts/sign/draft-calls.ts';
import { type Envelope, fieldToSave } from '#contracts/sign/sign.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import { readPdf } from '#service/areas/sign/pdf/read-pdf.ts';
import { resumeSigningSession } from '#service/areas/sign/sending/signing-links.ts';
import { startSignService } from '#service/areas/sign/testing/sign-service.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { matchesPassword } from '#service/frame/secrets.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { samplePdf } from '#service/sample/sample-pdf.ts';
import { refused } from '#service/testing/refused.ts';
import { COMPANY } from '#service/testing/test-service.ts';

const PDF = samplePdf('Terms');
const IDENTITY = 'PUT sign/envelopes/:id/recipients/:recipientId/identity';

/**
 * Gives order and name as one text, such as "4 ann", so that a single comparison covers both the
 * numbers and the sequence.
 */
const turns = ({ recipients }: Envelope) =>
  recipients.map(({ name, routingOrder }) => `${routingOrder} ${name}`);

/**
 * Loads the sample anew for each change, so that `PDF` stays the same for the tests after it.
 */
async function pdfWith(change: (pdf: PDFDocument) => void): Promise<Buffer> {
  const pdf = await PDFDocument.load(PDF);
  change(pdf);
  return Buffer.from(await pdf.save());
}

async function start() {
  const sign = await startSignService();
  return { ...sign, owner: (await sign.service.signIn('owner')).calls<DraftCalls>() };
}

// The size stays 400 by 600 although the page is turned on its side, and a turn of -90 is reported
// as 270.
test('a page is measured as it is cropped, before it is turned', async () => {
  const turned = await pdfWith((pdf) => {
    pdf.getPage(0).setCropBox(20, 20, 400, 600);
    pdf.getPage(0).setRotation(degrees(-90));
  });
  expect(await readPdf(turned)).toEqual([{ w: 400, h: 600, rotate: 270 }]);
});

test('a draft ends as many days from now as were chosen, at whatever hour it is read', async () => {
  const { service, draft, callsAs } = await start();
  const { id, expiresInDays } = await draft([{ name: 'ann' }]);
  const { expiresAt } = await (await callsAs('owner'))('GET sign/envelopes/:id')(id);
  // Compared to two decimals, so the result may be off by less than 0.005 days, about seven
  // minutes. That leaves room for the time the calls take, but not for an end rounded to midnight.
  const days = (Date.parse(expiresAt ?? '') - service.clock.now()) / DAY_MS;
  expect(days).toBeCloseTo(expiresInDays, 2);
});

test.each([
  ['blanks', Buffer.alloc(5000)],
  ['the rest of a web page', Buffer.from(`<p>${'x'.repeat(5000)}</p>`)],
])('%s after its end are no fault of a file', async (_what, rest) => {
  expect(await readPdf(Buffer.concat([PDF, rest]))).toHaveLength(1);
});

// Each row has the end of the error code, a name, and a function that makes the bytes, so that a
// file is built when its own test runs. The row with 500 added pages reaches 501 because the
// sample already has one.
test.each([
  ['MALFORMED', 'no PDF', async () => Buffer.from('<html>')],
  ['MALFORMED', 'junk between its marks', async () => Buffer.from('%PDF-1.4 junk %%EOF')],
  ['MALFORMED', 'cut off', async () => PDF.subarray(0, PDF.length - 40)],
  [
    'MALFORMED',
    'cut off in a later change',
    async () => Buffer.concat([PDF, Buffer.from('9 0 obj\n<</Type/Page')]),
  ],
  [
    'MALFORMED',
    'damaged, so that a page is lost',
    () => pdfWith((pdf) => pdf.context.delete(pdf.addPage().ref)),
  ],
  [
    'MALFORMED',
    'not to be drawn on',
    () => pdfWith((pdf) => pdf.getPage(0).node.set(PDFName.of('Annots'), PDFName.of('None'))),
  ],
  [
    'LETTERS',
    'filled in with letters that no font of ours has, and left to be drawn',
    () =>
      pdfWith((pdf) => {
        const Contents = PDFHexString.fromText('王小明');
        // Has `Contents` but no picture, so a program that shows it must draw the letters itself,
        // and here no font has them.
        const comment = pdf.context.obj({ Subtype: 'FreeText', Rect: [0, 0, 90, 20], Contents });
        pdf.getPage(0).node.addAnnot(pdf.context.register(comment));
      }),
  ],
  ['TOO_LARGE', 'too large', async () => Buffer.concat([PDF, Buffer.alloc(10_485_760)])],
  ['ENCRYPTED', 'protected', () => pdfWith((pdf) => pdf.encrypt({ ownerPassword: 'secret' }))],
  [
    'TOO_MANY_PAGES',
    '501 pages long',
    () => pdfWith((pdf) => Array.from({ length: 500 }, () => pdf.addPage())),
  ],
])('%s: a file that is %s', async (fault, _what, content) => {
  // The fault completes the code: `LETTERS` expects `SIGN_PDF_LETTERS`.
  await refused(readPdf(await content()), `SIGN_PDF_${fault}`);
});

test('a company file starts a request only for who may read it, and is marked once sent', async () => {
  const { service, owner } = await start();
  const colleague = (await service.signIn('manager')).calls<DraftCalls>();
  const create = 'POST sign/envelopes';
  // The answer is the one for a file that does not exist, so the colleague does not learn that it
  // does.
  await refused(colleague(create)({ title: 'T', fileId: sampleId('file salaries') }), 'NOT_FOUND');

  const fileId = sampleId('file survey');
  const { id } = (await owner(create)({ title: 'Survey', fileId })).envelope;
  const viewer = { role: 'viewer', name: 'Vera', email: 'vera@outside.example' } as const;
  // Adding the viewer has moved the version on, which is why 1 is refused as outdated two lines
  // further down.
  const { version } = (await owner('POST sign/envelopes/:id/recipients')(id, viewer)).envelope;
  // The version is right here, so the refusal is about the caller alone.
  await refused(colleague('POST sign/envelopes/:id/send')(id, { version }), 'NOT_FOUND');
  await refused(owner('POST sign/envelopes/:id/send')(id, { version: 1 }), 'VERSION_CONFLICT');
  await owner('POST sign/envelopes/:id/send')(id, { version });
  // Once sent, the request takes no more recipients, even from its owner.
  await refused(owner('POST sign/envelopes/:id/recipients')(id, viewer), 'SIGN_NOT_DRAFT');

  const sent = { fileId, status: 'sent' };
  // The same status is looked for twice: the owner sees it, while the colleague, who cannot open
  // the request, does not.
  expect((await owner('GET sign/file-statuses')()).items).toContainEqual(sent);
  expect((await colleague('GET sign/file-statuses')()).items).not.toContainEqual(sent);
});

test('fields keep their ids, stay on real pages, and go with their recipient or document', async () => {
  const { draft, owner } = await start();
  const { id, version, fields: stored } = await draft([{ name: 'ann' }, { name: 'bob' }]);
  const fields = stored.map(fieldToSave);
  const save = owner('PUT sign/envelopes/:id/fields');
  // The document has one page, so page 1 is one too far. The request's own id is well formed but
  // names neither a recipient nor a document, and given to all the fields it makes them
  // duplicates.
  for (const fault of [{ page: 1 }, { recipientId: id }, { documentId: id }, { id }]) {
    const faulty = fields.map((field) => ({ ...field, ...fault }));
    await refused(save(id, { version, fields: faulty }), 'VALIDATION_ERROR');
  }
  const unwritable = fields.map((field) => ({ ...field, options: ['木工'] }));
  await refused(save(id, { version, fields: unwritable }), 'SIGN_FIELD_LETTERS');
  // The version from the start is still accepted, which shows that none of the refused calls saved
  // anything.
  const { envelope } = await save(id, { version, fields });
  expect(envelope.fields).toEqual(fields);

  const [ann = '', documentId = ''] = [envelope.recipients[0]?.id, envelope.documents[0]?.id];
  const withoutAnn = await owner('DELETE sign/envelopes/:id/recipients/:recipientId')(id, ann);
  // The first two fields belong to ann and go with her; those of bob keep their ids and order.
  expect(withoutAnn.envelope.fields).toEqual(fields.slice(2));
  const empty = await owner('DELETE sign/envelopes/:id/documents/:documentId')(id, documentId);
  expect(empty.envelope.fields).toEqual([]);
});

// Once wes is tied to ann his turn follows hers, and he cannot be moved to another one. Ann goes
// to 3, and then the sender is put first and pushes the others back by one. That wes ends at 4
// beside her, though no accepted call moved him, shows that he was taken along.
test('a witness follows their signer, also when the sender goes first', async () => {
  const { draft, owner } = await start();
  const { id, recipients } = await draft([
    { name: 'ann' },
    { name: 'wes', role: 'witness', routingOrder: 5 },
  ]);
  const [ann = '', wes = ''] = recipients.map((recipient) => recipient.id);
  const route = owner('PATCH sign/envelopes/:id/recipients/:recipientId');
  await owner(IDENTITY)(id, wes, { witnessFor: ann });
  await refused(route(id, wes, { routingOrder: 2 }), 'SIGN_WITNESS_ROUTING');
  await route(id, ann, { routingOrder: 3 });
  const { envelope } = await owner('POST sign/envelopes/:id/recipients/self')(id, {
    order: 'first',
  });
  expect(turns(envelope)).toEqual([`1 ${samplePerson('owner').name}`, '4 ann', '4 wes']);
});

test('verification options are checked together, and a code is kept only as its hash', async () => {
  const { service, draft, owner } = await start();
  const userId = samplePerson('manager').accountId;
  const { id, recipients } = await draft([{ name: 'ann' }, { name: 'member', userId }]);
  const [ann = '', member = ''] = recipients.map((recipient) => recipient.id);
  // Reads the stored recipient and not the answer of a call, as this is about what is kept.
  const hash = () => envelopesOf(service).get(id).recipients[0]?.accessCodeHash;

  await owner(IDENTITY)(id, ann, { accessCode: 'open-42' });
  // Changes the method without mentioning the code, and the hash must survive that.
  await owner(IDENTITY)(id, ann, { authMethod: 'email_otp' });
  expect(matchesPassword('open-42', hash())).toBe(true);
  // The code stored above is still there for these rows, so `inPerson` alone is already a
  // conflict. The row with an unknown host clears the code in the same call to get past that
  // fault, and the one for WhatsApp brings a phone number, or the missing number would be reported
  // first.
  for (const [who, options, code] of [
    [member, { accessCode: 'open-42' }, 'SIGN_IDENTITY_MEMBER'],
    [ann, { inPerson: true }, 'SIGN_IN_PERSON_CONFLICT'],
    [ann, { authMethod: 'sms_otp' }, 'SIGN_PHONE_MISSING'],
    [ann, { linkChannel: 'whatsapp', phone: '+447700900123' }, 'SIGN_PHONE_UNAVAILABLE'],
    [ann, { witnessFor: member }, 'SIGN_WITNESS_ROLE'],
    [ann, { inPerson: true, accessCode: null, hostUserId: id }, 'SIGN_MEMBER_UNKNOWN'],
  ] as const) {
    await refused(owner(IDENTITY)(id, who, options), code);
  }
  // Null removes the code, unlike leaving it out as the second call did.
  await owner(IDENTITY)(id, ann, { accessCode: null });
  expect(hash()).toBeNull();
});

// The manager is named as host, so even the owner who sent the request is turned away. For bob the
// manager is refused too, as his signing is not in person. Both use the right password, which
// leaves the role as the reason.
test('only the named host starts a signing in person, with their own password', async () => {
  const { service, draft, step, owner } = await start();
  const { id, recipients } = await draft([{ name: 'ann' }, { name: 'bob' }]);
  const [ann = '', bob = ''] = recipients.map((recipient) => recipient.id);
  await owner(IDENTITY)(id, ann, { inPerson: true, hostUserId: samplePerson('manager').accountId });
  await step(id, { kind: 'send' });

  const route = 'POST sign/envelopes/:id/recipients/:recipientId/in-person';
  const host = (await service.signIn('manager')).calls<DraftCalls>()(route);
  const proof = { password: SAMPLE_PASSWORD };
  await refused(owner(route)(id, ann, proof), 'FORBIDDEN');
  await refused(host(id, bob, proof), 'FORBIDDEN');
  await refused(host(id, ann, { password: 'wrong' }), 'SIGN_HOST_VERIFY_FAILED');
  const { sessionToken } = await host(id, ann, proof);
  // The token is resumed inside a transaction of the store, and the session must name ann and the
  // way she came in.
  const session = await service.store.transaction(() =>
    resumeSigningSession(service, sessionToken),
  );
  expect(session).toMatchObject({ recipientId: ann, entry: 'in_person' });
});

// The paper is written straight into the store, as if ann had uploaded it. The employee is a
// recipient of the same request and still gets 403, so taking part does not open the papers of
// others.
test('an uploaded paper reaches the sender, but no other recipient', async () => {
  const { service, change, draft, step } = await start();
  const { id, recipients } = await draft([
    { name: 'ann' },
    { name: 'member', userId: samplePerson('employee').accountId },
  ]);
  await change(() => {
    const uploaded = {
      id,
      name: 'id.pdf',
      type: 'application/pdf',
      content: service.bytes.keep(PDF),
    };
    // The request's id also serves as the id of the demand and of the file, which is why it stands
    // twice in the path below.
    const request = { id, recipientId: recipients[0]?.id ?? '', label: 'Passport', required: true };
    envelopesOf(service).update(id, {
      attachmentRequests: [{ ...request, accept: 'pdf', uploaded }],
    });
  });
  await step(id, { kind: 'send' });
  const path = `${COMPANY}/sign/envelopes/${id}/attachments/${id}`;
  // Compares the content, so an answer of another file or an error page would fail.
  expect(await (await (await service.signIn('owner')).send(path)).text()).toBe(PDF.toString());
  expect((await (await service.signIn('employee')).send(path)).status).toBe(403);
});
