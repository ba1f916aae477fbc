import type {
  ChatMemberSettings,
  ChatPerson,
  ChatPresence,
} from '#contracts/communications/chat.ts';
import type { PresenceStatus } from '#contracts/office/live.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers, findMember, permissionsOf } from '#service/directory/members.ts';
import { hasPassed, SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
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

/** What somebody chose comes first, then their status in the office, then their open pages. */
export function chatPresenceOf(
  company: CompanyContext,
  personId: string,
  { availability } = settingsOf(company, personId),
): ChatPresence {
  if (availability !== 'auto') return availability;
  const sessions = liveChannelOf(company).sessions(company.organizationId);
  const inOffice = sessions.find(({ participant }) => participant.actorId === personId);
  if (inOffice) return PRESENCE_IN_OFFICE[inOffice.state.status];
  return wasSeen(company, personId) ? 'online' : 'offline';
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

export function mayChat(company: CompanyContext, accountId: string): boolean {
  const member = findMember(company, accountId);
  return member !== undefined && permissionsOf(company, member).includes('communications.read');
}

/** Account ids, each once. Anybody who is not an active member is refused. */
export function chosenMembers(
  company: CompanyContext,
  { userIds, memberIds = [] }: { userIds: string[]; memberIds?: string[] },
): string[] {
  const members = activeMembers(company);
  const chosen = [
    ...userIds.map((id) => members.find(({ accountId }) => accountId === id)),
    ...memberIds.map((id) => members.find((member) => member.id === id)),
  ];
  const accountIds = chosen.map((member) => {
    if (!member) throw invalid('Somebody you chose is not a member of this company.');
    return member.accountId;
  });
  return [...new Set(accountIds)];
}

/** For the length of one answer: each person is looked up once. */
export class Roster {
  readonly nameOf: (accountId: string) => string;
  readonly isMember: (accountId: string) => boolean;
  readonly settingsOf: (accountId: string) => ChatMemberSettings;
  readonly personOf: (accountId: string) => ChatPerson;

  constructor(company: CompanyContext & Pick<Chatter, 'outsider'>) {
    const { outsider } = company;
    this.nameOf = remembering(
      (id) => outsider?.aliasOf(id) ?? accountsIn(company).find(id)?.name ?? '',
    );
    this.isMember = remembering((id) => findMember(company, id) !== undefined);
    this.settingsOf = remembering((id) => settingsOf(company, id));
    this.personOf = remembering((userId) => {
      const settings = this.settingsOf(userId);
      const { statusText, statusEmoji } = outsider ? DEFAULT_CHAT_SETTINGS : settings;
      const isTold = !outsider || outsider.showsAvailability(userId);
      const presence = isTold ? chatPresenceOf(company, userId, settings) : 'offline';
      return { userId, name: this.nameOf(userId), presence, statusText, statusEmoji };
    });
  }
}

function remembering<Found>(find: (id: string) => Found): (id: string) => Found {
  const known = new Map<string, Found>();
  return (id) => {
    const found = known.get(id) ?? find(id);
    known.set(id, found);
    return found;
  };
}
