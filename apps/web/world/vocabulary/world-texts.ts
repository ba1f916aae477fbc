import { usePreferences } from '#core/preferences/preferences.ts';
import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import {
  defineTexts,
  gatherWords,
  type TextKey,
  type TextValues,
} from '#rules/texts/text-table.ts';
import { DEVICE_WORDS } from './texts/device-words.ts';
import { FRAME_WORDS } from './texts/frame-words.ts';
import { NOTICE_WORDS } from './texts/notice-words.ts';
import { OFFICE_WORDS } from './texts/office-words.ts';
import { SETTINGS_WORDS } from './texts/settings-words.ts';

/** What the office page, its settings and the engine say; not the dictionary that areas share. */
export const { words: WORLD_WORDS } = gatherWords(OFFICE_WORDS)
  .and(SETTINGS_WORDS)
  .and(DEVICE_WORDS)
  .and(NOTICE_WORDS)
  .and(FRAME_WORDS);

const TEXTS = defineTexts(WORLD_WORDS);

export type WorldTextKey = TextKey<typeof TEXTS>;

export const WORLD_TEXTS_EN = TEXTS.of('en');

/** For code outside components: the text in the language chosen at this moment. */
export function worldText(key: WorldTextKey, values?: TextValues): string {
  return TEXTS.text(usePreferences.getState().language, key, values);
}

export function useWorldText() {
  return useTextsAndLanguage(TEXTS);
}
