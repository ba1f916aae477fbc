/*
 * Decides who has a place in which chat. A conversation is one record, and each person in it has a
 * seat record whose id is made by pairId from the two ids, so access is one lookup: no seat, no
 * way in. Routes get a Place from placeIn or managedPlace and pass it on to the functions that
 * change things. Seats are added through addSeat and ended through endSeat, which also hands on
 * the manager's role when the one who goes held it.
 */
import { randomUUID } from 'node:crypto';
import { GENERAL_CHANNEL_KEY } from '#contracts/communications/chat.ts';
import { tellHeirs } from '#service/areas/hr/heirs.ts';
import { companiesIn } from '#service/directory/companies.ts';
import {
  activeMembers,
  findMember,
  type Member,
  permissionsOf,
} from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, forbidden, invalid, notFound } from '#service/frame/refusals.ts';
import { tellChanged } from './chat-events.ts';
import { mayChat } from './chat-people.ts';
import {
  type Chatter,
  conversationsOf,
  messagesOf,
  NEWEST_FIRST,
  pairId,
  type Seat,
  type StoredConversation,
  seatsOf,
} from './chat-records.ts';

/** A conversation, and the seat that lets somebody into it. */
export interface Place {
  conversation: StoredConversation;
  seat: Seat;
}

/**
 * Saved on the seat as it stands; without a visitorName the seat gets null from the defaults in
 * addSeat.
 */
export interface Person {
  personId: string;
  visitorName?: string;
}

/**
 * A missing seat and a closed conversation give the same undefined, so callers cannot tell the two
 * apart.
 */
export function findPlace(chatter: Chatter, conversationId: string): Place | undefined {
  const seat = seatsOf(chatter).find(pairId(conversationId, chatter.account.id));
  const conversation = seat && conversationsOf(chatter).get(conversationId);
  return seat && conversation?.closedAt === null ? { conversation, seat } : undefined;
}

/** The door of every route. To an outsider a conversation looks like one that does not exist. */
export function placeIn(chatter: Chatter, conversationId: string): Place {
  const place = findPlace(chatter, conversationId);
  if (!place) throw notFound();
  return place;
}

/**
 * Closed conversations are left out here too, so this list agrees with what findPlace would open.
 */
export function placesOf(chatter: Chatter): Place[] {
  return seatsOf(chatter)
    .where({ personId: chatter.account.id })
    .map((seat) => ({ seat, conversation: conversationsOf(chatter).get(seat.conversationId) }))
    .filter(({ conversation }) => !conversation.closedAt);
}

/** Those who administer chat manage every channel that they are in. */
export function canManage(company: CompanyContext, { conversation, seat }: Place): boolean {
  // A manager's seat is enough in every kind of chat. The permission counts in channels alone: an
  // administrator with a plain seat in a group or a direct chat manages nothing there.
  if (seat.role === 'manager') return true;
  const member = conversation.kind === 'channel' && findMember(company, seat.personId);
  return member ? permissionsOf(company, member).includes('communications.admin') : false;
}

/**
 * The order of the refusals matters. Somebody without a seat gets "not found" before managing is
 * looked at, so "forbidden" reaches only those who can already see the chat.
 */
export function managedPlace(chatter: Chatter, conversationId: string): Place {
  const place = placeIn(chatter, conversationId);
  if (!canManage(chatter, place)) throw forbidden('Only a manager of this chat can do this.');
  return place;
}

/** Its founder manages it. */
export function startConversation(
  founder: Chatter,
  details: Pick<StoredConversation, 'kind' | 'title'> & Partial<StoredConversation>,
  accountIds: readonly string[],
): Place {
  const conversation = saveNew(founder, details);
  const personId = founder.account.id;
  // The founder is seated before the others. If accountIds names the founder too, addPeople finds
  // this seat and skips it, and the manager's role is kept.
  const seat = addSeat(founder, conversation.id, { personId, role: 'manager' });
  addPeople(founder, conversation.id, accountIds);
  return { conversation, seat };
}

/** Two people have one direct conversation, whoever begins it and however often. */
export function directConversation(
  chatter: Chatter,
  partner: Person,
  self: Person = { personId: chatter.account.id },
): Place {
  if (partner.personId === self.personId) throw invalid('Choose somebody other than yourself.');
  // Sorting gives both sides the same key: "a" writing to "b" and "b" writing to "a" both look for
  // "a b".
  const key = [self.personId, partner.personId].sort().join(' ');
  const [known] = conversationsOf(chatter).where({ key });
  if (known) {
    // Opening a known chat again takes it out of the archive for the caller only; the partner's
    // seat is not touched. The seat can be counted on, since neither leaving a chat nor leaving
    // the company ends a seat in a direct one.
    const seat = seatsOf(chatter).update(pairId(known.id, self.personId), { archivedAt: null });
    return { conversation: known, seat };
  }
  const conversation = saveNew(chatter, { kind: 'direct', title: '', key });
  const seat = addSeat(chatter, conversation.id, self);
  addSeat(chatter, conversation.id, partner);
  tellChanged(chatter, conversation.id);
  return { conversation, seat };
}

/** Made at first use, and whoever has joined the company since is given a seat. */
export function generalChannel(company: CompanyContext): StoredConversation {
  const key = GENERAL_CHANNEL_KEY;
  const [known] = conversationsOf(company).where({ key });
  // The channel is dated from the founding of the company, not from the call that happens to
  // create it.
  const { createdAt } = companiesIn(company).get(company.organizationId);
  const channel =
    known ??
    saveNew(company, { kind: 'channel', title: 'General', visibility: 'public', key, createdAt });
  const seats = seatsOf(company).where({ conversationId: channel.id });
  const seated = new Set(seats.map(({ personId }) => personId));
  // The mark is the day they joined, not the time of this call, so what was written between the
  // two still counts as unread. These seats get the default role, so managing here comes from the
  // permission in canManage.
  for (const { accountId: personId, joinedAt: unreadAfter } of activeMembers(company)) {
    if (!seated.has(personId)) addSeat(company, channel.id, { personId, unreadAfter });
  }
  return channel;
}

/** They can read what came before, but it does not count as unread. */
export function addPeople(
  company: CompanyContext,
  conversationId: string,
  accountIds: readonly string[],
): void {
  // Read once before the loop, so that everybody added in one call starts from the same mark.
  const unreadAfter = newestTimeIn(company, conversationId) ?? '';
  for (const personId of accountIds) {
    // Somebody already seated is skipped, because a new seat would put the defaults in place of
    // their role, draft and mute. An account named twice is seated at its first turn and passed
    // over at the second.
    const isSeated = seatsOf(company).find(pairId(conversationId, personId));
    if (!isSeated) addSeat(company, conversationId, { personId, unreadAfter });
  }
  tellChanged(company, conversationId, { people: 'all' });
}

export function leaveConversation(chatter: Chatter, place: Place): void {
  const { kind, key } = place.conversation;
  if (kind === 'direct' || key === GENERAL_CHANNEL_KEY) {
    throw conflict('CANNOT_LEAVE', 'This chat cannot be left. You can mute or archive it.');
  }
  endSeat(chatter, place);
}

/** Or whoever comes back to the company would read what was written meanwhile, also about them. */
export function endSeatsOf(company: CompanyContext, leaver: Member): void {
  // The last step of this chain does the work: endSeat removes the seat and returns who took over,
  // if anybody had to. Seats in closed conversations end as well, but their heirs are not told.
  // All seats are gone before the first heir hears of it.
  const inherited = seatsOf(company)
    .where({ personId: leaver.accountId })
    .map((seat) => ({ seat, conversation: conversationsOf(company).get(seat.conversationId) }))
    .filter(({ conversation }) => conversation.kind !== 'direct')
    .map((place) => ({ ...place.conversation, heir: endSeat(company, place) }));
  for (const { id, title: name, heir, closedAt } of inherited) {
    const link = `messages/${id}`;
    if (heir && !closedAt) tellHeirs(company, leaver, [heir.personId], [{ name, link }], link);
  }
}

/** Groups and channels that nobody else manages. */
export function countManagedAlone(company: CompanyContext, { accountId }: Member): number {
  const managed = seatsOf(company).where({ personId: accountId, role: 'manager' });
  return managed.filter(({ conversationId }) => {
    const managers = seatsOf(company)
      .where({ conversationId, role: 'manager' })
      .filter(({ personId }) => findMember(company, personId));
    return managers.length === 1 && !conversationsOf(company).get(conversationId).closedAt;
  }).length;
}

/** Somebody may have got a role without the chat. */
export function handOnGroupsOf(company: CompanyContext, accountId: string): void {
  // Their own seat and role stay as they are. Another member is made manager beside them, and only
  // where no manager who may chat is left.
  if (mayChat(company, accountId)) return;
  const managed = seatsOf(company).where({ personId: accountId, role: 'manager' });
  for (const { conversationId } of managed) {
    if (handOn(company, conversationId)) tellChanged(company, conversationId, { people: 'all' });
  }
}

/**
 * The order counts. The change is told while the leaver still has a seat, and the seat is removed
 * before handOn looks, or the leaver could still pass for the manager and nobody would take over.
 */
function endSeat(company: CompanyContext, { conversation, seat }: Place): Seat | undefined {
  tellChanged(company, conversation.id, { people: 'all' });
  seatsOf(company).remove(seat.id);
  return seat.role === 'manager' ? handOn(company, conversation.id) : undefined;
}

/** Where no manager is left, the member who has been there longest takes over, and is given. */
function handOn(company: CompanyContext, conversationId: string): Seat | undefined {
  const seats = seatsOf(company);
  // Those who may not chat count neither as heirs nor as managers. With one manager who lost the
  // chat and two members who have it, the first of the two takes over. With nobody able, the chat
  // stays without a successor.
  const able = seats.where({ conversationId }).filter(({ personId }) => mayChat(company, personId));
  const [heir] = able;
  const isManaged = able.some(({ role }) => role === 'manager');
  return heir && !isManaged ? seats.save({ ...heir, role: 'manager' }) : undefined;
}

export function newestTimeIn(company: CompanyContext, conversationId: string): string | undefined {
  return messagesOf(company).where({ conversationId }, { ...NEWEST_FIRST, limit: 1 })[0]?.sentAt;
}

/**
 * The details come last and win over the defaults, which is how generalChannel sets its own key,
 * visibility and createdAt.
 */
function saveNew(
  company: CompanyContext,
  details: Pick<StoredConversation, 'kind' | 'title'> & Partial<StoredConversation>,
): StoredConversation {
  return conversationsOf(company).save({
    id: randomUUID(),
    key: null,
    visibility: null,
    topic: null,
    description: null,
    createdAt: timestamp(company.clock),
    closedAt: null,
    ...details,
  });
}

/**
 * The id follows from the conversation and the person, so one person has one seat per
 * conversation. Callers use a new conversation or check for a seat first.
 */
function addSeat(
  company: CompanyContext,
  conversationId: string,
  details: Pick<Seat, 'personId'> & Partial<Seat>,
): Seat {
  return seatsOf(company).save({
    id: pairId(conversationId, details.personId),
    conversationId,
    visitorName: null,
    role: 'member',
    seenUntil: null,
    unreadAfter: '',
    mutedUntil: null,
    archivedAt: null,
    starred: false,
    notifyLevel: 'all',
    draft: '',
    ...details,
  });
}
