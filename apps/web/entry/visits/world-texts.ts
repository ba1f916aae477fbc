/*
 * Joins the door and desk words with the app's name in one table and hands out its texts, together
 * with the current language, through a hook.
 */
import { ENTRY_WORDS } from '#core/entry/entry-words.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { DESK_WORDS } from './texts/desk-words.ts';
import { DOOR_WORDS } from './texts/door-words.ts';

export const OFFICE_ENTRY_TEXTS = defineTexts(
  gatherWords(DOOR_WORDS).and(DESK_WORDS).and({ appName: ENTRY_WORDS.appName }).words,
);

export function useOfficeEntryText() {
  const language = useLanguage();
  return { o: useTexts(OFFICE_ENTRY_TEXTS), language };
}
