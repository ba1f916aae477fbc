/*
 * Answers who may chat, who was chosen for a conversation, and how a person looks to the one
 * asking. `Roster` keeps each answer from its first lookup, so a later change goes unseen by that
 * instance and a new answer needs a new one.
 */
import type { ChatMemberSettings, ChatPerson } from '#contracts/communications/chat.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers, findMember, membersOf, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
import { chatPresenceOf, DEFAULT_CHAT_SETTINGS, settingsOf } from './chat-presence.ts';
import type { Chatter } from './chat-records.ts';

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
  // One unknown id refuses the whole choice, before the caller gets a single account id.
  const accountIds = chosen.map((member) => {
    if (!member) throw invalid('Somebody you chose is not a member of this company.');
    return member.accountId;
  });
  // Somebody chosen both by account and by member id comes out once, in the place where they were
  // first named.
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
    // The alias goes first, so a visitor who knows a member by another name is not given the
    // account's name.
    this.nameOf = remembering(
      (id) => outsider?.aliasOf(id) ?? accountsIn(company).find(id)?.name ?? '',
    );
    this.isMember = remembering((id) => findMember(company, id) !== undefined);
    this.settingsOf = remembering((id) => settingsOf(company, id));
    // Somebody without a member record, such as a visitor, has no status to compare and so does
    // not count as gone.
    const hasLeft = (accountId: string) =>
      membersOf(company).where({ accountId })[0]?.status === 'removed';
    this.personOf = remembering((userId) => {
      const settings = this.settingsOf(userId);
      const isGone = hasLeft(userId);
      const { statusText, statusEmoji } = outsider || isGone ? DEFAULT_CHAT_SETTINGS : settings;
      // Presence and status text are decided apart. A visitor allowed to see availability gets the
      // real presence but still the default, empty status; for somebody removed, both are withheld
      // from everyone.
      const isTold = !isGone && (!outsider || outsider.showsAvailability(userId));
      const presence = isTold ? chatPresenceOf(company, userId, settings) : 'offline';
      return { userId, name: this.nameOf(userId), presence, statusText, statusEmoji };
    });
  }
}

function remembering<Found>(find: (id: string) => Found): (id: string) => Found {
  const known = new Map<string, Found>();
  return (id) => {
    // `??` lets a remembered `false` or empty name stand. Only null or undefined would be looked
    // up again.
    const found = known.get(id) ?? find(id);
    known.set(id, found);
    return found;
  };
}
