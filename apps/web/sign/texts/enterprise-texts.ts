/*
 * Builds the two word tables of the enterprise screens, one for labels and one for errors, and the
 * helpers that read them. Components take the hook, while code that already has a language uses
 * `signEnterpriseTextFor`. Dates and the second source of error messages come from the main texts,
 * so both kinds of screen agree there.
 */
import type { Language } from '#contracts/language.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { AGREEMENT_STATE_WORDS } from '#rules/sign/agreement-words.ts';
import { WAITING_WORDS } from '#rules/sign/waiting-words.ts';
import { localeOf } from '#rules/texts/formats.ts';
import {
  defineTexts,
  gatherWords,
  type TextKey,
  type TextValues,
} from '#rules/texts/text-table.ts';
import { COMMON_ERROR_WORDS } from './common-error-words.ts';
import { COMMON_WORDS } from './common-words.ts';
import { BULK_WORDS } from './enterprise/bulk-words.ts';
import { SHARED_WORDS } from './enterprise/enterprise-words.ts';
import { ERROR_WORDS } from './enterprise/error-words.ts';
import { EVIDENCE_WORDS } from './enterprise/evidence-words.ts';
import { LINK_WORDS } from './enterprise/link-words.ts';
import { WEBHOOK_WORDS } from './enterprise/webhook-words.ts';
import { formatSignDate, signErrorMessage } from './sign-texts.ts';

// Never merged with the main table: `c_`, `rs_` and `ev_` mean other things there.
export const ENTERPRISE_TEXTS = defineTexts(
  gatherWords(SHARED_WORDS)
    .and(COMMON_WORDS)
    .and(AGREEMENT_STATE_WORDS)
    .and({ st_draft: WAITING_WORDS.st_draft })
    .and(BULK_WORDS)
    .and(LINK_WORDS)
    .and(WEBHOOK_WORDS)
    .and(EVIDENCE_WORDS).words,
  { missingValue: 'keep' },
);

/**
 * Separate from the labels, and its wording may differ from the main table:
 * `err_SIGN_TEMPLATE_ROLES` asks for every other role here, but for every role there.
 */
const SIGN_ENTERPRISE_ERRORS = defineTexts(gatherWords(ERROR_WORDS).and(COMMON_ERROR_WORDS).words);

export type EnterpriseTextKey = TextKey<typeof ENTERPRISE_TEXTS>;
export type EnterpriseText = (key: EnterpriseTextKey, values?: TextValues) => string;

export const hasSignEnterpriseText = ENTERPRISE_TEXTS.has;

/**
 * Needs no hook, so it also works outside a component. A placeholder without a value stays as
 * written.
 */
export function signEnterpriseTextFor(language: Language): EnterpriseText {
  return (key, values) => ENTERPRISE_TEXTS.text(language, key, values);
}

export function useSignEnterpriseText() {
  return useTextsAndLanguage(ENTERPRISE_TEXTS);
}

export const signEnterpriseErrorMessage = errorDescriber(SIGN_ENTERPRISE_ERRORS, signErrorMessage);

/**
 * Grouping follows the language's locale: 1234 becomes 1,234 where thousands are parted by commas.
 */
export function formatEnterpriseNumber(value: number, language: Language): string {
  return value.toLocaleString(localeOf(language));
}

/**
 * Gives the time as well unless the caller passes false.
 */
export function formatEnterpriseDate(
  value: string | null | undefined,
  language: Language,
  withTime = true,
): string {
  return formatSignDate(value, language, withTime);
}
