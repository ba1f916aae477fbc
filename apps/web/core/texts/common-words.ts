import type { Words } from '#core/texts/text-table.ts';

/** Words that every area needs. */
export const COMMON_WORDS = {
  back: ['Back', 'رجوع'],
  cancel: ['Cancel', 'إلغاء'],
  close: ['Close', 'إغلاق'],
  copied: ['Copied', 'تم النسخ'],
  save: ['Save', 'حفظ'],
} as const satisfies Words;
