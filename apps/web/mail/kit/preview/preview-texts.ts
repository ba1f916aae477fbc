/*
 * Holds the words of the mail preview, each in English and then Arabic. The device toggle and the
 * template preview read them through `useTexts`, by these keys.
 */
import { defineTexts } from '#rules/texts/text-table.ts';

export const PREVIEW_TEXTS = defineTexts({
  loading: ['Loading…', 'جارٍ التحميل…'],
  noDesignYet: [
    'No design yet. Choose a template or open the editor.',
    'لا يوجد تصميم بعد. اختر قالبًا أو افتح المحرر.',
  ],
  earlierIsSent: [
    'This design was edited after the campaign was scheduled. Readers get the earlier one, unless you schedule it again.',
    'عُدّل هذا التصميم بعد جدولة الحملة. ستصل النسخة السابقة إلى القراء ما لم تُجدول من جديد.',
  ],
  device: ['Device', 'الجهاز'],
  desktop: ['Desktop', 'الحاسوب'],
  mobile: ['Mobile', 'الجوال'],
});
