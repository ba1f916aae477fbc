/**
 * Words for the errors of bulk sends, templates, public links and webhooks, in English and then
 * Arabic. They join the common error words in the enterprise error table, where the key is `err_`
 * and the code. The limits of 1000 recipients, 40 columns and 10 webhooks are written into the
 * sentences, not filled in, so a changed limit must be changed here in both languages. The column
 * names “email” and “name” stay untranslated in Arabic, because they name the header the list must
 * contain.
 */
export const ERROR_WORDS = {
  err_SIGN_BULK_NO_EMAIL_COLUMN: [
    'The list needs an "email" column.',
    'تحتاج القائمة إلى عمود باسم «email».',
  ],
  err_SIGN_BULK_NO_NAME_COLUMN: [
    'The list needs a "name" column.',
    'تحتاج القائمة إلى عمود باسم «name».',
  ],
  err_SIGN_BULK_EMPTY: [
    'The list needs a header row and at least one recipient.',
    'تحتاج القائمة إلى صف عناوين ومستلم واحد على الأقل.',
  ],
  err_SIGN_BULK_TOO_MANY_ROWS: [
    'A bulk send can have at most 1000 recipients.',
    'الحد الأقصى للإرسال الجماعي 1000 مستلم.',
  ],
  err_SIGN_BULK_TOO_MANY_COLUMNS: [
    'A list can have at most 40 columns.',
    'لا يمكن أن تزيد أعمدة القائمة على 40 عمودًا.',
  ],
  err_SIGN_BULK_CSV_INVALID: [
    'The list could not be read (an unclosed quote).',
    'تعذّرت قراءة القائمة (علامة اقتباس غير مغلقة).',
  ],
  err_SIGN_BULK_NOT_SENT: ['This list has not been sent yet.', 'لم تُرسل هذه القائمة بعد.'],
  err_SIGN_TEMPLATE_ROLES: [
    'Choose a recipient for every other role of the template.',
    'اختر مستلمًا لكل دور آخر في القالب.',
  ],
  err_SIGN_TEMPLATE_CHANGED: [
    'The template changed after the list was checked. Prepare the send again.',
    'تغيّر القالب بعد فحص القائمة. جهّز الإرسال من جديد.',
  ],
  err_SIGN_PUBLIC_LINK_UNAVAILABLE: [
    'This signing link is not available.',
    'رابط التوقيع هذا غير متاح.',
  ],
  err_SIGN_PUBLIC_RATE_LIMITED: [
    'Too many requests. Try again in an hour.',
    'طلبات كثيرة. حاول بعد ساعة.',
  ],
  err_SIGN_WEBHOOK_LIMIT: [
    'A company can have at most 10 Sign webhooks.',
    'الحد الأقصى للشركة 10 خطافات ويب للتوقيع.',
  ],
  err_WEBHOOK_HOST_NOT_ALLOWED: [
    'Webhook addresses must be public https addresses.',
    'يجب أن تكون عناوين خطافات الويب عناوين https عامة.',
  ],
} as const;
