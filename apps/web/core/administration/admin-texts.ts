/*
 * Joins the word lists of the administration's pages into one table and hands out `ta`, which
 * looks a key up in the member's language.
 */
import { SECURITY_WORDS } from '#admin/console/security-words.ts';
import { MEETING_ADMIN_WORDS } from '#communications/meetings/settings/settings-words.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { PEOPLE_ADMIN_WORDS } from '#people/admin/people-admin-words.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { ADMIN_LABEL_WORDS } from './label-words.ts';
import { ADMIN_NAVIGATION_WORDS } from './navigation-words.ts';

// Pages keep their words in a file of their own and add it here with one `.and(…)`.
export const { words: ADMIN_WORDS } = gatherWords(SHARED_WORDS)
  .and(ADMIN_NAVIGATION_WORDS)
  .and(ADMIN_LABEL_WORDS)
  .and(SECURITY_WORDS)
  .and(MEETING_ADMIN_WORDS)
  .and(PEOPLE_ADMIN_WORDS);

const TEXTS = defineTexts(ADMIN_WORDS, { missingValue: 'keep' });

/**
 * Derived from the joined table, so a label in the section table compiles only if one of the lists
 * above has its key. A new page's words have to be added there first.
 */
export type AdminTextKey = TextKey<typeof TEXTS>;

export function useAdminText() {
  const language = useLanguage();
  return { ta: useTexts(TEXTS), language };
}
