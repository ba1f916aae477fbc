import {
  defineTexts,
  gatherWords,
  type TextKey,
  type TextValues,
} from '#rules/texts/text-table.ts';
import { XR_APP_WORDS } from './texts/app-words.ts';
import { XR_ENTRY_WORDS } from './texts/entry-words.ts';
import { XR_SESSION_WORDS } from './texts/session-words.ts';
import { XR_SETTINGS_WORDS } from './texts/settings-words.ts';

// The headset speaks as a colleague would: its Arabic is colloquial Iraqi.
const TEXTS = defineTexts(
  gatherWords(XR_ENTRY_WORDS).and(XR_SESSION_WORDS).and(XR_SETTINGS_WORDS).and(XR_APP_WORDS).words,
  { missingValue: 'keep' },
);

export type XrTextKey = TextKey<typeof TEXTS>;

/** Also keys made from the service's values, such as a status that is new to us. */
export type XrTextName = XrTextKey | `${'status' | 'priority' | 'campaign'}_${string}`;

/** A key that is not in the table gives an empty text. */
export function xrText(language: string, key: XrTextName, values?: TextValues): string {
  return TEXTS.has(key) ? TEXTS.text(language === 'ar' ? 'ar' : 'en', key, values) : '';
}
