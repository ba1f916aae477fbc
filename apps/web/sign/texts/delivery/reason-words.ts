/**
 * Holds the sentences that explain why an email did not arrive, each as English first and Arabic
 * second. The keys are the reason codes themselves, without a prefix, and `deliveryReason` looks
 * them up directly. `provider` must stay, since it stands in for null and for every code not
 * listed: a code such as `greylisted` would read as “The email service could not deliver the
 * message.” `left_company` is also compared by name when the next step is chosen, so rename it in
 * both places.
 */
export const REASON_WORDS = {
  address_not_found: [
    'The address does not exist or no longer accepts mail.',
    'العنوان غير موجود أو لم يعد يستقبل البريد.',
  ],
  mailbox_full: ['The recipient’s mailbox is full.', 'صندوق البريد ممتلئ.'],
  temporary: [
    'The recipient’s mail server did not accept the message for now.',
    'لم يقبل خادم البريد الرسالة في الوقت الحالي.',
  ],
  rejected: ['The recipient’s mail provider refused the message.', 'رفض مزوّد البريد الرسالة.'],
  previously_bounced: [
    'This address bounced before, so Velkari no longer sends email to it.',
    'ارتدّ البريد عن هذا العنوان سابقًا، فلم تعد فيلكاري ترسل إليه.',
  ],
  previously_complained: [
    'This address reported an earlier Velkari email as spam, so it receives no more email.',
    'أبلغ هذا العنوان عن رسالة سابقة من فيلكاري بأنها مزعجة، فلم يعد يصله بريد.',
  ],
  blocked: [
    'Email to this address is blocked on Velkari.',
    'البريد إلى هذا العنوان محظور في فيلكاري.',
  ],
  complaint: ['The recipient marked the email as spam.', 'صُنّفت الرسالة بريدًا مزعجًا.'],
  not_configured: [
    'Email sending is not set up, so the invitation was not sent.',
    'لم يُعدّ إرسال البريد، فلم تُرسل الدعوة.',
  ],
  sandbox_recipient: [
    'The email service is in test mode and this address is not verified.',
    'خدمة البريد في وضع الاختبار وهذا العنوان غير موثّق.',
  ],
  left_company: ['This person has left the company.', 'غادر هذا الشخص الشركة.'],
  superseded: ['A newer email replaced this one.', 'حلّت رسالة أحدث محل هذه.'],
  provider: [
    'The email service could not deliver the message.',
    'تعذّر على خدمة البريد تسليم الرسالة.',
  ],
} as const;
