import type { Words } from '#core/texts/text-table.ts';

/** Words that every area needs. */
export const COMMON_WORDS = {
  back: ['Back', 'رجوع'],
  cancel: ['Cancel', 'إلغاء'],
  close: ['Close', 'إغلاق'],
  copied: ['Copied', 'تم النسخ'],
  files: ['Files', 'الملفات'],
  fileTooLarge: [
    'Choose a file that is not empty and no larger than 10 MB.',
    'اختر ملفًا غير فارغ لا يزيد حجمه على 10 ميغابايت.',
  ],
  recentFiles: ['Recent files', 'أحدث الملفات'],
  upload: ['Upload', 'رفع'],
  save: ['Save', 'حفظ'],
} as const satisfies Words;
