import { expect, test } from 'vitest';
import type { ContactImportCalls } from '#contracts/mail/audience/contact-import-calls.ts';
import type { ImportTarget } from '#contracts/mail/audience/contact-imports.ts';
import { suppress } from '#service/areas/mail/audience/consent/suppressions.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import {
  addContact,
  archiveContact,
} from '#service/areas/mail/audience/contacts/contact-writing.ts';
import { findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { memberIdsOf } from '#service/areas/mail/audience/contacts/memberships.ts';
import { contactListsOf } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { answersIn, consentColumnsIn } from './consent-columns.ts';

async function openImport() {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const call = owner.calls<ContactImportCalls>();
  const upload = (csv: string | Buffer) =>
    call('POST mail/imports')({
      base64: Buffer.from(csv as string).toString('base64'),
      fileName: 'people.csv',
    });
  const run = async (id: string, mapping: Record<string, ImportTarget> = {}, options = {}) => {
    const usual = { listId: null, updateExisting: 'update', source: 'import' } as const;
    await call('POST mail/imports/:id/commit')(id, { ...usual, mapping, ...options });
    await service.clock.advance(0);
    return call('GET mail/imports/:id')(id);
  };
  return { service, upload, run };
}

test('columns are recognised by name and content, and each row ends in one count', async () => {
  const { service, upload, run } = await openImport();
  const origin = { source: 'manual', status: 'unsubscribed' } as const;
  await service.store.transaction(() => {
    const list = { id: 'news', name: 'News', description: '', archived: false };
    contactListsOf(service).save({ ...list, createdAt: '', version: 1 });
    attributesOf(service).save({ id: '1', key: 'since', name: 'Member since', type: 'date' });
    addContact(service, 'left@old.test', { company: 'Old', tags: ['VIP'] }, origin);
    suppress(service, { email: 'blocked@old.test', reason: 'manual' });
  });
  const job = await upload(`\uFEFFالاسم;E-Mail;Tags;member SINCE;Notes;Notes
أمل;Amal@new.test;"News; VIP";46023;"two
lines";
;left@old.test;News;;;
Ben;amal@NEW.test;;;;
;blocked@old.test;;;;
;nobody;;;;`);
  expect(job).toMatchObject({
    columns: ['الاسم', 'E-Mail', 'Tags', 'member SINCE', 'Notes', 'Notes (2)'],
    totalRows: 5,
    suggestedMapping: {
      الاسم: 'first_name',
      'E-Mail': 'email',
      Tags: 'tags',
      'member SINCE': 'attr:since',
      Notes: 'skip',
    },
  });

  const done = await run(job.id, job.suggestedMapping, { listId: 'news', consentSource: 'Fair' });
  expect(done).toMatchObject({
    status: 'completed',
    totals: { rows: 5, new: 1, updated: 1, duplicate: 1, suppressed: 1, invalid: 1, failed: 0 },
  });
  const amal = findContact(service, 'amal@new.test');
  expect(amal).toMatchObject({
    firstName: 'أمل',
    tags: ['News', 'VIP'],
    attributes: { since: '2026-01-01' },
    consent: { source: 'Fair', reference: 'people.csv' },
  });
  const left = findContact(service, 'left@old.test');
  expect(left).toMatchObject({ status: 'unsubscribed', company: 'Old', tags: ['VIP', 'News'] });
  expect(memberIdsOf(service, 'news')).toEqual(new Set([amal?.id, left?.id]));
});

test('of doubled rows the first counts, and the others add what it lacks', async () => {
  const { service, upload, run } = await openImport();
  const { id, suggestedMapping } = await upload(`First name,Last name,Email,Phone,Tags
Amal,,office@noor.test,,News
Ben,Ray,office@noor.test,+971 4 1,Fair
,,cy@noor.test,,
Cy,Ray,cy@noor.test,,`);
  const { totals } = await run(id, suggestedMapping);
  expect(totals).toMatchObject({ new: 2, duplicate: 2 });
  expect(findContact(service, 'office@noor.test')).toMatchObject({
    firstName: 'Amal',
    lastName: '',
    phone: '+971 4 1',
    tags: ['News', 'Fair'],
  });
  expect(findContact(service, 'cy@noor.test')).toMatchObject({ firstName: 'Cy', lastName: 'Ray' });
});

test('what programs put around addresses, dates and the table itself does no harm', async () => {
  const { service, upload, run } = await openImport();
  await service.store.transaction(() => {
    attributesOf(service).save({ id: '1', key: 'since', name: 'Since', type: 'date' });
    attributesOf(service).save({ id: '2', key: 'spent', name: 'Spent', type: 'number' });
  });
  const job = await upload(`sep=;
Contact;Since;Spent
;;
Nobody yet;;
\u200Eamal@new.test\u200F;2/1/2026;1,234.5
"Ben ""B"" Costa <ben@new.test>";1/31/2026;12,5
mailto:zoe@new.test, zoe@old.test;12/31/2025;lots`);
  expect(job).toMatchObject({ totalRows: 4, suggestedMapping: { Contact: 'email' } });
  expect((await run(job.id, job.suggestedMapping)).totals).toMatchObject({ new: 3, invalid: 1 });
  const known = ['amal', 'ben', 'zoe'].map(
    (name) => findContact(service, `${name}@new.test`)?.attributes,
  );
  expect(known).toEqual([
    { since: '2026-02-01', spent: 1234.5 },
    { since: '2026-01-31', spent: 12.5 },
    { since: '2025-12-31' },
  ]);
});

test('a German list keeps every letter, day and amount, below its title and with a note', async () => {
  const { service, upload, run } = await openImport();
  await service.store.transaction(() => {
    attributesOf(service).save({ id: '1', key: 'since', name: 'Kunde seit', type: 'date' });
    attributesOf(service).save({ id: '2', key: 'spent', name: 'Umsatz', type: 'number' });
  });
  const list = `Kundenliste 2026, Stand Mai
Name;Vorname;E-Mail-Adresse;Firma;Telefon;Kunde seit;Umsatz;Bemerkung
Müller;Jörg;joerg@fenster.test;Müller & Söhne;'+49 (30) 555;31.01.24;1.234,56;"Ruft an,
bitte vormittags"
Groß;Zoë;zoe@gross.test;#NV;4,915E+11;5. März 2025;1.200;
Lefèvre;François;francois@lefevre.test;Café "Chez Nous";;bald;viel;
Ohne;Adresse;;;;;;`;
  const job = await upload(Buffer.from(list, 'latin1'));
  expect(job.suggestedMapping).toMatchObject({ Name: 'last_name', Vorname: 'first_name' });
  const { totals, gaps } = await run(job.id, job.suggestedMapping);
  expect(totals).toMatchObject({ rows: 4, new: 3, invalid: 1 });
  expect(gaps).toMatchObject({
    rows: { invalid: ['Ohne Adresse'] },
    cells: [
      { column: 'Telefon', count: 1, examples: ['4,915E+11'] },
      { column: 'Kunde seit', count: 1, examples: ['bald'] },
      { column: 'Umsatz', count: 1, examples: ['viel'] },
    ],
  });
  expect(findContact(service, 'joerg@fenster.test')).toMatchObject({
    firstName: 'Jörg',
    company: 'Müller & Söhne',
    phone: '+49 (30) 555',
    attributes: { since: '2024-01-31', spent: 1234.56 },
  });
  expect(findContact(service, 'zoe@gross.test')).toMatchObject({
    lastName: 'Groß',
    company: '',
    attributes: { since: '2025-03-05', spent: 1200 },
  });
  expect(findContact(service, 'francois@lefevre.test')?.company).toBe('Café "Chez Nous"');
});

test('an empty column leaves its place to one that says something', async () => {
  const { service, upload, run } = await openImport();
  const job = await upload(`Nom et prénom;Business Phone;Mobile Phone;E-mail;E-mail;Firma;Firma
Zoé Le Goff;;9,71501234567E+11;;zoe@new.test;;Café`);
  await run(job.id, job.suggestedMapping);
  const zoe = { firstName: 'Zoé Le Goff', phone: '971501234567', company: 'Café' };
  expect(findContact(service, 'zoe@new.test')).toMatchObject(zoe);
});

test.each([
  'Ann Lee <ann@new.test>; "Ray, Bob" <bob@new.test>; cy@new.test;',
  'Ann Lee <ann@new.test>, "Ray, Bob" <bob@new.test>, cy@new.test',
  'Ann Lee <ann@new.test> Ray, Bob <bob@new.test>\ncy@new.test',
])('recipients copied from a mail are as many people, with their names: %s', async (copied) => {
  const { service, upload, run } = await openImport();
  const job = await upload(copied);
  expect((await run(job.id, job.suggestedMapping)).totals).toMatchObject({ rows: 3, new: 3 });
  const names = ['ann', 'bob', 'cy'].map(
    (name) => findContact(service, `${name}@new.test`)?.firstName,
  );
  expect(names).toEqual(['Ann Lee', 'Ray, Bob', '']);
});

test('of several addresses and numbers the first counts, and of groups each', async () => {
  const { service, upload, run } = await openImport();
  const job = await upload(`E-mail 1 - Value,Phone 1 - Value,Labels
amal@new.test ::: amal@old.test,+٩٧١ ٤ ١ ::: +971 4 2,Clients ::: * friends
Ben <ben@new.test>; Bob <bob@new.test>,,"""VIP"",""Spring fair"""`);
  const { gaps } = await run(job.id, job.suggestedMapping);
  expect(gaps?.cells).toMatchObject([{ column: 'E-mail 1 - Value', count: 2 }]);
  expect(findContact(service, 'amal@new.test')).toMatchObject({
    phone: '+971 4 1',
    tags: ['Clients', 'friends'],
  });
  expect(findContact(service, 'ben@new.test')?.tags).toEqual(['VIP', 'Spring fair']);
});

test('who opted out in another tool stays out, also of the next list and of ours', async () => {
  const { service, upload, run } = await openImport();
  await service.store.transaction(() =>
    addContact(service, 'known@tool.test', {}, { source: 'manual', status: 'subscribed' }),
  );
  const job = await upload(`Email Address,Email Marketing Status,Opted out,Lists
one@tool.test,Subscribed,FALSE,News
two@tool.test,Unsubscribed,TRUE,News
three@tool.test,Cleaned,FALSE,
four@tool.test,Pending,FALSE,
known@tool.test,Subscribed,yes,
one@tool.test,Unsubscribed,,Offers`);
  expect(job.consentColumns).toEqual([
    { column: 'Email Marketing Status', tells: 'agreed', isLikely: true },
    { column: 'Opted out', tells: 'left', isLikely: true },
  ]);
  const { totals, gaps } = await run(job.id, job.suggestedMapping);
  expect(totals).toMatchObject({ new: 1, suppressed: 4, duplicate: 1 });
  expect(gaps?.unreached).toEqual({ count: 1, examples: ['four@tool.test'] });
  const next = await upload('email\ntwo@tool.test\nfour@tool.test\nknown@tool.test');
  await run(next.id, next.suggestedMapping, { consentSource: 'Customer list' });
  const statusOf = (name: string) => findContact(service, `${name}@tool.test`)?.status;
  expect(['one', 'two', 'three', 'four', 'known'].map(statusOf)).toEqual([
    undefined,
    undefined,
    undefined,
    'pending',
    'unsubscribed',
  ]);
});

test.each([
  { column: 'Newsletter', cells: { x: 'yes', '': 'no' } },
  {
    column: 'Marketing consent',
    cells: { Yes: 'yes', No: 'no', '': 'unasked', '?': 'unasked', 'not asked': 'unasked' },
  },
  { column: 'Consent', cells: { Given: 'yes', Withdrawn: 'left', Declined: 'no' } },
  { column: 'Consent date', cells: { '2025-03-04': 'yes', '': 'no' } },
  { column: 'Permission to email', cells: { yes: 'yes', no: 'no' } },
  { column: 'Abonné', cells: { Oui: 'yes', Non: 'no' } },
  { column: 'Einwilligung Werbung', cells: { Ja: 'yes', Nein: 'no' } },
  { column: 'هل ترغب بتلقي العروض؟', cells: { نعم: 'yes', لا: 'no' } },
  { column: 'استلام الرسائل', cells: { نعم: 'yes', لا: 'no' } },
  { column: 'حالة الاشتراك', cells: { مشترك: 'yes', 'ألغى الاشتراك': 'left' } },
  {
    column: 'status',
    cells: { subscribed: 'yes', unsubscribed: 'left', pending: 'unconfirmed', bounced: 'left' },
  },
  { column: 'Unsubscribed at', cells: { '2025-03-04': 'left', '': undefined, NULL: undefined } },
  { column: 'Unsubscribe link', cells: { 'https://a.test/u': undefined } },
  { column: 'Email suppressions', cells: { '[]': undefined, "['BOUNCE']": 'left' } },
  { column: 'Do not bulk email', cells: { Allow: undefined, 'Do Not Allow': 'left' } },
  { column: 'Status', cells: { Abgemeldet: 'left', Kunde: undefined } },
  { column: 'Tags', cells: { 'vip, unsubscribed': 'left', vip: undefined } },
  { column: 'RSVP status', cells: { Cancelled: undefined, Yes: undefined } },
  { column: 'Membership status', cells: { Active: undefined, Cancelled: undefined } },
  { column: 'Subscription', cells: { Active: undefined, Cancelled: undefined } },
  { column: 'Accepts SMS Marketing', cells: { yes: undefined, no: undefined } },
  { column: 'VIP', cells: { yes: undefined, no: undefined } },
  { column: 'consent_source', cells: { 'Spring fair': undefined, '': undefined } },
])('in $column, $cells', ({ column, cells }) => {
  const rows = Object.keys(cells).map((cell) => [cell]);
  const table = { columns: [column], rows };
  const likely = consentColumnsIn(table).filter(({ isLikely }) => isLikely);
  const answerOf = answersIn(
    table,
    likely.map((one) => one.column),
  );
  expect(rows.map(answerOf)).toEqual(Object.values(cells));
});

test('an import subscribes who was never asked, and nobody who said no or was archived', async () => {
  const { service, upload, run } = await openImport();
  await service.store.transaction(() => {
    const subscribed = { source: 'manual', status: 'subscribed' } as const;
    addContact(
      service,
      'signed@up.test',
      {},
      { ...subscribed, consentSource: 'Form', said: 'yes' },
    );
    const gone = addContact(service, 'gone@up.test', {}, subscribed);
    archiveContact(service, gone);
  });
  const take = async (csv: string, options = {}) => {
    const { id, suggestedMapping } = await upload(csv);
    return run(id, suggestedMapping, options);
  };
  const people = 'signed@up.test bob@up.test cy@up.test gone@up.test'.split(' ');
  const list = ['email', ...people].join('\n');
  await take(list, { consentSource: 'Customer list' });
  const statuses = () => people.map((email) => findContact(service, email)?.status);
  expect(statuses()).toEqual(['subscribed', 'subscribed', 'subscribed', 'subscribed']);
  expect(findContact(service, 'gone@up.test')?.archived).toBe(true);

  const shop = `email,Accepts marketing
signed@up.test,no
bob@up.test,yes
bob@up.test,no
cy@up.test,?
di@up.test,?`;
  people.push('di@up.test');
  const declined = await take(shop, { consentColumns: [] });
  expect(declined.gaps?.unreached.count).toBe(0);
  const { gaps } = await take(shop);
  expect(gaps?.unreached.examples).toEqual(['bob@up.test']);
  expect(statuses()).toEqual(['subscribed', 'pending', 'subscribed', 'subscribed', 'subscribed']);
  await take(list, { consentSource: 'Customer list' });
  expect(findContact(service, 'bob@up.test')).toMatchObject({
    status: 'pending',
    consent: { said: 'no' },
  });
});

test('known people left unchanged still join the chosen list', async () => {
  const { service, upload, run } = await openImport();
  await service.store.transaction(() => {
    const list = { id: 'news', name: 'News', description: '', archived: false };
    contactListsOf(service).save({ ...list, createdAt: '', version: 1 });
    addContact(
      service,
      'amal@old.test',
      { firstName: 'Amal' },
      { source: 'manual', status: 'subscribed' },
    );
  });
  const job = await upload('email,first name\namal@old.test,Amelia');
  await run(job.id, job.suggestedMapping, { listId: 'news', updateExisting: 'skip' });
  const amal = findContact(service, 'amal@old.test');
  expect(amal?.firstName).toBe('Amal');
  expect(memberIdsOf(service, 'news')).toEqual(new Set([amal?.id]));
});

test('a list without header has lettered columns; thousands of rows are imported in turns', async () => {
  const { upload, run } = await openImport();
  const rows = Array.from({ length: 2500 }, (_, at) => `Person ${at},person${at % 2400}@many.test`);
  const { id, suggestedMapping, totalRows } = await upload(rows.join('\n'));
  expect([suggestedMapping, totalRows]).toEqual([{ A: 'skip', B: 'email' }, 2500]);
  expect((await run(id, suggestedMapping)).totals).toMatchObject({ new: 2400, duplicate: 100 });
});

test.each([
  { what: 'a header alone', csv: 'email,name\n', code: 'IMPORT_EMPTY' },
  { what: 'a quote that never ends', csv: 'email\n"amal@new.test', code: 'IMPORT_UNREADABLE' },
])('$what is refused', async ({ csv, code }) => {
  const { upload } = await openImport();
  await expect(upload(csv)).rejects.toMatchObject({ code });
});
