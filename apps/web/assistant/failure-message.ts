/*
 * Turns a failed assistant call into words for the person. Errors from the service get the
 * assistant's own wording when their code is listed, and the general wording otherwise; anything
 * else gives an empty message, which describeAssistantError takes as the sign to use the general
 * description.
 */
import type { Language } from '#contracts/language.ts';
import { type DisplayableError, describeApiError, failureMessage } from '#core/errors/errors.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { ApiError } from '#core/service/api-error.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

const REFUSALS = defineTexts({
  AI_AGENT_OFFLINE: [
    'This AI Employee is not available right now.',
    'موظف الذكاء الاصطناعي هذا غير متاح الآن.',
  ],
  ALREADY_DECIDED: ['Somebody has decided this already.', 'سبق البتّ في هذا الإجراء.'],
});

/** Empty for the browser's words, such as "Failed to fetch". */
export function assistantFailureMessage(failure: unknown): string {
  if (!(failure instanceof ApiError)) return '';
  // Read from the store at the moment of the call and not through a hook, so this also works
  // outside a component.
  const { language } = usePreferences.getState();
  return REFUSALS.has(failure.code)
    ? REFUSALS.text(language, failure.code)
    : failureMessage(failure, language);
}

export function describeAssistantError(failure: unknown, language: Language): DisplayableError {
  const message = assistantFailureMessage(failure);
  return message ? { message } : describeApiError(failure, language);
}
