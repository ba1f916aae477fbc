/*
 * Merges the general mail words with those for contacts and attributes into one table, from which
 * both the text hook and the error describer read.
 */
import { errorDescriber } from '#core/texts/error-describer.ts';
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { ATTRIBUTE_WORDS } from './attribute-words.ts';
import { CONTACT_WORDS } from './contact-words.ts';

export const CONTACT_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS).and(CONTACT_WORDS).and(ATTRIBUTE_WORDS).words,
);

export const useContactText = () => useMailText(CONTACT_TEXTS);

export const describeContactError = errorDescriber(CONTACT_TEXTS);
