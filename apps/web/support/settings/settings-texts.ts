/*
 * Gathers the words of all settings pages into one table and offers hooks that read it in the
 * present language. `useSupportAdminText` serves the pages with texts, words and error messages,
 * while `useAiReasonText` covers reasons that may have no sentence. Keys built at run time are
 * checked against the table before use.
 */
import { useLanguage } from '#core/preferences/preferences.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { useTexts, useWords } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { SUPPORT_WORDS } from '#support/support-texts.ts';
import { AGENT_WORDS } from './texts/agent-words.ts';
import { CHANNEL_WORDS } from './texts/channel-words.ts';
import { DESIGNER_WORDS } from './texts/designer-words.ts';
import { SETTINGS_ERROR_WORDS } from './texts/error-words.ts';
import { GENERAL_WORDS } from './texts/general-words.ts';
import { KIT_WORDS } from './texts/kit-words.ts';
import { KNOWLEDGE_WORDS } from './texts/knowledge-words.ts';
import { OVERVIEW_WORDS } from './texts/overview-words.ts';
import { QUEUE_WORDS } from './texts/queue-words.ts';
import { ROUTING_WORDS } from './texts/routing-words.ts';
import { TARGET_WORDS } from './texts/target-words.ts';
import { WIDGET_WORDS } from './texts/widget-words.ts';

/**
 * A new word file has to be added to this chain, or its keys are missing from `SettingsTextKey`.
 */
const { words } = gatherWords(KIT_WORDS)
  .and(SETTINGS_ERROR_WORDS)
  .and(CHANNEL_WORDS)
  .and(GENERAL_WORDS)
  .and(QUEUE_WORDS)
  .and(TARGET_WORDS)
  .and(AGENT_WORDS)
  .and(OVERVIEW_WORDS)
  .and(ROUTING_WORDS)
  .and(KNOWLEDGE_WORDS)
  .and(WIDGET_WORDS)
  .and(DESIGNER_WORDS);

// The settings' own words go before the desk's, whose errors speak of tickets.
const SETTINGS_TEXTS = defineTexts({ ...SUPPORT_WORDS, ...words });
export type SettingsTextKey = TextKey<typeof SETTINGS_TEXTS>;

/**
 * Works outside React too, as the caller passes the language.
 */
export const describeSettingsFailure = errorDescriber(SETTINGS_TEXTS);

export function useSupportAdminText() {
  const language = useLanguage();
  const sa = useTexts(SETTINGS_TEXTS);

  function codeText(code: string): string {
    const key = `err_${code}`;
    // A code without a sentence gets the general text, so the bare key is never shown.
    return sa(SETTINGS_TEXTS.has(key) ? key : 'errUnknownCode');
  }

  const err = (failure: unknown) => describeSettingsFailure(failure, language);
  return { sa, word: useWords(SETTINGS_TEXTS), err, codeText, language };
}

/** Why an AI Employee takes no conversations; nothing for a reason that has no sentence. */
export function useAiReasonText() {
  const sa = useTexts(SETTINGS_TEXTS);
  return (reason: string | null | undefined): string | null => {
    // A missing reason makes a key such as `aiReason_null`, which yields null unless the table has
    // it.
    const key = `aiReason_${reason}`;
    return SETTINGS_TEXTS.has(key) ? sa(key) : null;
  };
}
