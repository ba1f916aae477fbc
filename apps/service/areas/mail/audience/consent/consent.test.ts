/*
 * Checks who gets a campaign's mail once people have left, come back, been excluded or complained.
 * Each test starts a service of its own, builds lists and contacts through the calls that a
 * signed-in owner makes, moves the test clock so that mail goes out, and reads the outbox to see
 * whom it reached. Readers act as visitors who are not signed in, through the link in the last
 * mail they got. Steps depend on each other: somebody must have received a mail before they can
 * leave, and versions come from the latest answer.
 */
import { expect, test } from 'vitest';
import type { ContactCalls } from '#contracts/mail/audience/contact-calls.ts';
import type { ContactImportCalls } from '#contracts/mail/audience/contact-import-calls.ts';
import type { ContactListCalls } from '#contracts/mail/audience/contact-list-calls.ts';
import type { SegmentCalls } from '#contracts/mail/audience/segment-calls.ts';
import type { MailAutomationCalls } from '#contracts/mail/automations/automation-calls.ts';
import type { CampaignCalls } from '#contracts/mail/campaigns/campaign-calls.ts';
import type { CampaignAudience } from '#contracts/mail/campaigns/campaigns.ts';
import { suppressionsOf } from '#service/areas/mail/audience/consent/suppressions.ts';
import { contactsOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import { SAMPLE_FORM_ID } from '#service/areas/mail/audience/forms/sample-forms.ts';
import { confirm, signUp } from '#service/areas/mail/audience/forms/signing-up.ts';
import { getForm } from '#service/areas/mail/audience/forms/signup-forms.ts';
import { contactListsOf } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { SAMPLE_SENDER_ID } from '#service/areas/mail/sending/sample-sending.ts';
import { changeMailSettings } from '#service/areas/mail/settings/mail-settings.ts';
import { notificationsOf } from '#service/areas/notifications/notifications.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { DAY_MS, HOUR_MS, timestamp } from '#service/frame/clock.ts';
import { sampleId } from '#service/sample/ids.ts';
import { startTestService } from '#service/testing/test-service.ts';

/**
 * Joined into one type, so that a single signed-in client can make the calls of all these areas.
 */
type Calls = ContactCalls &
  ContactImportCalls &
  ContactListCalls &
  SegmentCalls &
  CampaignCalls &
  MailAutomationCalls;

/**
 * Spread under each campaign's audience, so that a test names only the lists and segments it cares
 * about.
 */
const NOBODY = { includeLists: [], includeSegments: [], excludeLists: [], excludeSegments: [] };
/**
 * The pages for readers take their answers as an ordinary HTML form, not as JSON.
 */
const FORM = { 'Content-Type': 'application/x-www-form-urlencoded' };

/** Friends and a rival on one list, and campaigns that really leave. */
async function openAudience() {
  const service = await startTestService();
  const call = (await service.signIn('owner')).calls<Calls>();
  // The name becomes the part before the @, which readersOf gives back. A test can thus compare
  // plain names.
  const add = (name: string, known = {}) =>
    call('POST mail/contacts')({ email: `${name}@aud.test`, attributes: {}, ...known });
  const makeList = (name: string, ...people: { id: string }[]) =>
    call('POST mail/lists')({ name, description: '' }).then(async (list) => {
      // Without people this adds nobody, which gives an empty list. What is returned is the list
      // as it was created, before its members joined.
      await call('POST mail/lists/:id/members')(list.id, {
        contactIds: people.map(({ id }) => id),
      });
      return list;
    });
  // Creates a campaign and fills it in, but sends nothing. The answer of the second call is
  // returned because its version is the one that the next step has to quote.
  const prepare = async (name: string, audience: Partial<CampaignAudience>) => {
    const { id, version } = await call('POST mail/campaigns')({ name });
    return call('PUT mail/campaigns/:id')(id, {
      version,
      subject: name,
      senderId: SAMPLE_SENDER_ID,
      templateId: sampleId('mail template new-arrivals'),
      audience: { ...NOBODY, ...audience },
    });
  };
  // Sends at once and lets an hour pass, so that the mail is in the outbox before the readers are
  // looked up.
  const send = async (name: string, audience: Partial<CampaignAudience>) => {
    const { id, version } = await prepare(name, audience);
    await call('POST mail/campaigns/:id/send')(id, { version });
    await service.clock.advance(HOUR_MS);
    return readersOf(name);
  };
  // Finds mail by its subject, which is the campaign's name, so names must differ within a test.
  // Sorting makes the result independent of the order of sending.
  const readersOf = (name: string) =>
    outboxIn(service)
      .filter(({ subject }) => subject === name)
      .map(({ to }) => to.split('@')[0])
      .sort();
  /** Follows a link in the last mail that somebody got. */
  const look = async (name: string, page: 'unsubscribe' | 'preferences') => {
    // Takes the newest mail to this person, whichever campaign it came from. Its header holds the
    // address in angle brackets, which the slice cuts off.
    const letter = outboxIn(service).findLast(({ to }) => to === `${name}@aud.test`);
    const address = letter?.headers?.['List-Unsubscribe']?.slice(1, -1) ?? '';
    // Both pages share one address except for this word, so the link for leaving leads to the
    // preferences as well.
    const target = address.replace('unsubscribe', page);
    return { target, shown: await (await service.visitor().send(target)).text() };
  };
  /** Presses its button, too. */
  const leave = async (name: string, page: 'unsubscribe' | 'preferences', body = '') => {
    const { target, shown } = await look(name, page);
    // The page names the lists that it showed in hidden fields. They are sent back as a browser
    // would do it, so the service can tell a list that was shown and not kept from one that was
    // never shown.
    const lists = [...shown.matchAll(/"shown" value="([^"]+)"/g)].map(([, id]) => `&shown=${id}`);
    // The body that a test passes holds the lists to keep, as "list=…"; those that were shown
    // follow it.
    const form = { method: 'POST', headers: FORM, body: body + lists.join('') };
    const answer = await service.visitor().send(target, form);
    expect(answer.status).toBe(200);
    // This is the page as it stood before the button was pressed, so that tests can check what it
    // offered.
    return shown;
  };
  return { service, call, add, makeList, prepare, send, readersOf, look, leave };
}

test('what a campaign excludes cannot be archived or deleted before its mail has left', async () => {
  const { service, call, add, makeList, prepare, readersOf } = await openAudience();
  const attribute = await call('POST mail/contact-attributes')({
    key: 'rival',
    name: 'Rival',
    type: 'boolean',
  });
  // The three differ in what keeps them out: nothing for the friend, a list for the rival, and an
  // attribute, by way of a segment, for the spy.
  const [friend, rival, spy] = [
    await add('friend'),
    await add('rival'),
    await add('spy', { attributes: { rival: true } }),
  ];
  // All three are on the included list, so only the exclusions can hold anybody back.
  const everybody = await makeList('Everybody', friend, rival, spy);
  const competitors = await makeList('Competitors', rival);
  const rules = [{ field: 'attr:rival', operator: 'is_true' as const }];
  const segment = await call('POST mail/segments')({
    name: 'Spies',
    description: '',
    definition: { op: 'and', rules },
  });
  const audience = {
    includeLists: [everybody.id],
    excludeLists: [competitors.id],
    excludeSegments: [segment.id],
  };
  const { id, version } = await prepare('Spring', audience);
  // A day ahead, which leaves time to try the archiving while the campaign still waits.
  const scheduledAt = timestamp(service.clock, DAY_MS);
  await call('POST mail/campaigns/:id/schedule')(id, { version, scheduledAt });

  const refusal = { message: '409 RECORD_IN_USE: Spring' };
  // The version that a new list or segment starts with. A refusal changes nothing, so the same
  // version still serves for the list at the end.
  const seen = { version: 1 };
  await expect(call('POST mail/lists/:id/archive')(competitors.id, seen)).rejects.toMatchObject(
    refusal,
  );
  await expect(call('POST mail/segments/:id/archive')(segment.id, seen)).rejects.toMatchObject(
    refusal,
  );
  // The refusal names the segment and not the campaign: the attribute is used by the rule, and the
  // rule by the campaign.
  await expect(call('DELETE mail/contact-attributes/:id')(attribute.id)).rejects.toMatchObject({
    message: '409 RECORD_IN_USE: Spies',
  });
  // Two days carry the clock past the scheduled time.
  await service.clock.advance(2 * DAY_MS);
  expect(readersOf('Spring')).toEqual(['friend']);
  // The same call that was refused above goes through once the mail has left.
  await call('POST mail/lists/:id/archive')(competitors.id, seen);
});

test('the size of a segment follows its contacts', async () => {
  const { call, add } = await openAudience();
  // Matches only addresses made by this test's helper, so that other contacts cannot change the
  // count.
  const rules = [{ field: 'email', operator: 'contains' as const, value: '@aud.test' }];
  const friends = { name: 'Friends', description: '', definition: { op: 'and' as const, rules } };
  // The segment is saved before its contact exists. A size counted only at that moment would be 0,
  // not the 1 expected below.
  await call('POST mail/segments')(friends);
  await add('friend');
  const { items } = await call('GET mail/segments')({ q: 'Friends' });
  expect(items).toMatchObject([{ cachedCount: 1 }]);
});

test('a campaign whose exclusion is gone all the same goes to nobody', async () => {
  const { service, call, add, makeList, prepare, readersOf } = await openAudience();
  const [friend, rival] = [await add('friend'), await add('rival')];
  const everybody = await makeList('Everybody', friend, rival);
  const competitors = await makeList('Competitors', rival);
  // The dangerous kind of exclusion: with the list gone nobody is on it, and a rule that asks for
  // people not on it would let the rival in.
  const rules = [{ field: 'lists', operator: 'not_in_list' as const, value: competitors.id }];
  const others = await call('POST mail/segments')({
    name: 'Everybody else',
    description: '',
    definition: { op: 'and', rules },
  });
  // One campaign excludes the list directly, the other through the segment's rule; both have to
  // stop.
  const campaigns = [
    await prepare('By list', { includeLists: [everybody.id], excludeLists: [competitors.id] }),
    await prepare('By rule', { includeSegments: [others.id] }),
  ];
  const scheduledAt = timestamp(service.clock, DAY_MS);
  for (const { id, version } of campaigns) {
    await call('POST mail/campaigns/:id/schedule')(id, { version, scheduledAt });
  }
  // Written straight to the store, because the call for archiving refuses a list that a waiting
  // campaign still needs.
  await service.store.transaction(() =>
    contactListsOf(service).update(competitors.id, { archived: true }),
  );
  await service.clock.advance(2 * DAY_MS);
  for (const { id, name } of campaigns) {
    // Not even the friend gets the mail: when it is unclear who should be left out, nothing goes
    // to anybody.
    expect(readersOf(name)).toEqual([]);
    expect(await call('GET mail/campaigns/:id')(id)).toMatchObject({ status: 'failed' });
    // News are picked by title, which is the campaign's name.
    const news = notificationsOf(service)
      .where({})
      .filter(({ title }) => title === name);
    expect(news[0]).toMatchObject({ kind: 'mail_campaign_failed' });
    // The checks are run again after the failure and have to name the reason, so that the owner
    // can see what to mend.
    const { ok, checks } = await call('POST mail/campaigns/:id/checks')(id);
    expect(ok).toBe(false);
    expect(checks).toContainEqual({ key: 'recipients', ok: false, detail: 'EXCLUSION_GONE' });
  }
});

test('who is put on an excluded list while a campaign is held up gets nothing more', async () => {
  const { service, call, add, makeList, prepare, readersOf } = await openAudience();
  const [friend, rival] = [await add('friend'), await add('rival')];
  const everybody = await makeList('Everybody', friend, rival);
  // Empty at first, so that the rival is still a proper reader when sending begins.
  const competitors = await makeList('Competitors');
  const { id, version } = await prepare('Spring', {
    includeLists: [everybody.id],
    excludeLists: [competitors.id],
  });
  // The clock stands still from here until the campaign is resumed. Sending and pausing each
  // return a new version, which the following call must quote.
  const sending = await call('POST mail/campaigns/:id/send')(id, { version });
  const paused = await call('POST mail/campaigns/:id/pause')(id, { version: sending.version });
  // The rival joins the excluded list after the campaign was started. A set of readers fixed at
  // that start would still hold them.
  await call('POST mail/lists/:id/members')(competitors.id, { contactIds: [rival.id] });
  await call('POST mail/campaigns/:id/resume')(id, { version: paused.version });
  await service.clock.advance(HOUR_MS);
  expect(readersOf('Spring')).toEqual(['friend']);
});

test('a phone number saved over somebody’s leaving does not subscribe them again', async () => {
  const { call, add, makeList, send, leave } = await openAudience();
  // Keeps the contact as it was before leaving: its version and the day of consent are both used
  // further down.
  const amal = await add('amal', { status: 'subscribed', consent: { source: 'Spring fair' } });
  const list = await makeList('News', amal, await add('ben'));
  expect(await send('First', { includeLists: [list.id] })).toEqual(['amal', 'ben']);
  await leave('amal', 'unsubscribe');

  const save = call('PUT mail/contacts/:id');
  // Has no status of its own. The first attempt adds one, the second leaves it out.
  const form = { attributes: {}, phone: '+971 4 1', consent: { source: 'Spring fair' } };
  // A form that was opened before the reader left carries the old version. It has to fail, or its
  // "subscribed" would undo their leaving.
  await expect(
    save(amal.id, { ...form, status: 'subscribed', version: amal.version }),
  ).rejects.toMatchObject({ code: 'VERSION_CONFLICT' });
  const { version } = await call('GET mail/contacts/:id')(amal.id);
  // With the present version the phone number is saved. The consent sent along does not subscribe
  // amal again, and keeps the day on which it was given.
  const saved = await save(amal.id, { ...form, version });
  expect(saved).toMatchObject({
    phone: '+971 4 1',
    status: 'unsubscribed',
    consent: { status: 'unsubscribed', source: 'Spring fair', at: amal.consent.at },
  });
  expect(await send('Second', { includeLists: [list.id] })).toEqual(['ben']);
});

test('many who are added to a list at once come without those who had left it', async () => {
  const { service, call, add, makeList, send, leave } = await openAudience();
  // Set before any mail goes out, so that readers here are led to a choice of lists.
  await service.store.transaction(() =>
    changeMailSettings(service, { unsubscribeBehavior: 'preference_center' }),
  );
  const people = [await add('amal'), await add('ben')];
  const contactIds = people.map(({ id }) => id);
  const offers = await makeList('Weekly offers', ...people);
  const news = await makeList('News', ...people);
  await send('First', { includeLists: [offers.id] });
  // Amal keeps News and thereby leaves Weekly offers, the other list on the page.
  await leave('amal', 'preferences', `list=${news.id}`);

  const change = { contactIds, action: 'add_to_list', listId: offers.id } as const;
  // Ben is a member already and amal has left, so nobody is added and one is reported as left.
  expect(await call('POST mail/contacts/bulk')(change)).toEqual({ affected: 0, left: 1 });
  const join = call('POST mail/lists/:id/members');
  // The second way onto a list has to follow the same rule as the bulk change above.
  expect(await join(offers.id, { contactIds })).toEqual({ added: 0, left: 1 });
  expect(await send('Second', { includeLists: [offers.id] })).toEqual(['ben']);
  // Saying that the people asked for it brings amal back. Ben still does not count, being a member
  // all along.
  expect(await join(offers.id, { contactIds, askedFor: true })).toEqual({ added: 1, left: 0 });
  expect(await send('Third', { includeLists: [offers.id] })).toEqual(['amal', 'ben']);
});

test('readers leave what brings them mail, its series too, and never what keeps mail away', async () => {
  const { service, call, add, makeList, send, leave } = await openAudience();
  const people = [await add('amal'), await add('ben')];
  // Used only to exclude. Its name says something about its members that they should not read on a
  // page.
  const late = await makeList('Late payers', ...people);
  // Starts empty, because joining it is what begins the series below.
  const offers = await makeList('Offers');
  const news = await makeList('News', ...people, await add('cy'));
  const letter = {
    type: 'send_email',
    templateId: sampleId('mail template new-arrivals'),
  } as const;
  const steps = [
    { id: 'first', ...letter },
    { id: 'wait', type: 'wait' as const, minutes: 3 * 24 * 60 },
    { id: 'second', ...letter },
  ];
  const trigger = { type: 'list_joined', listId: offers.id } as const;
  const plan = { name: 'Series', description: '', trigger, steps, frequencyLimit: null };
  const { id, version } = await call('POST mail/automations')(plan);
  // Activated before anybody joins, since the joining is what sets off a run.
  await call('POST mail/automations/:id/activate')(id, { version });
  await call('POST mail/lists/:id/members')(offers.id, { contactIds: people.map(({ id }) => id) });
  // Lets the first letter of the series go out and leaves the run waiting for its second.
  await service.clock.advance(HOUR_MS);
  expect(await send('First', { includeLists: [news.id] })).toEqual(['amal', 'ben', 'cy']);

  // Amal keeps only News and so drops Offers, which brought mail through the series and not
  // through a campaign.
  const page = await leave('amal', 'preferences', `list=${news.id}`);
  // The s flag lets the dots run across line breaks; the pattern also requires News to stand
  // before Offers.
  expect(page).toMatch(/<bdi>News<.*<bdi>Offers</s);
  expect(page).not.toContain('Late payers');
  const excluding = { includeLists: [news.id], excludeLists: [late.id] };
  // Amal kept News but is still on Late payers, as is ben, so the exclusion holds for both.
  expect(await send('Second', excluding)).toEqual(['cy']);
  // Four days are more than the wait of three, so a run that goes on reaches its end.
  await service.clock.advance(4 * DAY_MS);
  const runs = await call('GET mail/automations/:id/runs')(id, {});
  // Leaving the list ended amal's run before the second letter, while ben's went through.
  expect(runs.items.map(({ email, status }) => `${email} ${status}`).sort()).toEqual([
    'amal@aud.test exited',
    'ben@aud.test completed',
  ]);
});

test('who asks a member to come back gets mail again, and the first consent keeps its day', async () => {
  const { service, call, add, makeList, send, leave } = await openAudience();
  const amal = await add('amal', { status: 'subscribed', consent: { source: 'Spring fair' } });
  const list = await makeList('News', amal, await add('ben'));
  await send('First', { includeLists: [list.id] });
  await leave('amal', 'unsubscribe');
  // Asks afresh on each call, so that it can be compared before and after the return.
  const reach = async () => (await call('GET mail/contacts/:id')(amal.id)).reach;
  // The source is the name of the campaign whose link was used for leaving.
  expect(await reach()).toMatchObject({ hindrance: 'UNSUBSCRIBE', source: 'First' });

  // Puts a day between the two consents; otherwise their times could not be told apart below.
  await service.clock.advance(DAY_MS);
  const choose = async (source: string) => {
    // Fetched each time, because leaving and saving change the version and an old one would be
    // refused.
    const { version } = await call('GET mail/contacts/:id')(amal.id);
    const wish = { status: 'subscribed', consent: { source }, attributes: {}, version } as const;
    return call('PUT mail/contacts/:id')(amal.id, wish);
  };
  // Choosing "subscribed" without saying where the consent comes from changes nothing.
  expect(await choose('')).toMatchObject({ status: 'unsubscribed' });
  const back = await choose('Asked by phone');
  // The new consent carries today's time, and firstAt still points to the original one.
  expect(back).toMatchObject({
    status: 'subscribed',
    consent: { source: 'Asked by phone', at: timestamp(service.clock), firstAt: amal.consent.at },
  });
  expect(await reach()).toMatchObject({ hindrance: null });
  expect(await send('Second', { includeLists: [list.id] })).toEqual(['amal', 'ben']);
  // The stored contact must agree with what the calls report.
  expect(contactsOf(service).get(amal.id).status).toBe('subscribed');
});

test('a reader can leave just one letter, whatever campaigns left out, and gets the one they kept', async () => {
  const { service, call, add, makeList, prepare, send, look, leave } = await openAudience();
  const people = [await add('amal'), await add('ben')];
  const weekly = await makeList('Weekly', ...people);
  // Cy is on Monthly alone, and so shows that a campaign went out even when amal and ben are left
  // out.
  const monthly = await makeList('Monthly', ...people, await add('cy'));
  const onlyMonthly = { includeLists: [monthly.id], excludeLists: [weekly.id] };
  // Amal and ben are members of Monthly but were excluded here, so they have had no mail from it
  // when they open the page.
  expect(await send('Join', onlyMonthly)).toEqual(['cy']);
  const rules = [{ field: 'lists', operator: 'in_list' as const, value: weekly.id }];
  const segment = { name: 'Weekly', description: '', definition: { op: 'and' as const, rules } };
  // Reaches the readers of Weekly through a rule on the list and not through the list itself. The
  // page has to find Weekly all the same.
  await send('First', { includeSegments: [(await call('POST mail/segments')(segment)).id] });
  const ownAffair = await makeList('Hard to please', ...people);
  // Scheduled and then cancelled before its day. A list that never brought anybody mail must not
  // show on the page.
  const mistaken = await prepare('Mistaken', { includeLists: [ownAffair.id] });
  const { version } = await call('POST mail/campaigns/:id/schedule')(mistaken.id, {
    version: mistaken.version,
    scheduledAt: timestamp(service.clock, DAY_MS),
  });
  await call('POST mail/campaigns/:id/cancel')(mistaken.id, { version });
  const page = await leave('amal', 'preferences', `list=${monthly.id}`);
  expect(page).toMatch(/<bdi>Monthly<.*<bdi>Weekly</s);
  expect(page).not.toContain('Hard to please');
  // Having left Weekly, amal is no longer held back by its exclusion and gets the letter they
  // kept.
  expect(await send('Second', onlyMonthly)).toEqual(['amal', 'cy']);
  // Out of everything at one press, one can still keep a letter.
  await leave('ben', 'unsubscribe');
  expect(await send('Third', { includeLists: [monthly.id] })).toEqual(['amal', 'cy']);
  // The link still comes from ben's last mail, First, as nothing has reached them since they left.
  await leave('ben', 'preferences', `list=${monthly.id}`);
  // "Back" leads here once more.
  await look('ben', 'unsubscribe');
  expect(await send('Fourth', { includeLists: [monthly.id] })).toEqual(['amal', 'ben', 'cy']);
});

test('who left everything and signs up for one letter gets that one', async () => {
  const { service, add, makeList, send, leave } = await openAudience();
  const weekly = await makeList('Weekly', await add('amal'), await add('ben'));
  const recipes = await makeList('Recipes');
  await send('First', { includeLists: [weekly.id] });
  // Leaves everything, Recipes included, although amal was never on that list.
  await leave('amal', 'unsubscribe');
  await service.store.transaction(() => {
    // Borrows the sample form and only points it to the new list.
    const form = { ...getForm(service, SAMPLE_FORM_ID), listId: recipes.id };
    // The inner call runs first and its result is confirmed at once, in the same transaction, as
    // if the reader had followed the link straight away.
    confirm(service, form, signUp(service, form, { email: 'amal@aud.test', attributes: {} }));
  });
  // The new consent covers Recipes alone: amal stays away from Weekly.
  expect(await send('Second', { includeLists: [weekly.id] })).toEqual(['ben']);
  expect(await send('Third', { includeLists: [recipes.id] })).toEqual(['amal']);
});

test('the letter that a reader kept goes on coming, whatever lists say of them before or after', async () => {
  const { service, call, add, makeList, send, leave } = await openAudience();
  const weekly = await makeList('Weekly', await add('amal'), await add('ben'));
  expect(await send('First', { includeLists: [weekly.id] })).toEqual(['amal', 'ben']);
  // Imports a file with amal as its only row, in which the shop says that they decline mail. It is
  // a function because the test needs it both before and after the reader's own choice.
  const refuse = async () => {
    const csv = Buffer.from('email\namal@aud.test').toString('base64');
    const { id } = await call('POST mail/imports')({ base64: csv, fileName: 'shop.csv' });
    const wantsMail = { meanings: ['declines' as const] };
    const usual = { listId: null, updateExisting: 'update', source: 'import' } as const;
    const options = { ...usual, mapping: { email: 'email' as const }, wantsMail };
    await call('POST mail/imports/:id/commit')(id, options);
    await service.clock.advance(0);
  };
  // The first import comes before any choice by the reader, and stops their mail.
  await refuse();
  expect(await send('Second', { includeLists: [weekly.id] })).toEqual(['ben']);
  // Now amal keeps Weekly by their own hand, through the link in the mail they got before the
  // import.
  await leave('amal', 'preferences', `list=${weekly.id}`);
  expect(await send('Third', { includeLists: [weekly.id] })).toEqual(['amal', 'ben']);
  // The very same import again. This time it must not win, because the reader has chosen for
  // themselves.
  await refuse();
  expect(await send('Fourth', { includeLists: [weekly.id] })).toEqual(['amal', 'ben']);
});

test('who reported a letter as spam is offered nothing to keep, since no more mail can come', async () => {
  const { service, add, makeList, send, look, leave } = await openAudience();
  // No step below files the complaint; after the first campaign the reader of this name is already
  // treated as having complained.
  const weekly = await makeList('Weekly', await add('complaint'), await add('ben'));
  await send('First', { includeLists: [weekly.id] });
  // Both pages have to say so, and neither may hold a form to send.
  for (const page of ['unsubscribe', 'preferences'] as const) {
    const { shown } = await look('complaint', page);
    expect(shown).toContain('no longer sends marketing email');
    expect(shown).not.toContain('<form');
  }
  // Sends the choice anyway, as an old open page might. It is answered normally but has no effect.
  await leave('complaint', 'preferences', `list=${weekly.id}`);
  expect(await send('Second', { includeLists: [weekly.id] })).toEqual(['ben']);
  // Exactly one entry is expected, still with its first reason: neither the visits nor the attempt
  // to keep the list replaced it or added another.
  expect(suppressionsOf(service).where({ email: 'complaint@aud.test' })).toMatchObject([
    { reason: 'complaint' },
  ]);
});
