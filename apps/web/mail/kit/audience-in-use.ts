/*
 * Words a failed attempt at archiving: one error code gets a message of its own, and other
 * failures go to the describer passed in, or to the general one.
 */
import type { Language } from '#contracts/language.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { ApiError, hasCode } from '#core/service/api-error.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

const TEXTS = defineTexts({
  inUse: [
    'This decides who gets a campaign that is not sent yet: {campaigns}. Change or send that campaign first.',
    'يتحدد بهذا من تصله حملة لم تُرسل بعد: {campaigns}. ينبغي تعديل تلك الحملة أو إرسالها أولًا.',
  ],
});

/** The service names the campaigns whose exclusions would be lost. */
export function describeArchivingError(
  failure: unknown,
  language: Language,
  describeOther = describeApiError,
): DisplayableError {
  if (!(failure instanceof ApiError) || !hasCode(failure, 'MAIL_AUDIENCE_IN_USE'))
    return describeOther(failure, language);
  // With this code the failure's message holds campaign names, not a sentence. They are isolated
  // so that names in another script do not disturb the order of the text around them.
  return { message: TEXTS.text(language, 'inUse', { campaigns: isolateText(failure.message) }) };
}
