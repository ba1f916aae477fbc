/*
 * Runs the contact endpoints against a test service, from creation and editing to archiving,
 * searching, export, suppressions and the key-based API. Most steps go through the routes as a
 * signed-in owner. Where a state has no route here, such as a bounce or a recorded no, the test
 * writes it through the service functions or the collection, then checks how the routes treat it.
 */
import { expect, test } from 'vitest';
import type { ContactCalls } from '#contracts/mail/audience/contact-calls.ts';
import type { MailApiKeyScope } from '#contracts/mail/sending/transactional.ts';
import type { TransactionalCalls } from '#contracts/mail/sending/transactional-calls.ts';
import { suppress } from '#service/areas/mail/audience/consent/suppressions.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { contactRows } from './contact-export.ts';
import { addContact, archiveContact } from './contact-writing.ts';
import { contactsOf, findContact } from './contacts.ts';

/**
 * Each test starts its own service, so contacts of one test do not show up in another.
 */
async function openContacts() {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const call = owner.calls<ContactCalls>();
  const create = call('POST mail/contacts');
  // Subscribed with no attributes unless known says otherwise, since its fields are spread last.
  const add = (email: string, known = {}) =>
    create({ email, attributes: {}, status: 'subscribed', ...known });
  return { service, call, add };
}

test('a contact is made once, edited as a whole, and keeps a status that nobody chose', async () => {
  const { service, call, add } = await openContacts();
  await call('POST mail/contact-attributes')({ key: 'seats', name: 'Seats', type: 'number' });
  // Only seats is defined as an attribute, so x is dropped on the way in.
  const contact = await add('Amal@Noor.test', {
    phone: '+971 4 1',
    attributes: { seats: 4, x: 1 },
  });
  expect(contact).toMatchObject({ email: 'Amal@Noor.test', attributes: { seats: 4 }, version: 1 });
  // Addresses are compared in small letters, so other capitals still mean the same contact.
  await expect(add('amal@noor.TEST')).rejects.toMatchObject({ code: 'MAIL_CONTACT_EXISTS' });

  const stored = findContact(service, 'amal@noor.test');
  // Saved directly, so the version stays 1 and the edit below can still name it.
  if (stored) contactsOf(service).save({ ...stored, status: 'bounced' });
  const edit = call('PUT mail/contacts/:id');
  // No status is sent, so the bounce must survive; the phone is left out and the attributes are
  // empty, so both must go.
  const edited = await edit(contact.id, { version: 1, firstName: 'Amal', attributes: {} });
  expect(edited).toMatchObject({
    firstName: 'Amal',
    status: 'bounced',
    attributes: {},
    version: 2,
  });
  expect(edited.phone).toBeUndefined();
  // The edit above raised the version to 2, so 1 is out of date.
  const stale = edit(contact.id, { version: 1, status: 'unsubscribed' });
  await expect(stale).rejects.toMatchObject({ code: 'VERSION_CONFLICT' });
  // Without attributes this is a change of status alone, and the first name stays.
  const left = await edit(contact.id, { version: 2, status: 'unsubscribed' });
  expect(left).toMatchObject({ firstName: 'Amal', status: 'unsubscribed' });
});

test('who has left or said no still has when they are archived, and added anew by a colleague', async () => {
  const { service, call, add } = await openContacts();
  const { id } = await add('amal@noor.test');
  const left = await call('PUT mail/contacts/:id')(id, { version: 1, status: 'unsubscribed' });
  await call('POST mail/contacts/:id/archive')(id, { version: left.version });
  // The request asks for subscribed, yet the former status wins and the id is the same.
  expect(await add('amal@noor.test')).toMatchObject({ id, status: 'unsubscribed' });

  await service.store.transaction(() => {
    // Pending is not among the statuses that count as having left, so this covers the other
    // condition: a recorded no.
    const refusal = { source: 'import', status: 'pending', said: 'no' } as const;
    archiveContact(service, addContact(service, 'ben@noor.test', {}, refusal));
  });
  // Had the no been lost, the contact would be subscribed and have no pending reason.
  expect(await add('ben@noor.test')).toMatchObject({ pendingReason: 'SAID_NO' });
});

test('the list is searched, filtered, sorted and changed in bulk', async () => {
  const { call, add } = await openContacts();
  const people = [];
  for (const name of ['zoe', 'amal', 'ben']) {
    people.push(
      await add(`${name}@bulk.test`, { lastName: 'Bulk', tags: name === 'ben' ? ['VIP'] : [] }),
    );
  }
  const contactIds = people.map(({ id }) => id);
  const bulk = call('POST mail/contacts/bulk');
  // Three contacts are named, but ben has the tag already and is not counted.
  expect(await bulk({ contactIds, action: 'add_tag', tag: 'VIP' })).toEqual({ affected: 2 });
  // The first contact is zoe and the one from index 2 on is ben, so zoe stays findable as
  // unsubscribed while ben drops out.
  await bulk({ contactIds: contactIds.slice(0, 1), action: 'unsubscribe' });
  await bulk({ contactIds: contactIds.slice(2), action: 'archive' });

  const list = call('GET mail/contacts');
  // Small letters find the tag VIP, and the total stays 2 although the limit lets one contact
  // through.
  const found = await list({ q: 'BULK', tag: 'vip', sort: 'email_asc', limit: '1' });
  expect(found).toMatchObject({ items: [{ email: 'amal@bulk.test' }], total: 2 });
  const more = await list({
    q: 'BULK',
    tag: 'vip',
    sort: 'email_asc',
    cursor: found.nextCursor ?? '',
  });
  // A null cursor marks the last page.
  expect(more).toMatchObject({ items: [{ email: 'zoe@bulk.test' }], nextCursor: null });
  // The search matches bulk despite the umlaut, and only zoe is unsubscribed.
  expect((await list({ q: 'bülk', status: 'unsubscribed' })).items).toHaveLength(1);
});

test('no spreadsheet takes an exported telephone number for an amount', async () => {
  const { service, add } = await openContacts();
  await add('amal@noor.test', { phone: '0501234567' });
  await add('ben@noor.test', { phone: '+971501234567' });
  await add('zoe@noor.test', { phone: '+971 4 555 0140' });
  // The empty array makes flatMap drop a contact that is not found, which leaves an array without
  // undefined.
  const people = ['amal', 'ben', 'zoe'].flatMap(
    (name) => findContact(service, `${name}@noor.test`) ?? [],
  );
  // The first row holds the headings, and index 4 is the phone column.
  const phones = contactRows(service, people).map((row) => row[4]);
  // Unbroken digits get a space before the last four, which makes them text; a number that has
  // spaces already stays as it was.
  expect(phones).toEqual(['phone', '050123 4567', '+97150123 4567', '+971 4 555 0140']);
});

test('a suppression can be lifted by an administrator, but never a bounce or a complaint', async () => {
  const { service, call } = await openContacts();
  const add = call('POST mail/suppressions');
  const blocked = await add({ email: 'Rival@else.test', reason: 'policy', note: 'Competitor' });
  await service.store.transaction(() =>
    suppress(service, { email: 'gone@else.test', reason: 'hard_bounce' }),
  );
  const list = () => call('GET mail/suppressions')({ q: 'else.test' });
  // Relies on the list putting the later entry, the hard bounce, first.
  const [bounced] = (await list()).items;
  const lift = call('DELETE mail/suppressions/:id');
  await expect(lift(bounced?.id ?? '')).rejects.toMatchObject({ code: 'MAIL_SUPPRESSION_LASTING' });
  await lift(blocked.id);
  expect((await list()).items.map(({ email }) => email)).toEqual(['gone@else.test']);
  // Adding the address again for a weaker reason must not replace the hard bounce, or it could
  // then be lifted.
  const again = await add({ email: 'gone@else.test', reason: 'manual' });
  expect(again.reason).toBe('hard_bounce');
});

test('who is archived and added again has their details back', async () => {
  const { call, add } = await openContacts();
  const known = { firstName: 'Amal', company: 'Noor', tags: ['vip'] };
  const { id, version } = await add('amal@noor.test', known);
  await call('POST mail/contacts/:id/archive')(id, { version });
  // The second request names no details, so these can only come from the archived contact.
  expect(await add('amal@noor.test')).toMatchObject(known);
});

test('a company’s own software adds and updates contacts, and subscribes only who asked', async () => {
  const { service, call } = await openContacts();
  await call('POST mail/contact-attributes')({ key: 'cart', name: 'Cart', type: 'text' });
  const keys = (await service.signIn('owner')).calls<TransactionalCalls>();
  // Makes a new key with a single scope for each report and sends it as a visitor, so that the key
  // alone decides what is allowed.
  const report = async (scope: MailApiKeyScope, person: object) => {
    const { secret } = await keys('POST mail/api-keys')({ name: 'Shop', scopes: [scope] });
    const headers = { Authorization: `Bearer ${secret}` };
    const init = { method: 'PUT', headers, body: JSON.stringify(person) };
    return (await service.visitor().send('mail/v1/contacts', init)).status;
  };
  const amal = {
    email: 'amal@noor.test',
    firstName: 'Amal',
    tags: ['vip'],
    attributes: { cart: 'A chair' },
  };
  // A valid key with the wrong scope is refused.
  expect(await report('mail.events.read', amal)).toBe(403);
  expect(await report('mail.contacts.write', amal)).toBe(200);
  // No source of consent was reported, so the contact waits as pending.
  expect(findContact(service, 'amal@noor.test')?.status).toBe('pending');
  // The capitals must still lead to the same contact. Tags are added to those it has, the null
  // removes cart, and the source of consent turns pending into subscribed.
  const later = {
    email: 'AMAL@noor.test',
    company: 'Noor',
    tags: ['shop'],
    attributes: { cart: null },
    consentSource: 'Shop',
  };
  await report('mail.contacts.write', later);
  await report('mail.contacts.write', { email: 'reem@noor.test', consentSource: 'Checkout' });
  expect(findContact(service, 'amal@noor.test')).toMatchObject({
    firstName: 'Amal',
    company: 'Noor',
    tags: ['vip', 'shop'],
    attributes: {},
    status: 'subscribed',
    consent: { source: 'Shop' },
  });
  expect(findContact(service, 'reem@noor.test')).toMatchObject({
    status: 'subscribed',
    consent: { source: 'Checkout' },
  });

  await service.store.transaction(() => {
    const reem = findContact(service, 'reem@noor.test');
    if (reem) archiveContact(service, reem);
  });
  // Even a report with consent leaves an archived contact archived.
  await report('mail.contacts.write', { email: 'reem@noor.test', consentSource: 'Checkout' });
  expect(findContact(service, 'reem@noor.test')?.archived).toBe(true);
});
