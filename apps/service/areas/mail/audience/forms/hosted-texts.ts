import { defineTexts } from '#rules/texts/text-table.ts';

/** What subscribers read on the hosted pages and in the confirmation e-mail. */
export const HOSTED_TEXTS = defineTexts({
  subscribe: ['Subscribe', 'اشترك'],
  optional: ['optional', 'اختياري'],
  invalid: ['Check these fields: {fields}.', 'تحقق من هذه الحقول: {fields}.'],
  consentChanged: [
    'The words above the button have changed. Please read them, then subscribe.',
    'تغيّر النص الظاهر فوق الزر. يُرجى قراءته ثم الاشتراك.',
  ],
  thanks: ['Thank you', 'شكرًا لك'],
  subscribed: ['You are subscribed.', 'تم اشتراكك.'],
  confirmByMail: [
    'We have sent you an email. Open the link in it to confirm your subscription.',
    'أرسلنا إليك رسالة. افتح الرابط الموجود فيها لتأكيد اشتراكك.',
  ],
  closed: ['This form is closed', 'هذا النموذج مغلق'],
  closedLead: ['It takes no sign-ups at the moment.', 'لا يستقبل اشتراكات في الوقت الحالي.'],
  confirmTitle: ['Confirm your subscription', 'أكّد اشتراكك'],
  confirmLead: [
    'Press the button, and {email} will receive our emails.',
    'اضغط الزر لتصل رسائلنا إلى {email}.',
  ],
  confirm: ['Confirm', 'تأكيد'],
  expired: ['This link is no longer valid', 'هذا الرابط لم يعد صالحًا'],
  expiredLead: ['Sign up again to get a new one.', 'سجّل مرة أخرى للحصول على رابط جديد.'],
  mailSubject: ['Confirm your subscription', 'تأكيد اشتراكك'],
  mailBody: [
    'Thank you for signing up. Please confirm your subscription:\n{{ confirm_url }}',
    'شكرًا لتسجيلك. يرجى تأكيد اشتراكك:\n{{ confirm_url }}',
  ],
});
