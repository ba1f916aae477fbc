/*
 * Turns the service's codes for unsent mail into sentences in the reader's language. The exported
 * words are joined with a general sentence in `TEXTS`, and `useUndeliveredText` looks codes up
 * there.
 */
import { useMailText } from '#mail/mail-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

/** Why a mail stayed here, by the service's codes. */
export const UNDELIVERED_WORDS = {
  undelivered_NOT_SUBSCRIBED: ['The contact is not subscribed.', 'جهة الاتصال غير مشتركة.'],
  undelivered_UNSUBSCRIBE: ['The contact has unsubscribed.', 'ألغت جهة الاتصال اشتراكها.'],
  undelivered_LEFT_LIST: [
    'The contact is no longer on the list.',
    'لم تعد جهة الاتصال في القائمة.',
  ],
  undelivered_EXCLUDED: ['The campaign leaves this contact out.', 'استثنت الحملة جهة الاتصال هذه.'],
  undelivered_HARD_BOUNCE: ['Earlier mail came back.', 'ارتدّت رسالة سابقة.'],
  undelivered_COMPLAINT: [
    'The contact reported earlier mail.',
    'أبلغت جهة الاتصال عن رسالة سابقة.',
  ],
  undelivered_MANUAL: ['The address is suppressed.', 'العنوان في قائمة الحظر.'],
  undelivered_POLICY: ['The address is suppressed.', 'العنوان في قائمة الحظر.'],
  undelivered_PROVIDER_REJECTED: ['The email was refused.', 'رُفضت الرسالة.'],
} as const;

const TEXTS = defineTexts({
  ...UNDELIVERED_WORDS,
  other: ['The email was not sent.', 'لم تُرسل الرسالة.'],
});

/**
 * Returns a function, so that a component calls the hook once and can then translate a whole list
 * of codes.
 */
export function useUndeliveredText(): (code: string) => string {
  const { t } = useMailText(TEXTS);
  return (code) => {
    // `EXCLUDED` becomes `undelivered_EXCLUDED`, which the table has. A code without an entry gets
    // the general sentence instead of a missing text.
    const key = `undelivered_${code}`;
    return t(TEXTS.has(key) ? key : 'other');
  };
}
