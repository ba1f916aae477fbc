/*
 * Searches messages by words and filters, and cuts a marked snippet for each hit. The words become
 * patterns that allow for accents and other spellings, and these serve both to test messages and
 * to mark hits. `newestHits` reads one conversation in pages. `searchMessages` then merges the
 * conversations by date, cuts the list to the limit and builds the results. Patterns and text must
 * both treat accents as separate characters, which is why `searchedText` decomposes its result.
 */
import type { output } from 'zod';
import type { MessageSearchHit, SearchContent } from '#contracts/communications/chat.ts';
import type { MessageSearchQuery } from '#contracts/communications/chat-forms.ts';
import { FIRST_HALF, foldSpelling } from '#rules/texts/search-matching.ts';
import { Roster } from '#service/areas/chat/chat-people.ts';
import {
  type Chatter,
  inUtc,
  messagesOf,
  NEWEST_FIRST,
  type StoredMessage,
} from '#service/areas/chat/chat-records.ts';
import { channelKeyOf, conversationName } from '#service/areas/chat/conversation-views.ts';
import { placesOf } from '#service/areas/chat/conversations.ts';
import { senderOf } from '#service/areas/chat/message-views.ts';

const SNIPPET = { before: 40, length: 200 };
/**
 * Words are tested here and not by the store, so a page may hold few hits or none.
 */
const READ_AT_ONCE = 500;
const ACCENTS = '[\\u0300-\\u036f\\u064b-\\u065f\\u0670\\u0640]*';
/**
 * Folded letters and the forms that each may take in a message.
 */
const SPELLINGS: Partial<Record<string, string>> = {
  ا: '[اٱ]',
  ه: '[هة]',
  ي: '[يى]',
  "'": "['‘’ʼ]",
};

type Query = output<typeof MessageSearchQuery>;

const CONTAINS: Record<SearchContent, (message: StoredMessage) => boolean> = {
  // Voice recordings do not count as files, and have a filter of their own.
  file: ({ attachments }) => attachments.some(({ voice }) => !voice),
  image: ({ attachments }) => attachments.some(({ kind }) => kind === 'image'),
  voice: ({ attachments }) => attachments.some(({ voice }) => voice),
  link: ({ body }) => /https?:\/\/|\bwww\./i.test(body),
};

/** Newest first, in the reader's own conversations. Every word must occur. */
export function searchMessages(reader: Chatter, query: Query): MessageSearchHit[] {
  const words = query.q.split(/\s+/).map(asPattern).filter(Boolean);
  // There is no `g` flag, because `test` would then remember its position from one message to the
  // next.
  const patterns = words.map((word) => new RegExp(word, 'iu'));
  const isHit = (message: StoredMessage) =>
    (!query.has || CONTAINS[query.has](message)) &&
    patterns.every((pattern) => pattern.test(searchedText(message)));
  const roster = new Roster(reader);
  return placesOf(reader)
    .filter(({ conversation }) => (query.conversationId ?? conversation.id) === conversation.id)
    .flatMap(({ conversation }) =>
      newestHits(reader, conversation.id, query, isHit).map((message) => ({
        conversation,
        message,
      })),
    )
    .sort((one, other) => other.message.sentAt.localeCompare(one.message.sentAt))
    .slice(0, query.limit)
    .map(({ conversation, message }) => ({
      conversationId: conversation.id,
      messageId: message.id,
      conversationName: conversationName(reader, conversation, roster),
      channelKey: channelKeyOf(conversation),
      name: senderOf(message, roster).name,
      sentAt: message.sentAt,
      snippet: snippetOf(searchedText(message), words),
    }));
}

/**
 * Reads backwards in time until there are enough hits or no more messages. The result may exceed
 * the limit, and the caller cuts it after merging.
 */
function newestHits(
  reader: Chatter,
  conversationId: string,
  query: Query,
  isHit: (message: StoredMessage) => boolean,
): StoredMessage[] {
  const hits: StoredMessage[] = [];
  let below = inUtc(query.before);
  do {
    const sentAt = { above: inUtc(query.after), below };
    const wanted = { conversationId, sentAt, senderId: query.from, deletedAt: null };
    const read = messagesOf(reader).where(wanted, { ...NEWEST_FIRST, limit: READ_AT_ONCE });
    hits.push(...read.filter(isHit));
    // A page that is not full has no entry at this index, which ends the loop.
    below = read[READ_AT_ONCE - 1]?.sentAt;
  } while (below && hits.length < query.limit);
  return hits;
}

/**
 * Without the brackets that mark hits, so that nobody can write a mark. Letters stand apart from
 * their accents, as `asPattern` expects.
 */
function searchedText({ body, poll, attachments }: StoredMessage): string {
  // A recording is searched by its transcript if it has one, and otherwise by its name.
  const ofFiles = attachments.map(({ name, transcript }) => transcript ?? name);
  const parts = [body, poll?.question, ...(poll?.options ?? []), ...ofFiles];
  return parts
    .filter(Boolean)
    .join(' · ')
    .replace(/[⟦⟧]/g, '')
    .replace(/\s+/g, ' ')
    .normalize('NFD');
}

function snippetOf(text: string, words: string[]): string {
  // Without words there is no pattern, since an empty one would match everywhere. The snippet then
  // starts at the beginning, with no marks.
  const anyWord = words.length > 0 && new RegExp(words.join('|'), 'giu');
  const firstHit = anyWord ? text.search(anyWord) : 0;
  // Starts at a word some 40 characters before the hit. With a hit at 100 and the next space after
  // 60 at 63, it starts at 64. If that space lies beyond the hit, or there is none, it starts at
  // the hit itself.
  const wordStart = text.indexOf(' ', firstHit - SNIPPET.before) + 1;
  const start = firstHit <= SNIPPET.before ? 0 : Math.min(wordStart || firstHit, firstHit);
  // Spreading splits by code point, so the cut leaves no half of an emoji's surrogate pair.
  const shown = [...text.slice(start)].slice(0, SNIPPET.length).join('');
  const marked = anyWord ? shown.replace(anyWord, '⟦$&⟧') : shown;
  const end = start + shown.length < text.length ? '…' : '';
  // Letters and accents are joined again only now, after the marks are set.
  return `${start > 0 ? '…' : ''}${marked}${end}`.normalize('NFC');
}

/** Finds a word also where it is spelt otherwise, as all searches do, and tells where it stands. */
function asPattern(word: string): string {
  const folded = foldSpelling(word);
  // A space may stand where the first half ends, which finds a compound also when written as two
  // words. If there is no such half, no letter gets the optional space.
  const half = new RegExp(FIRST_HALF, 'u').exec(folded)?.[0].length;
  return [...folded]
    .map((letter, at) => `${at === half ? '\\s?' : ''}${spellingsOf(letter)}${ACCENTS}`)
    .join('');
}

function spellingsOf(letter: string): string {
  // A digit also matches its Arabic and Persian forms: 5 becomes [5٥۵].
  if (/\d/.test(letter))
    return `[${letter}${String.fromCharCode(0x660 + Number(letter), 0x6f0 + Number(letter))}]`;
  // Signs with a meaning in patterns are escaped, so that "c++" is searched as typed.
  return SPELLINGS[letter] ?? letter.replace(/[\\^$.*+?()[\]{}|/]/, '\\$&');
}
