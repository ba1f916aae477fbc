/*
 * Gathers the texts of the AI employee pages and turns service errors and coded values into
 * readable words. Components get them through useAiEmployeeText, and useAiAction takes
 * describeAiError as its error describer.
 */
import type { Language } from '#contracts/language.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { ApiError } from '#core/service/api-error.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey } from '#rules/texts/text-table.ts';
import { AI_EMPLOYEE_LABELS, type LabelSet } from './ai-labels.ts';
import { EMPLOYEE_WORDS } from './texts/employee-words.ts';
import { FORM_WORDS } from './texts/form-words.ts';
import { LABEL_WORDS } from './texts/label-words.ts';
import { PAGE_WORDS } from './texts/page-words.ts';

const TOO_MANY_REQUESTS = 429;

const { words } = gatherWords(LABEL_WORDS).and(PAGE_WORDS).and(FORM_WORDS).and(EMPLOYEE_WORDS);
const TEXTS = defineTexts(words, { missingValue: 'keep' });

export type AiTextKey = TextKey<typeof TEXTS>;

/**
 * Failures that are not an ApiError, and status 429, get the general description instead of one
 * from these texts.
 */
export function describeAiError(failure: unknown, language: Language): DisplayableError {
  if (!(failure instanceof ApiError) || failure.status === TOO_MANY_REQUESTS) {
    return describeApiError(failure, language);
  }
  // For UNSAFE_INSTRUCTIONS the service's own message is appended, so "Rejected." and "Too broad."
  // become "Rejected. Too broad."
  const described = errorDescriber(TEXTS)(failure, language);
  if (failure.code !== 'UNSAFE_INSTRUCTIONS') return described;
  return { message: `${described.message} ${failure.message}` };
}

export function useAiEmployeeText() {
  const language = useLanguage();
  const tx = useTexts(TEXTS);

  /** A value that is new to us shows as it is. */
  function label(set: LabelSet, value: string | null | undefined): string {
    if (!value) return '—';
    // Partial makes the lookup possibly undefined, which forces the fallback to the raw value
    // below.
    const keys: Partial<Record<string, AiTextKey>> = AI_EMPLOYEE_LABELS[set];
    const key = keys[value];
    return key ? tx(key) : value;
  }

  return { tx, label, toolLabel: (tool: string) => label('tool', tool), language };
}
