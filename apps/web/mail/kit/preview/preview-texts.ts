import { defineTexts } from '#rules/texts/text-table.ts';

export const PREVIEW_TEXTS = defineTexts({
  loading: ['Loading…', 'جارٍ التحميل…'],
  noDesignYet: [
    'No design yet. Choose a template or open the editor.',
    'لا يوجد تصميم بعد. اختر قالبًا أو افتح المحرر.',
  ],
  device: ['Device', 'الجهاز'],
  desktop: ['Desktop', 'الحاسوب'],
  mobile: ['Mobile', 'الجوال'],
});
