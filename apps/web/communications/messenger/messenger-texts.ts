/*
 * Builds the messenger's text table and gives components a lookup function for the language in
 * use. The two lookups are made once, when the module loads, and the hook only picks between them.
 * A lookup formats numeric values first and then lets the table fill the placeholders.
 */
import { COMMS_NOTICE_WORDS } from '#communications/notices/notice-words.ts';
import type { Language } from '#contracts/language.ts';
import { useLanguage, usePreferences } from '#core/preferences/preferences.ts';
import { formatCount, formatDateTime } from '#rules/texts/formats.ts';
import { defineTexts, type TextKey, type TextValues } from '#rules/texts/text-table.ts';
import { MESSENGER_WORDS } from './messenger-words.ts';

const { cmHintAskAdmin, cmHintCheckSettings } = COMMS_NOTICE_WORDS;

/** Other tables pick theirs here: taken from `messenger-words.ts`, it would be a request more. */
export const CHAT_WORDS = { ...MESSENGER_WORDS, cmHintAskAdmin, cmHintCheckSettings };

const TEXTS = defineTexts(CHAT_WORDS, { missingValue: 'keep' });

export const MESSENGER_TEXTS_EN = TEXTS.of('en');
export const MESSENGER_TEXTS_AR = TEXTS.of('ar');

export type MessengerTextKey = TextKey<typeof TEXTS>;
export type MessengerText = (key: MessengerTextKey, values?: TextValues) => string;

/** Numbers among the values are written with grouping separators. */
export const messengerTextIn: Record<Language, MessengerText> = {
  en: lookupIn('en'),
  ar: lookupIn('ar'),
};

export function useMessengerText(): MessengerText {
  // Both functions live at module level, so the same language gives the same function on every
  // render, and it can stand in dependency lists.
  return usePreferences(({ language }) => messengerTextIn[language]);
}

export function repliesLabel(count: number, t: MessengerText): string {
  // Zero takes the plural text as well; 1200 is written as 1,200 in English.
  return count === 1 ? t('oneReply') : t('replies', { n: count });
}

/** With the Arabic comma in both languages. */
export function joinNames(names: readonly string[]): string {
  return names.join('، ');
}

function lookupIn(language: Language): MessengerText {
  return (key, values = {}) => {
    // Some keys are put together from what the service sends.
    if (!TEXTS.has(key)) return key;
    // Strings pass through untouched; only real numbers are grouped.
    const written = Object.entries(values).map(([name, value]) => [
      name,
      typeof value === 'number' ? formatCount(value, language) : value,
    ]);
    return TEXTS.text(language, key, Object.fromEntries(written));
  };
}

export function useMessageTimes() {
  const language = useLanguage();
  return {
    shortTime: (time: string) =>
      formatDateTime(time, language, { hour: '2-digit', minute: '2-digit' }),
    fullTime: (time: string) => formatDateTime(time, language),
  };
}
