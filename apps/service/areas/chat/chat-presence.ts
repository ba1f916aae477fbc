import type { ChatMemberSettings, ChatPresence } from '#contracts/communications/chat.ts';
import type { PresenceStatus } from '#contracts/office/live.ts';
import { hasPassed, SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { type Chatter, chatSettingsOf, pairId } from './chat-records.ts';

/** Pages signal once a minute; one signal may be lost. */
const ONLINE_FOR_MS = 150 * SECOND_MS;

const PRESENCE_IN_OFFICE: Record<PresenceStatus, ChatPresence> = {
  online: 'online',
  away: 'away',
  busy: 'dnd',
  do_not_disturb: 'dnd',
};

export const DEFAULT_CHAT_SETTINGS: ChatMemberSettings = {
  availability: 'auto',
  statusText: null,
  statusEmoji: null,
  statusUntil: null,
  readReceipts: true,
  quietFrom: null,
  quietTo: null,
  keywords: [],
};

const lastSeenIn = keptInMemory(() => new Map<string, number>());

export function noteSeen(chatter: Chatter): void {
  lastSeenIn(chatter).set(pairId(chatter.organizationId, chatter.account.id), chatter.clock.now());
}

/** A status that has run out is none: pages never look at the clock. */
export function settingsOf(company: CompanyContext, accountId: string): ChatMemberSettings {
  const stored = chatSettingsOf(company).find(accountId);
  if (!stored) return DEFAULT_CHAT_SETTINGS;
  const { id: _, ...settings } = stored;
  const isOver = settings.statusUntil && hasPassed(company.clock, settings.statusUntil);
  return isOver
    ? { ...settings, statusText: null, statusEmoji: null, statusUntil: null }
    : settings;
}

/**
 * "Do not disturb" counts wherever it was chosen. Then comes what somebody chose for the chat, their
 * status in the office, and their open pages.
 */
export function chatPresenceOf(
  company: CompanyContext,
  personId: string,
  { availability } = settingsOf(company, personId),
): ChatPresence {
  const sessions = liveChannelOf(company).sessions(company.organizationId);
  const session = sessions.find(({ participant }) => participant.actorId === personId);
  const inOffice = session && PRESENCE_IN_OFFICE[session.state.status];
  if (inOffice === 'dnd' || availability === 'dnd') return 'dnd';
  if (availability !== 'auto') return availability;
  return inOffice ?? (wasSeen(company, personId) ? 'online' : 'offline');
}

/** Whatever they show to others. */
export function hasPageOpen(company: CompanyContext, personId: string): boolean {
  const sessions = liveChannelOf(company).sessions(company.organizationId);
  const isInOffice = sessions.some(({ participant }) => participant.actorId === personId);
  return isInOffice || wasSeen(company, personId);
}

function wasSeen(company: CompanyContext, personId: string): boolean {
  const seenAt = lastSeenIn(company).get(pairId(company.organizationId, personId)) ?? 0;
  return company.clock.now() - seenAt < ONLINE_FOR_MS;
}
