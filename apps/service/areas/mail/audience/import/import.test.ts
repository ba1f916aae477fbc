import { expect, test } from 'vitest';
import type { ContactImportCalls } from '#contracts/mail/audience/contact-import-calls.ts';
import type { ImportTarget } from '#contracts/mail/audience/contact-imports.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import { addContact } from '#service/areas/mail/audience/contacts/contact-writing.ts';
import { findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { memberIdsOf } from '#service/areas/mail/audience/contacts/memberships.ts';
import { suppress } from '#service/areas/mail/audience/contacts/suppressions.ts';
import { contactListsOf } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { startTestService } from '#service/testing/test-service.ts';

async function openImport() {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const call = owner.calls<ContactImportCalls>();
  const upload = (csv: string) =>
    call('POST mail/imports')({
      base64: Buffer.from(csv).toString('base64'),
      fileName: 'people.csv',
    });
  const run = async (id: string, mapping: Record<string, ImportTarget>, options = {}) => {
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
mailto:zoe@new.test;12/31/2025;lots`);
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

test('an address book that says who has left subscribes none of them', async () => {
  const { service, upload, run } = await openImport();
  const job = await upload('email,status\namal@new.test,subscribed\nben@new.test,Unsubscribed');
  expect((await run(job.id, job.suggestedMapping)).totals).toMatchObject({ new: 1, suppressed: 1 });
  expect(findContact(service, 'ben@new.test')).toBeUndefined();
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
