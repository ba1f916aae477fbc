/*
 * Plays three random days on a test service and checks that what the customers asked was answered
 * exactly once, at the address it was asked from. `write` sends lines and notes them in the books;
 * the agents made by `startAgent` work through the service's calls, opening a conversation in one
 * turn and handling it in a later one, so that others can act in between. After 150 steps the
 * staff work on, while no customer writes, until a whole round finds nothing to do. Then the books
 * are compared with what the customers can read.
 */
import { expect, test } from 'vitest';
import type { ConversationCalls } from '#contracts/support/conversation-calls.ts';
import type { SupportMessage } from '#contracts/support/conversations.ts';
import type { ChannelType } from '#contracts/support/support.ts';
import type { SupportCalls } from '#contracts/support/support-calls.ts';
import type { TicketCalls } from '#contracts/support/ticket-calls.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { MINUTE_MS, SECOND_MS } from '#service/frame/clock.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { startTestService, type TestService } from '#service/testing/test-service.ts';
import { findConversationOf, receiveMessage } from './customer/customer-messages.ts';
import { showThread } from './customer/customer-thread.ts';
import { supportId } from './sample/sample-setup.ts';
import { channelsOf, queuesOf } from './setup-records.ts';

const ONE = 'support/conversations/:id';
/**
 * Email stands twice, so it gets two of the five places when addresses are dealt out.
 */
const CHANNELS = ['web', 'whatsapp', 'instagram', 'email', 'email'] as const;
const STAFF = ['support', 'manager', 'admin', 'owner'] as const;

const EASY = 'What are your delivery times?';
const HARD = 'Where is my table?';
const THANKS = 'Great, thank you!';
/** An AI Employee's answer to the easy one. */
const ARTICLE = /We deliver/;

/**
 * Two addresses share each person. The name goes out as `displayName`, and by it the agents later
 * find what belongs together.
 */
interface Address {
  person: string;
  channel: ChannelType;
  handle: string;
}

/** It knows nothing of conversations and tickets. */
interface Books {
  /** By the message: what was written, and where. */
  written: Map<string, { from: Address; body: string }>;
  /** The messages of people whom no reply reaches. */
  phoned: Set<string>;
}

/** The same throws for the same seed. */
function throwDice(seed: number) {
  // With seed 1 the state starts at 7919 and the first throw is 382258049 / 2147483647, about
  // 0.178. A state of 0 would stay 0, so a seed must not be 0. The products stay below 2 to the
  // 53rd, so they are exact.
  let state = seed * 7919;
  const next = () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
  return {
    happens: (chance: number) => next() < chance,
    // `next` stays below 1, so `upTo(3)` gives 1, 2 or 3: a throw of 0.178 gives 1, one of 0.9
    // gives 3.
    upTo: (most: number) => 1 + Math.floor(next() * most),
    oneOf: <Item>(items: readonly Item[]) => items[Math.floor(next() * items.length)] as Item,
  };
}

/**
 * Customers and agents throw the same dice, so one more throw anywhere changes everything that
 * follows it on that day.
 */
interface Day {
  service: TestService;
  dice: ReturnType<typeof throwDice>;
  books: Books;
  customers: Address[];
}

/** In a burst of lines, some of which are sent again since their answer was lost. */
function write({ service, dice, books }: Day, from: Address): Promise<void> {
  return service.store.transaction(() => {
    for (let lines = dice.upTo(3); lines > 0; lines--) {
      const body = dice.oneOf([EASY, HARD, HARD, THANKS]);
      // The number of lines already in the books makes each `clientId` new. Sending the same
      // object again repeats that `clientId`, and only the id from the first sending is noted.
      const message = {
        channelId: supportId(`channel ${from.channel}`),
        from: { handle: from.handle, displayName: from.person },
        clientId: `line ${books.written.size}`,
        body,
      };
      books.written.set(receiveMessage(service, message).id, { from, body });
      if (dice.happens(0.2)) receiveMessage(service, message);
    }
  });
}

/** Goes by nothing but what the desk shows. */
async function startAgent(day: Day, key: SampleKey) {
  const { service, dice, books, customers } = day;
  const client = await service.signIn(key);
  const desk = client.calls<ConversationCalls & SupportCalls & TicketCalls>();
  await desk('POST support/agents/me')({ status: 'online' });
  // Set by `look` in one turn, taken up and cleared by `work` in the next.
  let opened: string | undefined;
  let backAt = 0;

  // Gives true when the call went through and false when it was refused with this code. Any other
  // failure is thrown again and ends the test.
  async function unless(code: string, call: Promise<unknown>): Promise<boolean> {
    const failure = await call.then(
      () => null,
      (refusal) => refusal,
    );
    if (failure && failure.code !== code) throw failure;
    return !failure;
  }

  /** Opens the one that has waited longest, what is new first. Gives whether there was any. */
  async function look(): Promise<boolean> {
    for (const view of ['mine', 'unassigned'] as const) {
      const { items } = await desk('GET support/inbox')({ view, bucket: 'open', sort: 'waiting' });
      const waiting = items.filter(({ waitingSince }) => waitingSince);
      // The list comes sorted by waiting time, so the first match is the longest wait. With A read
      // and B unread after it, B is opened; with none unread, A.
      const next = waiting.find(({ unread }) => unread) ?? waiting[0];
      if (!next) continue;
      // A refused take leaves `opened` unset, yet `look` still gives true, so the round counts as
      // busy and the agent looks again.
      const isOwn =
        view === 'mine' || (await unless('ALREADY_ASSIGNED', desk(`POST ${ONE}/take`)(next.id)));
      if (isOwn) {
        opened = next.id;
        await desk(`POST ${ONE}/read`)(next.id);
      }
      return true;
    }
    return false;
  }

  async function handle(id: string, isOpenHours: boolean): Promise<void> {
    const { conversation, messages } = await desk(`GET ${ONE}`)(id, { limit: 200 });
    // Between opening and handling, a transfer or a merge may have given the conversation to
    // somebody else.
    if (conversation.assignee?.userId !== samplePerson(key).accountId) return;
    const own = customers.filter(({ person }) => person === conversation.customer.name);
    // They go on writing while the agent presses.
    if (isOpenHours && own.length > 0 && dice.happens(0.2)) {
      // The new lines come after the thread was fetched, so `messages` and `seen` below do not
      // hold them. They may also arrive from the person's other address.
      await service.clock.advance(1);
      await write(day, dice.oneOf(own));
    }

    const said = messages.filter(({ kind }) => kind === 'message');
    const inbound = said.filter(({ direction }) => direction === 'inbound');
    // Names the last customer message this agent has read; null says there was none. It goes along
    // with the replies and the status change.
    const seen = { newestInbound: inbound.at(-1)?.id ?? null };
    const failed = said.filter(({ delivery }) => delivery?.status === 'failed');
    // A question is settled by a phone call, by an article at or after it, or by a reply that
    // names its id and has not failed. Replies carry the ids for this purpose.
    const isAnswered = (question: SupportMessage) =>
      books.phoned.has(question.id) ||
      said.slice(said.indexOf(question)).some(({ body }) => ARTICLE.test(body)) ||
      said.some((one) => one.body.includes(question.id) && !failed.includes(one));
    const open = inbound.filter((one) => one.body !== THANKS && !isAnswered(one));
    const toRetry = failed.filter(
      ({ body, delivery }) => delivery?.retryable && open.some((one) => body.includes(one.id)),
    );
    for (const reply of toRetry) await desk('POST support/messages/:id/retry')(reply.id);
    // A question whose failed reply is being retried gets no second one. With m1 and m2 open and a
    // retryable "For m1", the reply is sent again and only m2 is left here.
    const ids = open
      .map((one) => one.id)
      .filter((one) => !toRetry.some(({ body }) => body.includes(one)));

    // A failure that cannot be retried means that writing is no use here, so the questions are
    // noted as answered by phone.
    if (ids.length > 0 && failed.some(({ delivery }) => !delivery?.retryable)) {
      for (const one of ids) books.phoned.add(one);
    } else if (ids.length > 0 && dice.happens(0.1)) {
      const queues = [supportId('queue general'), supportId('queue billing')];
      // Takes whichever of the two queues the conversation is not in. The turn ends there, with
      // the questions still unanswered.
      const queueId = queues.find((one) => one !== conversation.queue?.id) ?? '';
      return desk(`POST ${ONE}/transfer`)(id, { queueId });
    } else if (ids.length > 0) {
      // Both sendings share one `clientId`, built from the agent and the first question. If the
      // second counted as a new reply, the customer would read two answers and the check at the
      // end would fail.
      const reply = { body: `For ${ids.join()}`, clientId: `${key} ${ids[0]}` };
      for (let times = dice.upTo(2); times > 0; times--)
        await desk(`POST ${ONE}/reply`)(id, reply, { seen });
      if (dice.happens(0.5)) return;
    }
    // After a retry the status is left alone, since the reply may fail again.
    if (toRetry.length > 0) return;
    // Fetched again for the ticket's present version, as the reply may have changed it. `seen`
    // stays that of the first fetch, so a line written meanwhile can still refuse the change.
    const { ticket } = await desk(`GET ${ONE}`)(id, { limit: 1 });
    if (!ticket || isFinished(ticket)) return;
    const change = {
      version: ticket.version,
      status: dice.oneOf(['resolved', 'waiting'] as const),
    };
    await unless('CUSTOMER_WROTE', desk('PATCH support/tickets/:id')(ticket.id, change, { seen }));
  }

  /** Two tickets of a person become one, and two of their addresses one contact. */
  async function merge(): Promise<void> {
    const { items } = await desk('GET support/inbox')({ limit: 100 });
    const one = dice.oneOf(items);
    const other = items.find(
      ({ customer, ticket }) =>
        customer.name === one.customer.name && ticket?.id !== one.ticket?.id,
    );
    if (!one.ticket || !other?.ticket) return;
    const into = { targetTicketId: other.ticket.id };
    // A refusal is allowed for, as the other ticket may be closed or this one merged before. The
    // contacts below are merged either way, if they differ and share a channel type.
    await unless('INVALID_TRANSITION', desk('POST support/tickets/:id/merge')(one.ticket.id, into));
    const [source, target] = [one.customer.identityId, other.customer.identityId];
    if (source !== target && one.channelType === other.channelType)
      await desk('POST support/identities/:id/merge')(source, { targetIdentityId: target });
  }

  /** What is under way and looks answered. */
  async function tidyUp(): Promise<void> {
    const { items } = await desk('GET support/tickets')({ status: 'in_progress', limit: 5 });
    const ticketIds = items.map(({ id }) => id);
    const change = { status: 'resolved' } as const;
    // Tickets that refuse are reported in the answer instead of failing the call, so `unless` is
    // not needed.
    if (ticketIds.length > 0) await desk('POST support/tickets/bulk')({ ticketIds, change });
  }

  /** Gives whether there was anything to do. */
  return async function work(isOpenHours: boolean): Promise<boolean> {
    // After hours the lunch break no longer holds anybody back, or open questions could be left
    // over.
    if (isOpenHours && service.clock.now() < backAt) return false;
    const isAtLunch = isOpenHours && dice.happens(0.03);
    // Repeated at each turn, because an agent who is silent for long is shown as away.
    await desk('POST support/agents/me')({ status: isAtLunch ? 'away' : 'online' });
    backAt = isAtLunch ? service.clock.now() + 45 * MINUTE_MS : 0;
    if (isAtLunch) return false;
    if (isOpenHours && key !== 'support' && dice.happens(0.1)) await merge();
    if (!opened) {
      if (isOpenHours && key !== 'support' && dice.happens(0.1)) await tidyUp();
      return look();
    }
    const id = opened;
    // Cleared before handling, so that the next turn looks anew even when `handle` returns early.
    opened = undefined;
    await handle(id, isOpenHours);
    return true;
  };
}

test.each([1, 2, 3])(
  'on random day %i each customer is answered once, where they wrote',
  async (seed) => {
    const service = await startTestService();
    const dice = throwDice(seed);
    const books: Books = { written: new Map(), phoned: new Set() };
    const customers = Array.from({ length: 40 }, (_, place): Address => {
      // Every other person writes twice in the same way, the others in two.
      const channel = CHANNELS[(place % 4 < 2 ? place >> 1 : place) % CHANNELS.length] ?? 'email';
      const handle = `${place % 10 === 0 ? 'bounce' : 'me'}@home-${place}.example`;
      return { person: `Customer ${place >> 1}`, channel, handle };
    });
    const members = STAFF.slice(0, 3).map((key) => ({
      userId: samplePerson(key).accountId,
      role: 'agent' as const,
    }));
    // The first three of the staff belong to this queue; the owner does not.
    queuesOf(service).update(supportId('queue general'), { routingMode: 'least_busy', members });
    const day = { service, dice, books, customers };
    const staff = await Promise.all(STAFF.map((key) => startAgent(day, key)));
    const mails: { to: string; text: string }[] = [];
    const pass = async (ms: number) => {
      await service.clock.advance(ms);
      // `splice(0)` empties the outbox while copying it, so each mail is collected once.
      mails.push(...outboxIn(service).splice(0));
    };

    for (let step = 0; step < 150; step++) {
      // WhatsApp is out of order for steps 51 to 79, so that replies on it can fail and be
      // retried.
      const status = step > 50 && step < 80 ? 'needs_attention' : 'connected';
      channelsOf(service).update(supportId('channel whatsapp'), { status });
      await pass(dice.happens(0.3) ? dice.upTo(900) : dice.upTo(5) * MINUTE_MS);
      if (dice.happens(0.4)) await write(day, dice.oneOf(customers));
      for (const work of staff) if (dice.happens(0.7)) await work(true);
    }
    for (let isBusy = true, round = 0; isBusy && round < 500; round++) {
      isBusy = false;
      // `work` stands before `||`, since the other way round one busy agent would keep the rest of
      // the staff from their turn.
      for (const work of staff) isBusy = (await work(false)) || isBusy;
      await pass(10 * SECOND_MS);
    }

    function readBy({ channel, handle }: Address): string[] {
      if (channel === 'email')
        return mails.filter(({ to }) => to === handle).map(({ text }) => text);
      const conversation = findConversationOf(service, supportId(`channel ${channel}`), handle);
      return showThread(service, conversation).map(({ id, body }) => `${id} ${body}`);
    }
    const left = [...books.written].flatMap(([id, { from, body }]) => {
      const read = readBy(from);
      const told = read.slice(read.findIndex((text) => text.startsWith(id)));
      // A text that starts with the id is the question itself; one that holds it further on is a
      // reply. A call counts as one more answer, so a reply and a call together make two and fail.
      const answers = [
        ...read.filter((text) => text.includes(id) && !text.startsWith(id)),
        ...(books.phoned.has(id) ? ['by phone'] : []),
      ];
      // An article names no question, so it counts only where no other answer was found, and once
      // at most.
      if (answers.length === 0 && body === EASY)
        answers.push(...told.filter((text) => ARTICLE.test(text)).slice(0, 1));
      // What is kept here shows up in the failure with all that the customer could read.
      return body === THANKS || answers.length === 1 ? [] : { id, from, body, answers, read };
    });
    expect(left).toEqual([]);
  },
);
