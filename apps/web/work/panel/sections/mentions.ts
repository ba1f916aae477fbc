import type { AssigneeScope } from '#contracts/work/work.ts';
import { mentionedIn } from '#rules/texts/mentions.ts';
import { findByName } from '#rules/texts/search-matching.ts';

const MOST_SUGGESTIONS = 6;
const TYPED_MENTION = /@([^\s@]*)$/;

type People = AssigneeScope | null;

export function suggestMentions(beforeCaret: string, people: People) {
  const typed = TYPED_MENTION.exec(beforeCaret)?.[1];
  if (typed === undefined || people?.scope !== 'everyone') return [];
  return findByName(people.items, typed).slice(0, MOST_SUGGESTIONS);
}

/** Puts the name in place of the word before the caret, and the caret after it. */
export function completeMention(text: string, caret: number, name: string) {
  const before = text.slice(0, caret).replace(TYPED_MENTION, () => `@${name} `);
  return { text: before + text.slice(caret), caret: before.length };
}

/** Of colleagues with one name, those who were picked. Where nobody was, each may be meant. */
export function mentionedUserIds(text: string, people: People, picked: readonly string[]) {
  const named = mentionedIn(text, people?.items ?? []);
  const isPicked = ({ userId }: { userId: string }) => picked.includes(userId);
  const settled = new Set(named.filter(isPicked).map(({ name }) => name));
  return named
    .filter((person) => isPicked(person) || !settled.has(person.name))
    .map(({ userId }) => userId);
}
