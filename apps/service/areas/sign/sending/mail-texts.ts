/*
 * Holds the wording of the sign area's mails, each text as a pair under one key, with names in
 * braces for the values that are filled in. Subjects, body sentences and button labels stand side
 * by side, so one mail can draw on several keys.
 */
import { defineTexts } from '#rules/texts/text-table.ts';

/**
 * English comes first and Arabic second. A placeholder has to be spelled alike in both, as {title}
 * is in `invitation`, or one language would show the bare braces. The 10 minutes in `codeText` are
 * plain words in both languages and follow no setting.
 */
export const MAIL_TEXTS = defineTexts({
  invitation: ['{sender} sent you “{title}” to sign', 'وصلك من {sender} «{title}» للتوقيع'],
  reminder: ['Reminder: “{title}” is waiting for you', 'تذكير: «{title}» بانتظارك'],
  expiryWarning: ['“{title}” expires soon', 'تنتهي مهلة «{title}» قريبًا'],
  completed: ['“{title}” is completed', 'اكتمل توقيع «{title}»'],
  declined: ['“{title}” was declined', 'رُفض توقيع «{title}»'],
  voided: ['“{title}” was cancelled', 'أُلغي طلب «{title}»'],
  expired: ['“{title}” has expired', 'انتهت مهلة «{title}»'],
  declinedBy: ['{name} declined.', 'جاء الرفض من {name}.'],
  nothingMore: ['Nothing more is asked of you.', 'لا يلزم أي إجراء آخر.'],
  delegated: ['“{title}” was assigned to {name}', 'أُسند «{title}» إلى {name}'],
  recipientLeft: [
    '{name} has left the company. Choose who takes their part in “{title}”',
    'غادر {name} الشركة. يُرجى اختيار من يحل محله في «{title}»',
  ],
  codeSubject: ['Your code for “{title}”', 'رمزك لفتح «{title}»'],
  codeText: [
    'Your code is {code}. It is valid for 10 minutes. Do not pass it on.',
    'رمزك هو {code}، وهو صالح لمدة 10 دقائق. يُرجى عدم مشاركته مع أحد.',
  ],
  shared: ['{sender} shared “{title}” with you', 'وصلك من {sender} «{title}» للاطلاع'],
  deletionNotice: [
    'The documents of “{title}” will be deleted on {day}',
    'ستُحذف مستندات «{title}» في {day}',
  ],
  previewTitle: ['Service agreement', 'اتفاقية خدمات'],
  openButton: ['Review and sign', 'المراجعة والتوقيع'],
  poweredBy: ['Powered by Velkari Sign', 'بدعم من Velkari Sign'],
  expiresOn: ['This request expires on {day}.', 'تنتهي مهلة هذا الطلب في {day}.'],
  openLink: [
    'Open the link to read the document. Do not pass it on.',
    'يمكن قراءة المستند عبر الرابط. يُرجى عدم مشاركته مع أحد.',
  ],
});
