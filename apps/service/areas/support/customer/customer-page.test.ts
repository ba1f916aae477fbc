/*
 * Checks what a customer gets to see and do, on the local customer page and in the website's chat
 * widget, and how incoming messages find their identity and conversation. A test lets a customer
 * write, over HTTP or straight through `receiveMessage`, then acts for the desk through its calls
 * or with a `sampleActor`. The outcome is read from the customer's side, from the records, or from
 * both. The handle stands for the customer throughout: requests with the same one belong together,
 * and another one is a stranger.
 */
import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import type { ConversationCalls } from '#contracts/support/conversation-calls.ts';
import type { ReplyAddition } from '#contracts/support/conversations.ts';
import {
  conversationsOf,
  identitiesOf,
  messagesOf,
  ticketEventsOf,
  ticketsOf,
} from '#service/areas/support/desk-records.ts';
import { addMessage } from '#service/areas/support/new-messages.ts';
import { supportId } from '#service/areas/support/sample/sample-setup.ts';
import {
  businessHoursOf,
  helpArticlesOf,
  widgetsOf,
} from '#service/areas/support/setup-records.ts';
import { changeTicket } from '#service/areas/support/tickets.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { findConversationOf, receiveMessage } from './customer-messages.ts';

const ONE = 'support/conversations/:id';

test('the customer sees replies but no notes, and rates a resolved ticket once', async () => {
  const service = await startTestService();
  const customer = service.visitor();
  const at = (step: string) =>
    `${service.origin}/local/customer/${service.organizationId}/${supportId('channel web')}/${step}?handle=laptop`;
  await customer.post(at('messages'), { body: 'Is it in stock?', clientId: 'one' });
  // The client id picks this message out from those of the sample data. The defaults only satisfy
  // the type of a possibly empty list.
  const [{ conversationId = '' } = {}] = messagesOf(service).where({ clientId: 'one' });
  const { ticketId } = conversationsOf(service).get(conversationId);
  const rate = (score = 4) => customer.post(at('rating'), { score });
  // Before the ticket is resolved there is nothing to rate.
  await expect(rate()).rejects.toMatchObject({ code: 'NOT_RATEABLE' });

  await service.store.transaction(() => {
    const agent = sampleActor(service, 'support', { daysAgo: 0 });
    addMessage(agent, conversationId, { body: 'Margin is thin', kind: 'note' });
    addMessage(agent, conversationId, { body: 'Yes, it is' });
    changeTicket(agent, ticketsOf(service).get(ticketId), { status: 'resolved' });
  });
  const thread = await (await customer.send(at('thread'))).text();
  // The matches come in page order, so this checks three things at once: the note is missing,
  // nothing appears twice, and the survey follows the reply.
  expect(thread.match(/in stock|Margin|Yes, it is|How did we do/g)).toEqual([
    'in stock',
    'Yes, it is',
    'How did we do',
  ]);

  const surveys = { conversationId, eventType: 'csat_requested' };
  expect(messagesOf(service).count(surveys)).toBe(1);

  // Sending the same score again is accepted, as after a double click, but leaves one event. A
  // different score is refused once the first one stands.
  await rate();
  await rate();
  expect(ticketsOf(service).get(ticketId).csat).toMatchObject({ score: 4 });
  expect(ticketEventsOf(service).count({ ticketId, type: 'csat_received' })).toBe(1);
  await expect(rate(5)).rejects.toMatchObject({ code: 'NOT_RATEABLE' });
});

test('both pages show what a reply carries, and then it counts as read', async () => {
  const service = await startTestService();
  const customer = service.visitor();
  const handle = randomUUID();
  const from = { handle };
  const channelId = supportId('channel web');
  const { conversationId: id } = await service.store.transaction(() =>
    receiveMessage(service, { channelId, from, body: 'Hello' }),
  );
  const desk = (await service.signIn('support')).calls<ConversationCalls>();
  const upload = (name: string) =>
    desk(`POST ${ONE}/attachments`)(id, {
      name,
      mimeType: 'text/plain',
      contentBase64: btoa(name),
    });
  // One file goes with the note and the other with the replies, so that the downloads below can
  // tell them apart.
  const [ours, theirs] = [await upload('ours.txt'), await upload('theirs.txt')];
  const note = { body: 'Mind the price', clientId: 'note', attachmentIds: [ours.id] };
  await desk(`POST ${ONE}/notes`)(id, note);
  const article = helpArticlesOf(service).get(supportId('article 0'));
  // The label holds markup to show that it is escaped, and the article is sent with another title
  // and no text, so its body must come from the stored article.
  const additions: ReplyAddition[] = [
    { kind: 'quick_replies', options: [{ id: 'yes', label: 'Yes <b>' }] },
    { kind: 'articles', items: [{ id: article.id, title: 'Times' }] },
    { kind: 'links', items: [{ label: 'Map', url: 'https://map.example/' }] },
  ];
  for (const content of additions) {
    // The kind serves as client id because it differs for each of the three replies.
    const reply = { body: 'Here', clientId: content.kind, attachmentIds: [theirs.id], content };
    await desk(`POST ${ONE}/reply`)(id, reply);
  }
  // Only the three replies carry `content`, so the filter leaves out the customer's message and
  // the note.
  const statuses = async () =>
    (await desk(`GET ${ONE}`)(id)).messages
      .filter(({ content }) => content)
      .map(({ delivery }) => delivery?.status);
  await service.clock.advance(5000);
  // Time alone must not turn a reply into a read one; fetching the thread below does.
  expect(await statuses()).toEqual(['sent', 'sent', 'sent']);

  const chat = `${service.secondOrigin}/chat/c/${supportId('widget website')}`;
  const { messages } = await customer.post<{ messages: { content: string }[] }>(`${chat}/thread`, {
    handle,
  });
  expect(await statuses()).toEqual(['read', 'read', 'read']);
  const local = `/local/customer/${service.organizationId}/${channelId}`;
  const page = await (await customer.send(`${local}/thread?handle=${handle}`)).text();
  // The widget answers with JSON whose messages hold HTML, the local page is HTML as a whole.
  // Joined to one string, both can pass the same checks.
  for (const shown of [messages.map(({ content }) => content).join(), page]) {
    expect(shown).toContain('value="Yes &lt;b&gt;"');
    expect(shown).toContain(article.body.slice(0, 20));
    expect(shown).toContain('href="https://map.example/"');
  }
  const statusOf = async (address: string) => (await customer.send(address)).status;
  for (const root of [chat, local]) {
    expect(await statusOf(`${root}/files/${theirs.id}?handle=${handle}`)).toBe(200);
    // A file that hangs on a note is answered as if it did not exist, and so is a reply's file
    // when asked for with a stranger's handle.
    expect(await statusOf(`${root}/files/${ours.id}?handle=${handle}`)).toBe(404);
    expect(await statusOf(`${root}/files/${theirs.id}?handle=${randomUUID()}`)).toBe(404);
  }
});

test('an invitation to live support is a link on both pages, and only to an address of ours', async () => {
  const service = await startTestService();
  const customer = service.visitor();
  const handle = randomUUID();
  const channelId = supportId('channel web');
  const ours = `${service.origin}/meeting/guest#invite=abc`;
  const theirs = 'https://meeting.example/guest#invite=abc';
  // It begins with the valid address, so a loose search for that one would also find this. The
  // checks below therefore compare whole `href` values.
  const expired = `${ours}old`;
  await service.store.transaction(() => {
    const { conversationId } = receiveMessage(service, {
      channelId,
      from: { handle },
      body: 'Hi',
    });
    const agent = sampleActor(service, 'support', { daysAgo: 0 });
    // The years are far enough from any clock setting in use here that one invitation is surely
    // over and the others are not.
    for (const [body, expiresAt] of [
      [ours, '2999-01-01T00:00:00Z'],
      [theirs, '2999-01-01T00:00:00Z'],
      [expired, '2001-01-01T00:00:00Z'],
    ] as const) {
      addMessage(agent, conversationId, { body, content: { kind: 'live_invite', expiresAt } });
    }
  });
  const chat = `${service.secondOrigin}/chat/c/${supportId('widget website')}/thread?lang=ar`;
  const local = `/local/customer/${service.organizationId}/${channelId}/thread?handle=${handle}`;
  for (const shown of [
    JSON.stringify(await customer.post(chat, { handle })).replaceAll('\\"', '"'),
    await (await customer.send(local)).text(),
  ]) {
    // The pattern runs to the closing quote and finds every link, so neither the foreign nor the
    // expired address may be one. The foreign address still appears as plain text, while the
    // expired one is not shown at all.
    expect(shown.match(/href="[^"]*/g)).toEqual([`href="${ours}`]);
    expect(shown).toContain('انضم إلى الدعم المباشر');
    expect(shown).toContain(theirs);
    expect(shown).not.toContain(expired);
  }
});

test('who was merged with somebody still sees their own conversation, and no other', async () => {
  const service = await startTestService();
  const channelId = supportId('channel web');
  // The first call for a handle starts its conversation; a later one returns whichever
  // conversation the new message went into.
  const conversationOf = (handle: string) =>
    conversationsOf(service).get(
      receiveMessage(service, { channelId, from: { handle }, body: `From ${handle}` })
        .conversationId,
    );
  const [phone, laptop] = [conversationOf('phone'), conversationOf('laptop')];
  const desk = (await service.signIn('owner')).calls<ConversationCalls>();
  await desk('POST support/identities/:id/merge')(phone.identityId, {
    targetIdentityId: laptop.identityId,
    reason: 'The same person',
  });
  // The conversation now belongs to the laptop's identity but keeps its own thread.
  // `conversationsBy` gets both by `identityId` and then compares `writerId`, or `identityId`
  // where there is none, with the handle's own identity.
  expect(conversationOf('phone')).toMatchObject({ id: phone.id, identityId: laptop.identityId });
  const seenBy = (handle: string) => findConversationOf(service, channelId, handle)?.id;
  expect([seenBy('phone'), seenBy('laptop')]).toEqual([phone.id, laptop.id]);
});

test('a first mail from a customer’s contact stands with that customer', async () => {
  const service = await startTestService();
  const mail = { channelId: supportId('channel email'), body: 'The door sticks.' };
  // The handle must be new: `identify` looks for a customer by address only when it does not know
  // the sender yet.
  const { conversationId } = receiveMessage(service, {
    ...mail,
    from: { handle: 'Farah@saffron.example' },
  });
  const { identityId } = conversationsOf(service).get(conversationId);
  // The company's name is filled in because the customer found is a business; for another kind it
  // would stay null.
  expect(identitiesOf(service).get(identityId)).toMatchObject({
    customerId: sampleId('customer saffron'),
    company: 'Saffron Café',
  });
});

test('who writes to a closed chat is noted once as having found nobody', async () => {
  const service = await startTestService();
  const businessHoursId = supportId('hours studio');
  // A schedule without any days is never open, so the test does not depend on the hour at which
  // the clock starts.
  businessHoursOf(service).update(businessHoursId, { schedule: {} });
  const { id, settings } = widgetsOf(service).get(supportId('widget website'));
  // `isChatClosed` goes by the hours named in the widget's settings, and without any it takes the
  // chat as open.
  widgetsOf(service).update(id, { settings: { ...settings, businessHoursId } });
  const write = (body: string) =>
    service.store.transaction(() => {
      const from = { handle: 'laptop' };
      return receiveMessage(service, { channelId: supportId('channel web'), from, body });
    });
  await write('Hello?');
  const { conversationId } = await write('Anybody there?');
  const { ticketId } = conversationsOf(service).get(conversationId);
  // The first message finds a conversation that is not waiting and records the event. The second
  // finds `waitingSince` set by the first, so it adds none.
  expect(ticketEventsOf(service).count({ ticketId, type: 'offline_message' })).toBe(1);
});
