import type { Words } from '#core/texts/text-table.ts';

/** Words that every area needs. */
export const COMMON_WORDS = {
  back: ['Back', 'رجوع'],
  cancel: ['Cancel', 'إلغاء'],
  close: ['Close', 'إغلاق'],
  copied: ['Copied', 'تم النسخ'],
  loading: ['Loading…', 'جارٍ التحميل…'],
  retry: ['Try again', 'حاول مجددًا'],
  save: ['Save', 'حفظ'],
} as const satisfies Words;
