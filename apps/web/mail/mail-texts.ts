/*
 * Holds the words that all mail pages share and the hook that reads them in the user's language.
 * Folders build larger tables on `MAIL_WORDS` and hand them to `useMailText`, which falls back to
 * the shared table.
 */
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts, useWords } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey, type TextTable } from '#rules/texts/text-table.ts';
import { MAIL_COMMON_WORDS } from './texts/common-words.ts';
import { MAIL_NAVIGATION_WORDS } from './texts/navigation-words.ts';
import { MAIL_STATUS_WORDS } from './texts/status-words.ts';

/** A folder puts its own words on top: `defineTexts(gatherWords(MAIL_WORDS).and(…).words)`. */
export const MAIL_WORDS = gatherWords(MAIL_COMMON_WORDS)
  .and(MAIL_NAVIGATION_WORDS)
  .and(MAIL_STATUS_WORDS).words;

const MAIL_TEXTS = defineTexts(MAIL_WORDS);
export type MailTextKey = TextKey<typeof MAIL_TEXTS>;

/** Reads the shared texts, or a folder's own table. */
export function useMailText(): MailText<MailTextKey>;
/**
 * The key type comes from the table, so `t` accepts just the keys of that table.
 */
export function useMailText<Key extends string>(table: TextTable<Key>): MailText<Key>;
export function useMailText(table: TextTable<string> = MAIL_TEXTS): MailText<string> {
  const language = useLanguage();
  return { t: useTexts(table), word: useWords(table), language, rtl: language === 'ar' };
}

interface MailText<Key extends string> {
  t: ReturnType<typeof useTexts<Key>>;
  word: ReturnType<typeof useWords>;
  language: 'en' | 'ar';
  rtl: boolean;
}

/**
 * Turns a status code into its text key: `in_review` becomes `inReview`, then `statusInReview`. A
 * code without such a key gives `unknown`, so a new status still has a text to show.
 */
export function mailStatusKey(status: string): MailTextKey {
  const words = status.replace(/_([a-z])/g, (_, letter: string) => letter.toUpperCase());
  const key = `status${words.charAt(0).toUpperCase()}${words.slice(1)}`;
  return MAIL_TEXTS.has(key) ? key : 'unknown';
}
