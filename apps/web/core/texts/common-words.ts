import type { Words } from '#rules/texts/text-table.ts';

/** Words that every area needs. */
export const COMMON_WORDS = {
  activity: ['Activity', 'النشاط'],
  add: ['Add', 'إضافة'],
  description: ['Description', 'الوصف'],
  download: ['Download', 'تنزيل'],
  member: ['Member', 'عضو'],
  month: ['Month', 'شهر'],
  moreActions: ['More actions', 'إجراءات أخرى'],
  open: ['Open', 'فتح'],
  owner: ['Owner', 'المسؤول'],
  previous: ['Previous', 'السابق'],
  remove: ['Remove', 'إزالة'],
  sort: ['Sort', 'الترتيب'],
  status: ['Status', 'الحالة'],
  today: ['Today', 'اليوم'],
  week: ['Week', 'أسبوع'],
  back: ['Back', 'رجوع'],
  cancel: ['Cancel', 'إلغاء'],
  created: ['Created', 'تاريخ الإنشاء'],
  edit: ['Edit', 'تعديل'],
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
