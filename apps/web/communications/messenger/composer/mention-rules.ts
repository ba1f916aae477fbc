/*
 * Finds the mention being typed at the caret, suggests people for it, and works out whom a text
 * mentions. Everybody at once is carried through as a person with the id EVERYONE_ID, until
 * mentionsIn turns that entry into a flag.
 */
import type { Conversation } from '#contracts/communications/chat.ts';
import type { MentionedPerson } from '#rules/communications/rich-text/parse-inline.ts';
import { mentionedIn } from '#rules/texts/mentions.ts';
import { containsFolded, findByName } from '#rules/texts/search-matching.ts';

export const EVERYONE_ID = '*';

const MOST_SUGGESTIONS = 8;

export interface MentionQuery {
  query: string;
  /** Where its "@" stands. */
  start: number;
}

export function findMentionQuery(text: string, caret: number): MentionQuery | null {
  const query = /(?:^|\s)@([\p{L}\p{N}_.-]{0,30})$/u.exec(text.slice(0, caret))?.[1];
  // A lone @ gives an empty query, which is still a hit, hence the test for undefined.
  return query === undefined ? null : { query, start: caret - query.length - 1 };
}

/** `everyone` is that word in the member's language. */
export function suggestMentions(
  query: string,
  { kind, participants }: Pick<Conversation, 'kind' | 'participants'>,
  { selfId, everyone }: { selfId: string; everyone: string },
): MentionedPerson[] {
  const fits = (name: string) => containsFolded(name, query);
  const others = participants.flatMap(({ userId, name }) =>
    userId && userId !== selfId ? [{ userId, name }] : [],
  );
  const people = findByName(others, query).slice(0, MOST_SUGGESTIONS);
  // The entry for everyone comes on top of the eight people.
  const offersEveryone = kind !== 'direct' && [everyone, 'all', 'here'].some(fits);
  return offersEveryone ? [{ userId: EVERYONE_ID, name: everyone }, ...people] : people;
}

/** A draft that was begun earlier still mentions those whom it names. */
export function pickedIn(
  draft: string,
  { kind, participants }: Pick<Conversation, 'kind' | 'participants'>,
  everyone: string,
): MentionedPerson[] {
  const people = participants.flatMap(({ userId, name }) => (userId ? [{ userId, name }] : []));
  if (kind !== 'direct') people.push({ userId: EVERYONE_ID, name: everyone });
  return mentionedIn(draft, people);
}

/** Of those who were picked, the ones whose name still stands in the text. */
export function mentionsIn(text: string, picked: readonly MentionedPerson[]) {
  const ids = new Set(mentionedIn(text, picked).map(({ userId }) => userId));
  // delete both removes the special id and reports whether it was there.
  const mentionAll = ids.delete(EVERYONE_ID);
  return { mentions: [...ids], mentionAll };
}
