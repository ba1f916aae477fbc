/*
 * Gathers the word tables of the mailbox area into one table and offers it in two ways. Components
 * read it through `useMailboxText`, in the language of the preferences. Code outside a component
 * uses `MAILBOX_TEXTS` or `errorTextForCode` and names the language itself.
 */
import type { Language } from '#contracts/language.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { ACCOUNT_WORDS } from './texts/account-words.ts';
import { COMPANY_WORDS } from './texts/company-words.ts';
import { COMPOSE_WORDS } from './texts/compose-words.ts';
import { ERROR_WORDS } from './texts/error-words.ts';
import { HAND_OFF_WORDS } from './texts/hand-off-words.ts';
import { KIT_WORDS } from './texts/kit-words.ts';
import { READING_WORDS } from './texts/reading-words.ts';

const { words } = gatherWords(KIT_WORDS)
  .and(ERROR_WORDS)
  .and(READING_WORDS)
  .and(COMPOSE_WORDS)
  .and(ACCOUNT_WORDS)
  .and(COMPANY_WORDS)
  .and(HAND_OFF_WORDS);

export const MAILBOX_TEXTS = defineTexts(words, { missingValue: 'keep' });
export type MailboxTextKey = TextKey<typeof MAILBOX_TEXTS>;

export function useMailboxText() {
  const language = useLanguage();
  return { e: useTexts(MAILBOX_TEXTS), language };
}

export const mailboxErrorMessage = errorDescriber(MAILBOX_TEXTS);

export function errorTextForCode(code: string | null | undefined, language: Language): string {
  // A code with a text of its own gets it, as 'x' would by the key 'err_x'. An unknown code falls
  // back to 'err_generic', so a new code from the service never shows as a bare key.
  const key = `err_${code ?? ''}`;
  return MAILBOX_TEXTS.text(language, MAILBOX_TEXTS.has(key) ? key : 'err_generic');
}
