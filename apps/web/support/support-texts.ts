/*
 * Joins the word tables of the support area with the shared words into one text table, and derives
 * from it the typed keys, the error messages and the hook that components read texts with. The
 * area's own words are spread last, so they win over a shared word with the same key.
 */
import { useLanguage } from '#core/preferences/preferences.ts';
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { SUPPORT_CHANNEL_WORDS } from '#rules/support/channel-words.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { SUPPORT_ANALYTICS_WORDS } from './texts/analytics-words.ts';
import { SUPPORT_COMMON_WORDS } from './texts/common-words.ts';
import { SUPPORT_COMPOSER_WORDS } from './texts/composer-words.ts';
import { SUPPORT_CONTEXT_WORDS } from './texts/context-words.ts';
import { SUPPORT_DIALOG_WORDS } from './texts/dialog-words.ts';
import { SUPPORT_ERROR_WORDS } from './texts/error-words.ts';
import { SUPPORT_FRAME_WORDS } from './texts/frame-words.ts';
import { SUPPORT_HANDLING_WORDS } from './texts/handling-words.ts';
import { SUPPORT_INBOX_WORDS } from './texts/inbox-words.ts';
import { SUPPORT_THREAD_WORDS } from './texts/thread-words.ts';
import { SUPPORT_TICKET_WORDS } from './texts/ticket-words.ts';
import { SUPPORT_VISITOR_WORDS } from './texts/visitor-words.ts';
import { SUPPORT_WORLD_WORDS } from './texts/world-words.ts';

/**
 * A new word table has to join this chain; otherwise its keys are missing from SUPPORT_TEXTS and
 * from SupportTextKey.
 */
const { words: ownWords } = gatherWords(SUPPORT_COMMON_WORDS)
  .and(SUPPORT_CHANNEL_WORDS)
  .and(SUPPORT_ERROR_WORDS)
  .and(SUPPORT_FRAME_WORDS)
  .and(SUPPORT_INBOX_WORDS)
  .and(SUPPORT_HANDLING_WORDS)
  .and(SUPPORT_THREAD_WORDS)
  .and(SUPPORT_COMPOSER_WORDS)
  .and(SUPPORT_DIALOG_WORDS)
  .and(SUPPORT_CONTEXT_WORDS)
  .and(SUPPORT_WORLD_WORDS)
  .and(SUPPORT_TICKET_WORDS)
  .and(SUPPORT_ANALYTICS_WORDS)
  .and(SUPPORT_VISITOR_WORDS);

// On a ticket, `assignToMe` and `createTask` read otherwise than the shared words.
export const SUPPORT_WORDS = { ...SHARED_WORDS, ...ownWords };

export const SUPPORT_TEXTS = defineTexts(SUPPORT_WORDS, { missingValue: 'keep' });
export type SupportTextKey = TextKey<typeof SUPPORT_TEXTS>;

export const supportErrorMessage = errorDescriber(SUPPORT_TEXTS);

/**
 * Derived from the hook, so helpers that take `s` as a parameter follow its type.
 */
export type SupportText = ReturnType<typeof useSupportText>['s'];

export function useSupportText() {
  const language = useLanguage();
  return { s: useTexts(SUPPORT_TEXTS), language };
}

/** The key of a value's label; a value that the table does not know shows as a dash. */
export function supportTextKey(
  prefix: string,
  value: string | number | null | undefined,
): SupportTextKey {
  // The prefix 'status' with the value 'open' gives 'status_open'. `??` keeps a zero as
  // 'status_0', while null and undefined leave 'status_'.
  const key = `${prefix}_${value ?? ''}`;
  // `has` also narrows the built string to a known key, so the result needs no cast.
  return SUPPORT_TEXTS.has(key) ? key : 'unknown';
}
