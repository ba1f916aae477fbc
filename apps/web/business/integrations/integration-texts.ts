/*
 * Joins the word lists of the integration area into one table and gives components a function that
 * reads it in the current language.
 */
import { useLanguage } from '#core/preferences/preferences.ts';
import { CHANNEL_EVENT_WORDS } from '#rules/integrations/channel-event-words.ts';
import {
  defineTexts,
  gatherWords,
  type TextKey,
  type TextValues,
} from '#rules/texts/text-table.ts';
import { DRIVE_WORDS } from './drives/drive-words.ts';
import { GITHUB_WORDS } from './github/github-words.ts';
import { CONNECTION_WORDS } from './parts/connection-words.ts';
import { HUB_WORDS } from './parts/hub-words.ts';

export const INTEGRATION_TEXTS = defineTexts(
  gatherWords(CONNECTION_WORDS)
    .and(DRIVE_WORDS)
    .and(GITHUB_WORDS)
    .and(HUB_WORDS)
    .and(CHANNEL_EVENT_WORDS).words,
);

/**
 * Lets the compiler check keys, also those built from a union such as `s_${state}`.
 */
export type IntegrationKey = TextKey<typeof INTEGRATION_TEXTS>;

/** Without `values`, `ti` leaves a text's placeholders as they are. */
export function useIntegrationText() {
  const language = useLanguage();
  // A known key without values is read straight from the language's table. Values to fill in, or a
  // key the table lacks, go through `text`.
  const ti = (key: IntegrationKey, values?: TextValues) =>
    values || !INTEGRATION_TEXTS.has(key)
      ? INTEGRATION_TEXTS.text(language, key, values)
      : INTEGRATION_TEXTS.of(language)[key];
  return { ti, language };
}
