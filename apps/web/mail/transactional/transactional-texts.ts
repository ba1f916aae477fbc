/*
 * Merges the mail words and the transactional words into one table, which both the text hook and
 * the error describer read, so labels and errors draw on the same entries.
 */
import { errorDescriber } from '#core/texts/error-describer.ts';
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { TRANSACTIONAL_WORDS } from './transactional-words.ts';

// The guide names the API's fields in braces.
const TEXTS = defineTexts(gatherWords(MAIL_WORDS).and(TRANSACTIONAL_WORDS).words, {
  missingValue: 'keep',
});

export const useTransactionalText = () => useMailText(TEXTS);
export const describeTransactionalError = errorDescriber(TEXTS);
