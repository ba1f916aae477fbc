import { defineTexts } from '#rules/texts/text-table.ts';

/** What readers see when they leave a company's mail. */
export const LEAVING_TEXTS = defineTexts({
  leaveTitle: ['Unsubscribe', 'إلغاء الاشتراك'],
  leaveLead: [
    'Press the button, and {company} will no longer send marketing email to {email}.',
    'اضغط الزر، ولن ترسل {company} رسائل تسويقية إلى {email} بعد ذلك.',
  ],
  leave: ['Unsubscribe', 'إلغاء الاشتراك'],
  leftTitle: ['You are unsubscribed', 'أُلغي اشتراكك'],
  leftLead: [
    '{company} no longer sends marketing email to {email}.',
    'لم تعد {company} ترسل رسائل تسويقية إلى {email}.',
  ],
  keepSome: [
    'Tick what you still want to receive, and save.',
    'ضع علامة على ما تريد أن يستمر وصوله إليك، ثم احفظ.',
  ],
  choiceTitle: ['Choose what you receive', 'اختر ما يصلك'],
  choiceLead: [
    'Untick what {company} should no longer send to {email}.',
    'أزل العلامة عمّا لا تريد أن ترسله {company} إلى {email}.',
  ],
  saveChoice: ['Save', 'حفظ'],
  choiceSaved: ['Your choice is saved.', 'حُفظ اختيارك.'],
  leaveAll: ['Unsubscribe from everything', 'إلغاء الاشتراك في كل شيء'],
});
