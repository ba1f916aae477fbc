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

export function mentionedUserIds(text: string, people: People): string[] {
  return mentionedIn(text, people?.items ?? []).map(({ userId }) => userId);
}
