/*
 * Drives the web chat over HTTP as a visitor's page would, against a test service with sample
 * data, and reads the stored records where an answer does not show enough. The helper startWith
 * sets up the sample website widget and ties one visitor to one handle, so the messages a test
 * writes belong to the same person. Agents' replies are put straight into the store within a
 * transaction, and the service's clock is moved on by hand before the thread is read.
 */
import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { WEEKDAYS } from '#contracts/calendar-days.ts';
import { type WidgetSettings, widgetSettingsSchema } from '#contracts/support/widget.ts';
import { widgetEventsIn } from '#service/areas/support/analytics/widget-events.ts';
import { conversationsOf, identitiesOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { addMessage } from '#service/areas/support/new-messages.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import { businessHoursOf, queuesOf, widgetsOf } from '#service/areas/support/setup-records.ts';
import { changeTicket } from '#service/areas/support/tickets.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

/**
 * The web channel is shared with the sample data, so the conversation a test has just begun is
 * found as the latest one.
 */
const NEWEST = { orderBy: 'createdAt', descending: true, limit: 1 } as const;
const DOT =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';
/**
 * Wide enough that the figures do not depend on the date of the service's clock.
 */
const ALWAYS = { from: '2000-01-01', to: '2999-01-01' };

async function startWith(settings: Partial<WidgetSettings>) {
  const service = await startTestService();
  const id = supportId('widget website');
  // Parsing completes the settings from the schema, so a test names just those it is about.
  widgetsOf(service).update(id, {
    settings: widgetSettingsSchema.parse({ name: 'W', ...settings }),
  });
  const visitor = service.visitor();
  const address = `${service.secondOrigin}/chat/c/${id}`;
  // A UUID has 36 characters, the shortest handle that the routes accept.
  const handle = randomUUID();
  return {
    service,
    handle,
    open: async (query = '') => (await visitor.send(address + query)).text(),
    post: <Answer = object>(step: string, content: object = {}) =>
      visitor.post<Answer>(`${address}/${step}`, { handle, ...content }),
    // A fresh clientId each time, because a repeated one would mark the message as a second try of
    // the first.
    write: (more: object = {}) =>
      visitor.post(`${address}/messages`, { handle, body: 'Hi', clientId: randomUUID(), ...more }),
    figures: () => widgetEventsIn(service, id, ALWAYS),
  };
}

test.each([
  { offlineBehavior: 'form', says: 'Back on Sunday', offers: 'name="email"', takes: true },
  { offlineBehavior: 'message', says: 'Back on Sunday', offers: 'id="composer" hidden' },
  { offlineBehavior: 'hide', says: 'Back on Sunday', offers: 'data-view="hidden"' },
] as const)('a closed chat keeps to "$offlineBehavior"', async (row) => {
  const businessHoursId = supportId('hours studio');
  const { offlineBehavior, says, offers } = row;
  const offlineMessage = 'Back on Sunday';
  const chat = await startWith({ offlineBehavior, offlineMessage, businessHoursId });
  // No days at all means closed; every day from 00:00 to 24:00 means open. Neither depends on the
  // hour at which the test runs.
  const setHours = (closed: boolean) =>
    businessHoursOf(chat.service).update(businessHoursId, {
      schedule: closed
        ? {}
        : Object.fromEntries(WEEKDAYS.map((day) => [day, [['00:00', '24:00']]])),
    });
  setHours(true);
  const page = await chat.open();
  expect(page).toContain(says);
  expect(page).toContain(offers);
  // Just the first row has the key takes: its form accepts a first message after hours, while the
  // other two refuse it.
  if ('takes' in row) await chat.write();
  else await expect(chat.write()).rejects.toMatchObject({ code: 'CHAT_CLOSED' });

  // One message during open hours begins the conversation that the last step relies on.
  setHours(false);
  await chat.write();
  setHours(true);
  // Who is in a conversation can finish it.
  await chat.write();
});

test('what the widget asks first is demanded once, and reaches the desk', async () => {
  const chat = await startWith({
    prechat: { enabled: true, name: 'required', email: 'optional', phone: 'off' },
  });
  // Name and email are asked for and phone is off, hence two fields.
  expect((await chat.open()).match(/name="(name|email|phone)"/g)).toHaveLength(2);
  // Fails for the missing name; the optional email does not make up for it.
  await expect(chat.write({ email: 'dana@example.com' })).rejects.toMatchObject({ status: 400 });
  await chat.write({ name: 'Dana', email: 'dana@example.com' });
  // An empty name passes now that a conversation exists, and must not wipe out the stored one.
  await chat.write({ name: '' });
  // The list must match in length too, so this also proves that both messages led to a single
  // identity.
  expect(identitiesOf(chat.service).where({ handle: chat.handle })).toMatchObject([
    { displayName: 'Dana', email: 'dana@example.com', customerId: null },
  ]);
});

test('a past conversation waits behind its starter once its last reply was read, and is rated', async () => {
  const chat = await startWith({ uploadsEnabled: false });
  const file = { name: 'plan.txt', mimeType: 'text/plain', contentBase64: btoa('plan') };
  // Refused before anything is stored, so the next message is the one that begins the
  // conversation.
  await expect(chat.write({ file })).rejects.toMatchObject({ status: 400 });
  await chat.write();
  const { service } = chat;
  await service.store.transaction(() => {
    const [conversation] = conversationsOf(service).where(
      { channelId: supportId('channel web') },
      NEWEST,
    );
    const agent = sampleActor(service, 'support', { daysAgo: 0 });
    addMessage(agent, conversation?.id ?? '', { body: 'Done' });
    // A conversation is past, and can be rated, once its ticket is finished; the reply alone would
    // not do.
    changeTicket(agent, ticketsOf(service).get(conversation?.ticketId ?? ''), {
      status: 'resolved',
    });
  });
  await service.clock.advance(5000);
  const look = () => chat.post<{ isPast: boolean; asksRating: boolean }>('thread');
  // The first look still finds the reply unread, though it shows it. That look counts as reading,
  // so the second one finds the conversation past.
  expect(await look()).toMatchObject({ isPast: false, asksRating: true });
  expect(await look()).toMatchObject({ isPast: true });
  await chat.post('rating', { score: 5 });
  expect(await look()).toMatchObject({ asksRating: false });
});

test('the page speaks the visitor’s language, in the widget’s colours and with its articles', async () => {
  const chat = await startWith({ theme: 'dark', accent: '#ffee00' });
  const page = await chat.open('?lang=ar');
  // The accent is a light yellow, so the text on it must come out black.
  expect(page).toMatch(/lang="ar".*color-scheme: dark; --accent: #ffee00; --on-accent: #000000/);
  expect(page).toContain('اطرح سؤالاً');
  expect(page).toContain('مواعيد التوصيل ومناطقه');
  // An article's English title would show that the list ignores the page's language.
  expect(page).not.toContain('Warranty and repairs');
});

test('an AI Employee is named as one', async () => {
  const { service, write, post } = await startWith({});
  queuesOf(service).update(supportId('queue general'), { routingMode: 'least_busy' });
  await write({ body: 'What are your delivery times?' });
  await service.clock.advance(2000);
  const { messages } = await post<{ messages: { name: string }[] }>('thread');
  // The visitor's question comes first, so the last message is the answer.
  expect(messages.at(-1)?.name).toBe('Noor · AI');
});

test('beside a reply stands the photo that its agent has chosen, or else their initials', async () => {
  const { service, handle, write, post } = await startWith({});
  await write();
  // The empty defaults keep the types satisfied; a missing row would give an empty id and make a
  // later step fail.
  const [{ id: identityId = '' } = {}] = identitiesOf(service).where({ handle });
  const [{ id = '' } = {}] = conversationsOf(service).where({ identityId });
  const priya = sampleActor(service, 'support', { daysAgo: 0 });
  await service.store.transaction(() => addMessage(priya, id, { body: 'Hello' }));
  await service.clock.advance(5000);
  const face = async () => {
    const { messages } = await post<{ messages: { face: { photo: string | null } | null }[] }>(
      'thread',
    );
    return messages.map((message) => message.face);
  };
  // The first entry is the visitor's own message, which has no face. The second is the reply of an
  // agent without a photo.
  expect(await face()).toEqual([null, { photo: null, initials: 'PN' }]);

  const photo = `${COMPANY}/support/agents/${samplePerson('support').accountId}/photo`;
  const picture = { mimeType: 'image/png', contentBase64: DOT };
  await (await service.signIn('support')).put(photo, picture);
  const address = (await face())[1]?.photo ?? '';
  // The address is a path, so the origin goes before it. A new visitor without a handle or sign-in
  // must be able to load it.
  const shown = await service.visitor().send(service.secondOrigin + address);
  expect(shown.headers.get('Content-Type')).toBe('image/png');
});

test('each figure of the widget counts what visitors did', async () => {
  const chat = await startWith({});
  // The sample data may hold figures already, so the test compares differences rather than totals.
  const before = chat.figures();
  for (const event of ['opens', 'starters', 'articleViews', 'quickReplies']) {
    await chat.post('events', { event });
  }
  const search = (query: string) => chat.post<{ articles: string }>('help', { query });
  expect((await search('warranty')).articles).toContain('five-year');
  // Markup in the query must do no harm to the search, and finding nothing counts towards
  // helpEmpty.
  expect((await search('<b>spaceship</b>')).articles).toContain('Nothing found');
  // This figure belongs to the help route, so a page may not report it as an event.
  await expect(chat.post('events', { event: 'helpEmpty' })).rejects.toMatchObject({ status: 400 });
  // One opens event adds to both loads and opens. The two searches give helpSearches 2, and the
  // one without a result gives helpEmpty 1.
  const more = { loads: 1, opens: 1, starters: 1, helpSearches: 2, helpEmpty: 1 };
  const expected = { ...more, articleViews: 1, quickReplies: 1 };
  for (const [kind, count] of Object.entries(expected)) {
    const key = kind as keyof typeof expected;
    // The figure's name is passed as the message, so a failure says which one is off.
    expect(chat.figures()[key] - before[key], kind).toBe(count);
  }
});
