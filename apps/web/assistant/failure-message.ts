import type { Language } from '#contracts/language.ts';
import { ERROR_CODE_MESSAGES } from '#core/errors/error-code-messages.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { ApiError } from '#core/service/api-error.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

const REFUSALS = defineTexts({
  AI_DISABLED_BY_COMPANY: ['Ailune is turned off for your company.', 'Ailune متوقفة في شركتك.'],
  AI_AGENT_OFFLINE: [
    'This AI Employee is not available right now.',
    'موظف الذكاء الاصطناعي هذا غير متاح الآن.',
  ],
  ALREADY_DECIDED: ['Somebody has decided this already.', 'سبق البتّ في هذا الإجراء.'],
});

/**
 * In the member's language where the code is known, else in the service's own words. Empty for the
 * browser's, such as "Failed to fetch".
 */
export function failureMessage(failure: unknown): string {
  if (!(failure instanceof ApiError)) return '';
  const { code, message } = failure;
  const { language } = usePreferences.getState();
  if (REFUSALS.has(code)) return REFUSALS.text(language, code);
  return ERROR_CODE_MESSAGES.has(code) ? ERROR_CODE_MESSAGES.text(language, code) : message;
}

export function describeAssistantError(failure: unknown, language: Language): DisplayableError {
  const message = failureMessage(failure);
  return message ? { message } : describeApiError(failure, language);
}
