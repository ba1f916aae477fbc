/*
 * Tests contact imports from the outside, through the same calls that a client makes, against a
 * service started anew by `openImport`. A test usually stores what is known beforehand, uploads a
 * small list, commits it and then compares the job's totals and notes with the contacts in the
 * store; a few stop at the upload. The lists are written as programs and people really write them,
 * so a blank, quote or separator in them is often the very thing tested. The later tests deal with
 * consent: whom mail may reach after one or several lists.
 */
import { expect, test } from 'vitest';
import type {
  ContactImportCalls,
  WantsMail,
} from '#contracts/mail/audience/contact-import-calls.ts';
import type {
  AnswerMeaning,
  ImportJob,
  ImportTarget,
} from '#contracts/mail/audience/contact-imports.ts';
import { endConsent } from '#service/areas/mail/audience/consent/consent.ts';
import { findSuppression, suppress } from '#service/areas/mail/audience/consent/suppressions.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import {
  addContact,
  archiveContact,
} from '#service/areas/mail/audience/contacts/contact-writing.ts';
import { findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { memberIdsOf } from '#service/areas/mail/audience/contacts/memberships.ts';
import { contactListsOf } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { startTestService } from '#service/testing/test-service.ts';

async function openImport() {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const call = owner.calls<ContactImportCalls>();
  // The cast only satisfies the types: a Buffer goes through byte by byte, which lets a test send
  // a file that is not in UTF-8.
  const upload = (csv: string | Buffer) =>
    call('POST mail/imports')({
      base64: Buffer.from(csv as string).toString('base64'),
      fileName: 'people.csv',
    });
  // The commit only schedules the work. Advancing the clock by nothing lets it run, so the job
  // fetched afterwards is the finished one. `options` come last and replace the usual ones. The
  // mapping must name one column as `email`, or the commit is refused.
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
  // "News; VIP" is split into two tags, and 46023 is a spreadsheet's number for the first day of
  // 2026. The consent keeps the source given at the commit and the file's name as its reference.
  expect(amal).toMatchObject({
    firstName: 'أمل',
    tags: ['News', 'VIP'],
    attributes: { since: '2026-01-01' },
    consent: { source: 'Fair', reference: 'people.csv' },
  });
  const left = findContact(service, 'left@old.test');
  // Tags are added to the stored ones, and the company stays as the row has none. Joining a list
  // does not undo an unsubscription: the contact becomes a member but stays `unsubscribed`.
  expect(left).toMatchObject({ status: 'unsubscribed', company: 'Old', tags: ['VIP', 'News'] });
  expect(memberIdsOf(service, 'news')).toEqual(new Set([amal?.id, left?.id]));
});

test('of doubled rows the first counts, and the others add what it lacks', async () => {
  const { service, upload, run } = await openImport();
  // Two people share the office address. The first row has a name, so the surname of the second is
  // not borrowed, which would make an "Amal Ray" who does not exist; its phone and tag are taken.
  // The first row for Cy has no name at all, so the second gives both parts.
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
  // The `sep=` line and the row of bare separators are not counted, which leaves four rows.
  // "Contact" is no known heading, so the address column is found by its content, although its
  // first filled cell holds no address.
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
  // 2/1/2026 could be read both ways, but 1/31 and 12/31 can only be month first, and that settles
  // the whole column: the first of February. "1,234.5" and "12,5" are each read by their own
  // signs. "lots" is no number, so Zoe gets none, but she is imported all the same.
  expect(known).toEqual([
    { since: '2026-02-01', spent: 1234.5 },
    { since: '2026-01-31', spent: 12.5 },
    { since: '2025-12-31' },
  ]);
});

test('whoever imports days and amounts that could mean two reads how they were taken', async () => {
  const { service, upload, run } = await openImport();
  await service.store.transaction(() => {
    attributesOf(service).save({ id: '1', key: 'since', name: 'Since', type: 'date' });
    attributesOf(service).save({ id: '2', key: 'spent', name: 'Spent', type: 'number' });
  });
  // Nothing in these columns settles the question: 5/5 is the same day either way, and 900 has no
  // sign. Day first and a decimal point are then assumed, and only the cell that could mean
  // something else is noted, with the value it was given.
  const job = await upload(`Email,Since,Spent
amal@new.test,3/4/2026,1.200
ben@new.test,5/5/2026,900`);
  const { notes } = await run(job.id, job.suggestedMapping);
  expect(notes?.filter(({ about }) => about === 'unclear')).toEqual([
    { about: 'unclear', column: 'Since', count: 1, examples: ['3/4/2026 = 2026-04-03'] },
    { about: 'unclear', column: 'Spent', count: 1, examples: ['1.200 = 1.2'] },
  ]);
});

test('a German list keeps every letter, day and amount, below its title and with a note', async () => {
  const { service, upload, run } = await openImport();
  await service.store.transaction(() => {
    attributesOf(service).save({ id: '1', key: 'since', name: 'Kunde seit', type: 'date' });
    attributesOf(service).save({ id: '2', key: 'spent', name: 'Umsatz', type: 'number' });
  });
  // The title stands alone above the header and contains a comma, though the table is separated by
  // semicolons. "Name" beside "Vorname" must become the last name. "1.234,56" shows that the point
  // groups thousands here, so "1.200" is 1200, unlike in the test before.
  const list = `Kundenliste 2026, Stand Mai
Name;Vorname;E-Mail-Adresse;Firma;Telefon;Kunde seit;Umsatz;Bemerkung
Müller;Jörg;joerg@fenster.test;Müller & Söhne;'+49 (30) 555;31.01.24;1.234,56;"Ruft an,
bitte vormittags"
Groß;Zoë;zoe@gross.test;#NV;4,915E+11;5. März 2025;1.200;
Lefèvre;François;francois@lefevre.test;Café "Chez Nous";;bald;viel;
Ohne;Adresse;;;;;;`;
  // In Latin-1 the umlauts are single bytes that are not valid UTF-8, so the names below come out
  // right only if the service recognises the encoding.
  const job = await upload(Buffer.from(list, 'latin1'));
  expect(job.suggestedMapping).toMatchObject({ Name: 'last_name', Vorname: 'first_name' });
  const { totals, notes } = await run(job.id, job.suggestedMapping);
  expect(totals).toMatchObject({ rows: 4, new: 3, invalid: 1 });
  // Both the order and the number of notes are compared. "4,915E+11" has kept four of its twelve
  // digits, so it is reported instead of stored as a phone number.
  expect(notes).toMatchObject([
    { about: 'reached', count: 3 },
    { about: 'cells', column: 'Telefon', count: 1, examples: ['4,915E+11'] },
    { about: 'cells', column: 'Kunde seit', count: 1, examples: ['bald'] },
    { about: 'cells', column: 'Umsatz', count: 1, examples: ['viel'] },
    { about: 'invalid', count: 1, examples: ['Ohne Adresse'] },
  ]);
  // The apostrophe with which a spreadsheet marks a cell as text is gone from the phone number.
  expect(findContact(service, 'joerg@fenster.test')).toMatchObject({
    firstName: 'Jörg',
    company: 'Müller & Söhne',
    phone: '+49 (30) 555',
    attributes: { since: '2024-01-31', spent: 1234.56 },
  });
  // `#NV` is a spreadsheet's error value and must not become a company.
  expect(findContact(service, 'zoe@gross.test')).toMatchObject({
    lastName: 'Groß',
    company: '',
    attributes: { since: '2025-03-05', spent: 1200 },
  });
  expect(findContact(service, 'francois@lefevre.test')?.company).toBe('Café "Chez Nous"');
});

test('an empty column leaves its place to one that says something', async () => {
  const { service, upload, run } = await openImport();
  // Three targets have two columns each, with the first one empty, so the filled one must get the
  // target. The phone number shows all twelve digits before the exponent and can be written out in
  // full, unlike the shortened one in the German list.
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
  // There is no header here, and the comma in "Ray, Bob" must not split him in two, not even in
  // the third text, where no quotes protect it. The names come out of the address cells
  // themselves, so Cy, who has only an address, gets an empty one.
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
  // Address books join several values with " ::: ". The number in Arabic digits must come out as
  // "+971 4 1", and the star before "friends" is dropped. In the last row the doubled quotes leave
  // two quoted labels, separated by a comma.
  const job = await upload(`E-mail 1 - Value,Phone 1 - Value,Labels
amal@new.test ::: amal@old.test,+٩٧١ ٤ ١ ::: +971 4 2,Clients ::: * friends
Ben <ben@new.test>; Bob <bob@new.test>,,"""VIP"",""Spring fair"""`);
  const { notes } = await run(job.id, job.suggestedMapping);
  // Both address cells held more than one address, and each is counted, so that nobody is passed
  // over in silence.
  expect(notes).toContainEqual(
    expect.objectContaining({ about: 'cells', column: 'E-mail 1 - Value', count: 2 }),
  );
  expect(findContact(service, 'amal@new.test')).toMatchObject({
    phone: '+971 4 1',
    tags: ['Clients', 'friends'],
  });
  expect(findContact(service, 'ben@new.test')).toMatchObject({
    firstName: 'Ben',
    tags: ['VIP', 'Spring fair'],
  });
});

/** By their texts: "…" stands for the rarer ones, and "a day" for all days. */
function judge(job: ImportJob, column: string, means: Record<string, AnswerMeaning>): WantsMail {
  const answers = job.columnAnswers?.find((one) => one.column === column)?.answers ?? [];
  const names = { day: 'a day', other: '…', empty: '', text: '' };
  // The meanings must stand in the order of the job's answers, because the service matches the two
  // by position. An answer that `means` does not name is taken as `silent`.
  const meanings = answers.map(({ kind, text }) => means[text ?? names[kind]] ?? 'silent');
  return { column, meanings };
}

test('the answers of a column are counted, days and rare texts each as one', async () => {
  const { upload } = await openImport();
  const notes = Array.from({ length: 10 }, (_, at) => `note ${at}`);
  // Twelve rows in the end: these ten and the two pushed below. Seven TRUE and one "true" make the
  // eight that are expected, under the spelling that came first.
  const rows = notes.map((note, at) => `p${at}@a.test,${at < 7 ? 'TRUE' : 'false'},${note},,46085`);
  rows.push('q@a.test,true,,2026-03-04 10:22,10115', 'r@a.test,,note 9,"Mar 4, 2026",10115');
  // Workbooks send their days as numbers.
  rows[0] = 'p0@a.test,TRUE,note 0,46085,46085';
  const job = await upload(['email,I want no mail,Notes,Agreed on,Code', ...rows].join('\n'));
  const answersIn = (column: string) =>
    job.columnAnswers
      ?.find((one) => one.column === column)
      ?.answers.map(({ kind, text, count }) => [text ?? kind, count]);
  expect(answersIn('I want no mail')).toEqual([
    ['TRUE', 8],
    ['false', 3],
    ['empty', 1],
  ]);
  // "note 9" occurs twice and leads. With seven of the single notes it fills the eight places for
  // texts, so the two notes left over are counted as "other".
  expect(answersIn('Notes')?.at(0)).toEqual(['note 9', 2]);
  expect(answersIn('Notes')?.slice(-2)).toEqual([
    ['other', 2],
    ['empty', 1],
  ]);
  // The number 46085, a time stamp and "Mar 4, 2026" all count as days, because the only bare
  // number in this column can be one.
  expect(answersIn('Agreed on')).toEqual([
    ['day', 3],
    ['empty', 9],
  ]);
  // The same 46085 is a plain text here: 10115 lies outside the numbers taken for days, so the
  // whole column is read as codes.
  expect(answersIn('Code')).toEqual([
    ['46085', 10],
    ['10115', 2],
  ]);
});

// Each line pairs a heading with the answers below it and what they mean. The same sign can mean
// opposite things: an "x" is a wish for mail below "Newsletter" and a goodbye below
// "Unsubscribed", where the empty cell is the one that wants mail. The meaning therefore has to
// come from the member and not from the word.
test.each<[column: string, means: Record<string, AnswerMeaning>]>([
  ['Opt-in / Opt-out', { 'Opt-in': 'wants', 'Opt-out': 'left' }],
  ['I do not wish to receive marketing emails', { FALSE: 'wants', TRUE: 'declines' }],
  ['لا أرغب في استلام رسائل تسويقية', { لا: 'wants', نعم: 'declines' }],
  ['حالة الاشتراك', { مشترك: 'wants', 'ألغى الاشتراك': 'left' }],
  ['Einwilligung widerrufen am', { '': 'silent', '04.03.2026': 'declines' }],
  ['Do not allow Bulk Emails', { Allow: 'wants', 'Do Not Allow': 'declines' }],
  ['OPTIN_TIME', { '2026-03-04 10:22:11': 'wants', '': 'silent' }],
  ['Newsletter', { x: 'wants', '': 'silent' }],
  ['Unsubscribed', { x: 'left', '': 'wants' }],
  ['Status', { active: 'wants', unconfirmed: 'declines', bounced: 'left', junk: 'left' }],
  ['No enviar publicidad', { sí: 'declines', no: 'wants' }],
])('below "%s", mail reaches those whose answer means that they want it', async (column, means) => {
  const { service, upload, run } = await openImport();
  const people = Object.entries(means).map(([answer, meaning], at) => ({
    email: `p${at}@wish.test`,
    answer,
    meaning,
  }));
  const rows = people.map(({ email, answer }) => `${email};${answer}`);
  const job = await upload([`email;${column}`, ...rows].join('\n'));
  // The service counts days together without their text, so an answer with a year in it has to be
  // looked up as "a day".
  const days = Object.entries(means).map(([answer, meaning]) => [
    /\d{4}/.test(answer) ? 'a day' : answer,
    meaning,
  ]);
  const wantsMail = judge(job, column, Object.fromEntries(days));
  const { notes } = await run(job.id, { email: 'email' }, { wantsMail });
  const reached = people.filter(
    ({ email }) => findContact(service, email)?.status === 'subscribed',
  );
  expect(reached).toEqual(people.filter(({ meaning }) => meaning === 'wants'));
  expect(notes?.find(({ about }) => about === 'reached')?.count ?? 0).toBe(reached.length);
  // Only `left` closes an address for good measure with a suppression. Who declines gets no mail
  // either, but the address stays open.
  const closed = people.filter(({ email }) => findSuppression(service, email));
  expect(closed).toEqual(people.filter(({ meaning }) => meaning === 'left'));
});

test('a list replaces what an earlier one said, both ways, and nobody’s own word', async () => {
  const { service, upload, run } = await openImport();
  // Four beginnings: "signed" agreed in a form, "gone" did so too and then unsubscribed, "known"
  // was added by hand, and "typed" filled in a form but has not confirmed.
  await service.store.transaction(() => {
    const own = { source: 'form', consentSource: 'Form' } as const;
    addContact(service, 'signed@up.test', {}, { ...own, status: 'subscribed', said: 'yes' });
    addContact(service, 'gone@up.test', {}, { ...own, status: 'subscribed', said: 'yes' });
    endConsent(service, { email: 'gone@up.test', subject: 'First' }, 'unsubscribed');
    addContact(service, 'known@up.test', {}, { source: 'manual', status: 'subscribed' });
    addContact(service, 'typed@up.test', {}, { ...own, status: 'pending', said: 'unconfirmed' });
  });
  const take = async (answers: Record<string, string>) => {
    const rows = Object.entries(answers).map(([name, answer]) => `${name}@up.test,${answer}`);
    const job = await upload(['email,Accepts marketing', ...rows].join('\n'));
    const means = { yes: 'wants', no: 'declines', unsubscribed: 'left' } as const;
    await run(job.id, { email: 'email' }, { wantsMail: judge(job, 'Accepts marketing', means) });
    // Looks only at the names in this list, and asks for both: a subscribed contact and an address
    // that is not suppressed.
    const reached = Object.keys(answers).filter((name) => {
      const email = `${name}@up.test`;
      return (
        findContact(service, email)?.status === 'subscribed' && !findSuppression(service, email)
      );
    });
    return reached.join(' ');
  };
  const january = {
    signed: 'no',
    gone: 'yes',
    known: 'yes',
    typed: 'yes',
    bob: 'yes',
    cy: 'no',
    di: 'unsubscribed',
  };
  // The no against "signed" loses to the yes given in the form, and the yes for "gone" loses to
  // the unsubscription. For "typed", who had not confirmed, the yes is enough.
  expect(await take(january)).toBe('signed known typed bob');
  const february = { signed: '', gone: 'yes', known: 'no', bob: 'no', cy: 'yes', di: 'yes' };
  // What only a list had said is replaced, in both directions: "known" and "bob" drop out, while
  // "cy" and even "di", whom January had as unsubscribed, come in. The empty answer for "signed"
  // changes nothing.
  expect(await take(february)).toBe('signed cy di');
  const march = { signed: '', gone: '', known: '', bob: 'unsubscribed', cy: '', di: '' };
  expect(await take(march)).toBe('signed cy di');
  // March had closed Bob's address, but that was a list's word too, so a later list opens it
  // again.
  expect(await take({ ...march, bob: 'yes', known: 'yes' })).toBe('signed known bob cy di');
  // What they do themselves holds from then on.
  await service.store.transaction(() =>
    endConsent(service, { email: 'bob@up.test', subject: 'Second' }, 'unsubscribed'),
  );
  // The same yes that brought him back a moment ago now does nothing, because this time he
  // unsubscribed himself.
  expect(await take({ bob: 'yes' })).toBe('');
});

test.each([
  { meaning: 'wants', reached: ['new', 'known', 'refused'] },
  { meaning: 'declines', reached: [] },
  { meaning: 'silent', reached: ['known'] },
  // Where the page does not ask, the list is taken for one of subscribers.
  { meaning: undefined, reached: ['new', 'known'] },
] as const)(
  'of a list in which all are marked $meaning, mail reaches $reached',
  async ({ meaning, reached }) => {
    const { service, upload, run } = await openImport();
    await service.store.transaction(() => {
      addContact(service, 'known@up.test', {}, { source: 'manual', status: 'subscribed' });
      // A no that came from an earlier file, not from the person: a list that says `wants` may
      // replace it, but one that says nothing may not.
      const refused = { said: 'no', isFromFile: true } as const;
      addContact(
        service,
        'refused@up.test',
        {},
        { source: 'import', status: 'pending', ...refused },
      );
      const gone = { source: 'manual', status: 'subscribed' } as const;
      archiveContact(service, addContact(service, 'gone@up.test', {}, gone));
    });
    const { id } = await upload('email\nnew@up.test\nknown@up.test\nrefused@up.test\ngone@up.test');
    // Without a column the one meaning holds for every row. If it is undefined, `run` falls back
    // to its empty options, and the commit carries no `wantsMail` at all.
    await run(id, { email: 'email' }, meaning && { wantsMail: { meanings: [meaning] } });
    const isReached = (name: string) =>
      findContact(service, `${name}@up.test`)?.status === 'subscribed';
    expect(['new', 'known', 'refused'].filter(isReached)).toEqual(reached);
    // Whatever the list says, an archived contact is not brought back by it.
    expect(findContact(service, 'gone@up.test')?.archived).toBe(true);
  },
);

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
  // `skip` protects the stored details, so "Amelia" is ignored, but membership in the list is not
  // one of them.
  await run(job.id, job.suggestedMapping, { listId: 'news', updateExisting: 'skip' });
  const amal = findContact(service, 'amal@old.test');
  expect(amal?.firstName).toBe('Amal');
  expect(memberIdsOf(service, 'news')).toEqual(new Set([amal?.id]));

  // A no counts all the same, and the result says that something was changed.
  const { id } = await upload('email\namal@old.test');
  const options = { updateExisting: 'skip', wantsMail: { meanings: ['declines'] } };
  const { totals } = await run(id, { email: 'email' }, options);
  // Counted as updated and not as duplicate, although `skip` was chosen, since the consent did
  // change.
  expect(totals).toMatchObject({ updated: 1, duplicate: 0 });
  expect(findContact(service, 'amal@old.test')?.status).toBe('pending');
});

test('a list without header has lettered columns; thousands of rows are imported in turns', async () => {
  const { upload, run } = await openImport();
  // The remainder gives 2400 different addresses, and the last hundred rows repeat the first
  // hundred. As these lie far apart, a repeated address must be recognised across turns too.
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
  // Both are refused by the upload itself, so there is no job to commit.
  await expect(upload(csv)).rejects.toMatchObject({ code });
});

test('question marks in place of lost letters replace nothing that is stored', async () => {
  const { service, upload, run } = await openImport();
  const known = { firstName: 'فاطمة', company: 'مخبز النور', phone: '99887766' };
  const origin = { source: 'manual', status: 'subscribed' } as const;
  await service.store.transaction(() => void addContact(service, 'f@old.test', known, origin));
  // In the first row the lost letters have left words made of question marks alone, and even "Al
  // Noor ????" must not replace the stored company. "Why???" and "Who?" are words that merely end
  // in the sign, and they are kept.
  const job = await upload(`First name,Company,Phone,Email
?????,Al Noor ????,+??? ???? ????,f@old.test
Why???,Who?,99,g@new.test
,,,????? <h@new.test>`);
  const done = await run(job.id, {
    'First name': 'first_name',
    Company: 'company',
    Phone: 'phone',
    Email: 'email',
  });
  expect(findContact(service, 'f@old.test')).toMatchObject(known);
  expect(findContact(service, 'g@new.test')).toMatchObject({
    firstName: 'Why???',
    company: 'Who?',
  });
  expect(findContact(service, 'h@new.test')).toMatchObject({ firstName: '' });
  expect(done.notes?.filter(({ about }) => about === 'cells')).toHaveLength(4);
});
