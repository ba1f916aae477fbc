import { otherParticipant } from '#communications/messenger/conversation-rules.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { marksOfMembers } from '#core/kit/forms/marks-of-members.ts';
import { repeatedIn } from '#core/kit/forms/use-namesakes.ts';
import { knownMarks } from '#core/service/known-marks.ts';

export type MarkedConversation = Conversation & { mark?: string | undefined };

/** Whoever has left has no mark, however often it is asked for. By reader and partner. */
const lookedUp = new Set<string>();

/** Chats with colleagues of one name get what tells them apart. */
export async function markPartners(
  org: string,
  userId: string,
  conversations: readonly Conversation[],
): Promise<MarkedConversation[]> {
  const direct = conversations.filter(({ kind }) => kind === 'direct');
  const repeated = repeatedIn(direct.map(({ name }) => name));
  const partnerOf = (one: Conversation) =>
    one.kind === 'direct' && repeated.has(one.name) ? otherParticipant(one, userId)?.userId : null;
  const partners = conversations.map(partnerOf);
  const unknown = partners
    .filter((id) => id && !knownMarks().has(id))
    .map((id) => `${userId} ${id}`)
    .filter((lookUp) => !lookedUp.has(lookUp));
  if (unknown.length > 0) {
    // The chats show without their marks, too, and are loaded again before long.
    const isDone = await marksOfMembers(org).catch(() => null);
    if (isDone) for (const lookUp of unknown) lookedUp.add(lookUp);
  }
  return conversations.map((one, index) => ({
    ...one,
    mark: knownMarks().get(partners[index] ?? ''),
  }));
}
