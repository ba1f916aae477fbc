import { usePreferences } from '#core/preferences/preferences.ts';
import { defineTexts, gatherWords, type TextKey, type TextValues } from '#core/texts/text-table.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { DEVICE_WORDS } from './words/device-words.ts';
import { NOTICE_WORDS } from './words/notice-words.ts';
import { OFFICE_WORDS } from './words/office-words.ts';
import { SETTINGS_WORDS } from './words/settings-words.ts';

/** What the office page, its settings and the engine say; not the dictionary that areas share. */
const TEXTS = defineTexts(
  gatherWords(OFFICE_WORDS).and(SETTINGS_WORDS).and(DEVICE_WORDS).and(NOTICE_WORDS).words,
);

export type WorldTextKey = TextKey<typeof TEXTS>;

export const WORLD_TEXTS_EN = TEXTS.of('en');

/** For code outside components: the text in the language chosen at this moment. */
export function worldText(key: WorldTextKey, values?: TextValues): string {
  return TEXTS.text(usePreferences.getState().language, key, values);
}

export function useWorldText() {
  const language = usePreferences((preferences) => preferences.language);
  return { t: useTexts(TEXTS), language };
}
