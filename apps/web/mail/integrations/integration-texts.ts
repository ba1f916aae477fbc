/*
 * Joins the mail words and the integration words into one table, which both the text hook and the
 * error describer read.
 */
import { errorDescriber } from '#core/texts/error-describer.ts';
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { INTEGRATION_WORDS } from './integration-words.ts';

const TEXTS = defineTexts(gatherWords(MAIL_WORDS).and(INTEGRATION_WORDS).words);

export const useIntegrationText = () => useMailText(TEXTS);
export const describeIntegrationError = errorDescriber(TEXTS);
