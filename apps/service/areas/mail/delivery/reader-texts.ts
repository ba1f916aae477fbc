import { defineTexts } from '#core/texts/text-table.ts';

/** What the readers of a company's mail see when they leave it. */
export const READER_TEXTS = defineTexts({
  leaveTitle: ['Unsubscribe', 'إلغاء الاشتراك'],
  leaveLead: [
    '{email} will no longer receive marketing email from {company}.',
    'لن تصل رسائل {company} التسويقية إلى {email} بعد الآن.',
  ],
  leaveButton: ['Unsubscribe', 'إلغاء الاشتراك'],
  leftTitle: ['You are unsubscribed', 'أُلغي اشتراكك'],
  leftLead: [
    '{company} no longer sends marketing email to {email}.',
    'لم تعد {company} ترسل رسائل تسويقية إلى {email}.',
  ],
  choiceTitle: ['Choose what you receive', 'اختر ما يصلك'],
  choiceLead: [
    'Untick what {company} should no longer send to {email}.',
    'أزل علامة ما لا تريد أن ترسله {company} إلى {email}.',
  ],
  choiceSave: ['Save', 'حفظ'],
  choiceSaved: ['Your choice is saved.', 'حُفظ اختيارك.'],
  leaveAll: ['Unsubscribe from everything', 'إلغاء الاشتراك في كل شيء'],
  goneTitle: ['This link no longer works', 'لم يعد هذا الرابط يعمل'],
  goneLead: [
    'Open the link in a newer email, or write to the sender.',
    'افتح الرابط من رسالة أحدث، أو اكتب إلى المرسل.',
  ],
});
