/*
 * Defines the words of the files pages on top of the shared ones and offers them through a hook.
 * Components call `useFilesText` and look words up by key in the language in use. Words missing
 * from this table, such as `files` and `close`, are reached through the same function because both
 * sets are gathered into one.
 */
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * Each entry holds English first, then Arabic. Names in braces are filled in by the caller and
 * must be the same in both, as `{name}` in `flOpenDetails`. Some keys are built at run time, so a
 * search for their full name finds no use: `kind_` is joined with a value of `FILE_KINDS`, which
 * means a new kind needs a word here. `event_` is joined with the event type, dot included, and
 * types without a word of their own fall back to `event_other`.
 */
const { words } = gatherWords(SHARED_WORDS).and({
  flActivity: ['Activity', 'النشاط'],
  flAdded: ['Added', 'تاريخ الإضافة'],
  flAll: ['All', 'الكل'],
  flAttachedTo: ['Attached to', 'السجل المرتبط'],
  flBackToFolders: ['All folders', 'كل المجلدات'],
  flCancel: ['Cancel', 'إلغاء'],
  flClass: ['Classification', 'التصنيف'],
  flClearFilters: ['Clear search and filters', 'مسح البحث والتصفية'],
  flConfidentialOnly: ['Confidential only', 'السرّية فقط'],
  flCreate: ['Create', 'إنشاء'],
  flDetails: ['Details', 'التفاصيل'],
  flDownload: ['Download', 'تنزيل'],
  flDropHere: ['Drop files here to upload them', 'أفلت الملفات هنا لرفعها'],
  flDropInto: ['Drop files to upload them to {name}', 'أفلت الملفات لرفعها إلى {name}'],
  flEmpty: ['No files yet', 'لا توجد ملفات بعد'],
  flEmptyLead: [
    'Files that your company shares appear here.',
    'تظهر هنا الملفات التي تشاركها شركتك.',
  ],
  flFile: ['File', 'ملف'],
  flFilterLabel: ['Filter files', 'تصفية الملفات'],
  flFolder: ['Folder', 'المجلد'],
  flFolderEmpty: ['This folder is empty', 'هذا المجلد فارغ'],
  flFolderName: ['Folder name', 'اسم المجلد'],
  flLinked: ['Linked files', 'الملفات المرتبطة'],
  flFolders: ['Folders', 'المجلدات'],
  flJustNow: ['just now', 'الآن'],
  flLoadMore: ['Load more', 'عرض المزيد'],
  flModified: ['Modified', 'آخر تعديل'],
  flName: ['Name', 'الاسم'],
  flNewFolder: ['New folder', 'مجلد جديد'],
  flNoActivity: ['No activity yet', 'لا يوجد نشاط بعد'],
  flNoFolder: ['Not in a folder', 'خارج المجلدات'],
  flNoFolders: ['No folders yet', 'لا توجد مجلدات بعد'],
  flNoMatch: ['No files match', 'لا توجد ملفات مطابقة'],
  flOpenDetails: ['Open the details of {name}', 'فتح تفاصيل {name}'],
  flSearch: ['Search files', 'ابحث في الملفات'],
  flSize: ['Size', 'الحجم'],
  flTooMany: ['Upload at most {n} files at a time.', 'الحد الأقصى للملفات في المرة الواحدة {n}.'],
  flType: ['Type', 'النوع'],
  flUploadingOf: ['Uploading {done} of {total}…', 'جارٍ رفع {done} من {total}…'],

  kind_pdf: ['PDF', 'PDF'],
  kind_doc: ['Document', 'مستند'],
  kind_sheet: ['Spreadsheet', 'جدول بيانات'],
  kind_image: ['Image', 'صورة'],
  kind_media: ['Audio or video', 'صوت أو فيديو'],
  kind_archive: ['Archive', 'ملف مضغوط'],
  kind_other: ['Other', 'نوع آخر'],

  class_internal: ['Internal', 'داخلي'],
  class_confidential: ['Confidential', 'سرّي'],
  class_restricted: ['Restricted', 'مقيَّد'],

  'event_file.created': ['Uploaded', 'رُفع الملف'],
  event_other: ['Changed', 'عُدِّل الملف'],
});

/**
 * Exported beside the hook because the activity list asks `has` whether a built key exists before
 * it looks the word up.
 */
export const FILES_TEXTS = defineTexts(words);

export function useFilesText() {
  return useTexts(FILES_TEXTS);
}
