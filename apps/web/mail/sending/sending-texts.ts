/*
 * Joins the mail, domain, sender and DNS words into one table, and builds on it the text hook and
 * the error texts of the sending pages.
 */
import type { Language } from '#contracts/language.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { codeOf } from '#core/service/api-error.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';
import { DNS_WORDS } from './texts/dns-words.ts';
import { DOMAIN_WORDS } from './texts/domain-words.ts';
import { SENDER_WORDS } from './texts/sender-words.ts';

export const SENDING_TEXTS = defineTexts(
  gatherWords(MAIL_WORDS).and(DOMAIN_WORDS).and(SENDER_WORDS).and(DNS_WORDS).words,
);

export const useSendingText = () => useMailText(SENDING_TEXTS);

/**
 * Built once at module load, from the same table.
 */
const describeOther = errorDescriber(SENDING_TEXTS);

/** DNS fails in its own ways, and so has its own words. */
export function describeSendingError(failure: unknown, language: Language): DisplayableError {
  // A code such as "timeout" is looked up as dnsErr_timeout. DNS words are tried first, so they
  // win over the general description; a code without such an entry falls through to describeOther.
  const key = `dnsErr_${codeOf(failure)}`;
  if (SENDING_TEXTS.has(key)) return { message: SENDING_TEXTS.text(language, key) };
  return describeOther(failure, language);
}
