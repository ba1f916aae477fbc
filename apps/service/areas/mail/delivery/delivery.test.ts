/*
 * Tests the life of a mail from sending to what its reader does with it, against a service started
 * anew for each test. Mails go out through deliver, or through queueMail and sendQueued, and are
 * read back from the outbox; the addresses found in a letter are then visited as a reader would.
 * Moving the service clock lets the expected deliveries, bounces and complaints arrive. The checks
 * then look at the events of the mail, the status of the contact and the suppression, which
 * together decide whether a next mail may leave.
 */
import { expect, test } from 'vitest';
import { findSuppression, suppress } from '#service/areas/mail/audience/consent/suppressions.ts';
import { addContact } from '#service/areas/mail/audience/contacts/contact-writing.ts';
import { contactsOf, findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import {
  allowReturn,
  joinList,
  listIdsOf,
} from '#service/areas/mail/audience/contacts/memberships.ts';
import { contactListsOf } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { campaignsOf } from '#service/areas/mail/campaigns/campaigns.ts';
import { newCampaign } from '#service/areas/mail/campaigns/new-campaign.ts';
import { changeMailSettings } from '#service/areas/mail/settings/mail-settings.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { deliver, type MailToQueue, queueMail, sendQueued } from './deliver.ts';
import { recordMailEvent } from './mail-events.ts';
import { mailsOf } from './mails.ts';

/**
 * The subject has a fallback for readers without a first name, and the link holds an escaped
 * ampersand, so that both filling and unescaping show in the results.
 */
const CONTENT = {
  from: { name: 'Cedar & Palm', email: 'news@sample.example' },
  design: {
    mode: 'code' as const,
    subject: 'Hello {{ first_name | there }}',
    html: '<p><a href="https://cedar.example/new?a=1&amp;b=2">New</a></p>',
  },
};

/**
 * Writes go through `change`, which runs them in a transaction of the store; reading needs none
 * here.
 */
async function openDelivery() {
  const service = await startTestService();
  const change = <Result>(work: () => Result) => service.store.transaction(work);
  const subscribe = (email: string) =>
    change(() =>
      addContact(service, email, { firstName: 'Amal' }, { source: 'manual', status: 'subscribed' }),
    );
  // The id follows from the address, so a second call for the same address means the same mail
  // unless `mail` brings another id. What `mail` holds wins over the defaults, as it is spread
  // last.
  const send = (email: string, mail: Partial<MailToQueue> = {}) =>
    change(() =>
      deliver(
        service,
        { id: `spring ${email}`, source: 'campaign spring', kind: 'marketing', email, ...mail },
        CONTENT,
      ),
    );
  const letters = (to: string) => outboxIn(service).filter((letter) => letter.to === to);
  return { service, change, subscribe, send, letters };
}

test('a mail leaves once, greets its reader and tells what they do with it', async () => {
  const { service, subscribe, send, letters } = await openDelivery();
  const { id } = await subscribe('Amal@reader.test');
  await send('Amal@reader.test', { contactId: id });
  await send('Amal@reader.test', { contactId: id });
  const [letter, ...more] = letters('Amal@reader.test');
  expect(more).toEqual([]);
  expect(letter).toMatchObject({
    subject: 'Hello Amal',
    from: 'Cedar & Palm <news@sample.example>',
    headers: { 'List-Unsubscribe-Post': 'List-Unsubscribe=One-Click' },
  });

  const reader = service.visitor();
  const [, link = ''] = letter?.html?.match(/href="([^"]+\/link\/[^"]+)"/) ?? [];
  const [, picture = ''] = letter?.html?.match(/src="([^"]+\/opened\/[^"]+)"/) ?? [];
  expect((await reader.send(picture)).headers.get('Content-Type')).toBe('image/gif');
  // The design says `a=1&amp;b=2`; the redirect must lead to the plain address with `a=1&b=2`.
  expect((await reader.send(link)).headers.get('Location')).toBe(
    'https://cedar.example/new?a=1&b=2',
  );
  await service.clock.advance(DAY_MS);
  const { events } = mailsOf(service).get('spring Amal@reader.test');
  // Events stand in the order they were recorded. The reader opens and clicks before the clock
  // moves, while `delivered` is due two seconds after sending, so it comes last.
  expect(events.map(({ type }) => type)).toEqual(['sent', 'opened', 'clicked', 'delivered']);
});

test('who unsubscribes gets no marketing any more, what already waits included', async () => {
  const { service, change, subscribe, send, letters } = await openDelivery();
  await subscribe('amal@reader.test');
  await send('amal@reader.test');
  const later = { id: 'summer', source: 'campaign summer', kind: 'marketing' } as const;
  // Queued while the contact is still subscribed, so that the gate has to stop it at sending and
  // not at queueing.
  await change(() => queueMail(service, { ...later, email: 'amal@reader.test' }));

  const [letter] = letters('amal@reader.test');
  // The header wraps its address in angle brackets, which the slice takes off.
  const address = letter?.headers?.['List-Unsubscribe']?.slice(1, -1) ?? '';
  await service.visitor().send(address);
  // The plain visit before this must not unsubscribe; only the POST that follows does.
  expect(findContact(service, 'amal@reader.test')?.status).toBe('subscribed');
  const oneClick = { method: 'POST', body: 'List-Unsubscribe=One-Click' };
  const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
  expect((await service.visitor().send(address, { ...oneClick, headers })).status).toBe(200);

  expect(findContact(service, 'amal@reader.test')?.status).toBe('unsubscribed');
  await change(() => sendQueued(service, 'summer', CONTENT));
  expect(mailsOf(service).get('summer')).toMatchObject({
    status: 'suppressed',
    errorCode: 'UNSUBSCRIBE',
  });
  // Leaving ends marketing alone. The two letters are the spring mail and this receipt, as the
  // summer mail never left.
  await send('amal@reader.test', { id: 'receipt', kind: 'transactional' });
  expect(letters('amal@reader.test').map(({ subject }) => subject)).toHaveLength(2);
});

test('who may choose leaves single lists, and their mail can be looked at as it is', async () => {
  const { service, change, subscribe, send, letters } = await openDelivery();
  const { id } = await subscribe('amal@reader.test');
  await change(() => {
    changeMailSettings(service, { unsubscribeBehavior: 'preference_center' });
    for (const list of ['News', 'Offers']) {
      const stored = { id: list, name: list, description: '', createdAt: '', version: 1 };
      contactListsOf(service).save({ ...stored, archived: false });
      joinList(service, list, [id]);
    }
    const spring = newCampaign(service, 'Spring');
    const includeLists = ['News', 'Offers'];
    const audience = { ...spring.audience, includeLists };
    // Saved under the id `spring` because `send` gives its mails the source `campaign spring`,
    // which is how a mail names its campaign.
    campaignsOf(service).save({ ...spring, id: 'spring', status: 'sent', audience });
  });
  await send('amal@reader.test', { contactId: id });
  const [letter] = letters('amal@reader.test');
  const reader = service.visitor();
  // The way out is taken from the letter as the outbox shows it on the second origin, so this also
  // proves that its links work from there.
  const shown = await reader.send(`${service.secondOrigin}/outbox/${letter?.id}`);
  const [, address = ''] = (await shown.text()).match(/href="([^"]+\/unsubscribe\/[^"]+)"/) ?? [];
  const page = await (await reader.send(address)).text();
  const [, choice = ''] = page.match(/action="([^"]+\/preferences\/[^"]+)"/) ?? [];
  const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
  // Browsers leave unticked boxes out of a form, so `shown` tells which lists were on offer.
  // Offers is shown but not in `list`, hence it is left, while News stays.
  const body = 'shown=News&shown=Offers&list=News';
  await reader.send(choice, { method: 'POST', headers, body });
  expect(listIdsOf(service, id)).toEqual(['News']);
  expect(findContact(service, 'amal@reader.test')?.status).toBe('subscribed');

  // Nobody puts them back but by their own wish.
  await change(() => joinList(service, 'Offers', [id]));
  // joinList passes over a list that the reader left; only after allowReturn does the same call
  // take effect.
  expect(listIdsOf(service, id)).toEqual(['News']);
  await change(() => {
    allowReturn(service, 'Offers', id);
    joinList(service, 'Offers', [id]);
  });
  expect(listIdsOf(service, id)).toEqual(['News', 'Offers']);

  // Blocked by a member, one can still leave.
  await change(() => suppress(service, { email: 'amal@reader.test', reason: 'policy' }));
  // An empty body keeps no list and names none as shown, which here means leaving everything. The
  // policy block set just before must not stand in the way.
  await reader.send(choice, { method: 'POST', headers, body: '' });
  expect(findContact(service, 'amal@reader.test')?.status).toBe('unsubscribed');
  for (const again of [address, choice]) {
    expect(await (await reader.send(again)).text()).toContain('You are unsubscribed');
  }
});

test('a colleague who tries the way out of a test mail still gets the next one', async () => {
  const { service, change, send } = await openDelivery();
  const test = { source: 'test spring', isTest: true } as const;
  // Two mails with ids of their own: the first is unsubscribed from, and the status of the second
  // tells whether that counted.
  const tryOut = async (email: string) => {
    const { id } = await send(email, { ...test, id: `first ${email}` });
    await change(() => recordMailEvent(service, id, { type: 'unsubscribed' }));
    return (await send(email, { ...test, id: `next ${email}` })).status;
  };
  // The owner is a member of the company, so the first unsubscribing ends no consent. The client
  // is not, and is suppressed even for test mails.
  expect(await tryOut('owner@sample.example')).toBe('sent');
  expect(await tryOut('client@reader.test')).toBe('suppressed');
});

test('unsubscribing loosens no stricter block', async () => {
  const { service, change, subscribe, send } = await openDelivery();
  await subscribe('rival@reader.test');
  await send('rival@reader.test');
  await change(() => {
    suppress(service, { email: 'rival@reader.test', reason: 'policy' });
    // This is the default id that `send` gave the mail above. The contact becomes unsubscribed,
    // yet the suppression keeps the reason `policy` instead of taking the weaker one.
    recordMailEvent(service, 'spring rival@reader.test', { type: 'unsubscribed' });
  });
  expect(findSuppression(service, 'rival@reader.test')?.reason).toBe('policy');
  expect(findContact(service, 'rival@reader.test')?.status).toBe('unsubscribed');
});

// The part before the at sign picks the ending: `bounce` comes back hard after two seconds,
// `complaint` is delivered first and complained about after a minute. One day on the clock covers
// both.
test.each([
  { mailbox: 'bounce', status: 'bounced', reason: 'hard_bounce' },
  { mailbox: 'complaint', status: 'complained', reason: 'complaint' },
])('after a $reason no mail of any kind leaves', async ({ mailbox, status, reason }) => {
  const { service, subscribe, send, letters } = await openDelivery();
  const email = `${mailbox}@reader.test`;
  await subscribe(email);
  await send(email);
  await service.clock.advance(DAY_MS);
  expect(findContact(service, email)?.status).toBe(status);
  expect(findSuppression(service, email)?.reason).toBe(reason);
  // Unlike unsubscribing, these endings stop transactional mail as well, so the outbox keeps just
  // the first letter.
  for (const kind of ['marketing', 'transactional'] as const) {
    expect(await send(email, { id: kind, kind })).toMatchObject({ status: 'suppressed' });
  }
  expect(letters(email)).toHaveLength(1);
});

test('without consent a mail stays here, and a member looks at a design without any', async () => {
  const { service, change, subscribe, send } = await openDelivery();
  const waiting = await subscribe('waiting@reader.test');
  await change(() => contactsOf(service).save({ ...waiting, status: 'pending' }));
  // Blocked with capitals and sent to in lower case below, so the block has to match whatever the
  // case.
  await change(() => suppress(service, { email: 'Blocked.By.Us@reader.test', reason: 'manual' }));
  const outcomes = [];
  for (const email of [
    'stranger@reader.test',
    'waiting@reader.test',
    'blocked.by.us@reader.test',
  ]) {
    const { errorCode } = await send(email);
    // A test mail may go to a stranger, but a contact who has not confirmed or an address that is
    // blocked is refused even then.
    const test = await send(email, { id: `test ${email}`, source: 'test spring', isTest: true });
    outcomes.push([errorCode, test.status]);
  }
  expect(outcomes).toEqual([
    ['NOT_A_CONTACT', 'sent'],
    ['NOT_SUBSCRIBED', 'skipped'],
    ['MANUAL', 'suppressed'],
  ]);
});
