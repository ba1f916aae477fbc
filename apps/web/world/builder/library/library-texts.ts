/*
 * Holds the texts of the world library in English and Arabic, and writes the time of a save in the
 * chosen language. A component picks its language through useTexts and fills the placeholders when
 * it asks for a text, as the version list does with the version number.
 */
import type { Language } from '#contracts/language.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

/**
 * English comes first in each pair and Arabic second. A placeholder must have the same name in
 * both, but its place is free: in the counts, the number stands before the word in English and
 * after it in Arabic. The 9 in the heading of the ready-made worlds is plain text, so it has to be
 * changed by hand in both languages when their number changes.
 */
export const LIBRARY_TEXTS = defineTexts({
  title: ['My worlds', 'عوالمي'],
  subtitle: [
    'Saved offices, ready-made layouts and a fresh start.',
    'مكاتبك المحفوظة، وتصاميم جاهزة، وبداية جديدة.',
  ],
  tabs: ['World library', 'مكتبة العوالم'],
  saved: ['Saved worlds', 'العوالم المحفوظة'],
  templates: ['Ready-made worlds · 9', 'عوالم جاهزة · 9'],
  currentWorld: ['CURRENT WORLD', 'العالم الحالي'],
  save: ['Save world', 'حفظ العالم'],
  export: ['Export JSON', 'تصدير JSON'],
  import: ['Import JSON', 'استيراد JSON'],
  importFile: ['Import world JSON', 'استيراد عالم من ملف JSON'],
  reset: ['Reset world', 'إعادة ضبط العالم'],
  copy: ['Copy', 'نسخة'],
  copyName: ['Copy name', 'اسم النسخة'],
  saveCopy: ['Save as copy', 'حفظ كنسخة'],
  resetOptions: ['Reset options', 'خيارات إعادة الضبط'],
  resetNote: [
    'A backup of the current layout will remain in Saved worlds.',
    'ستبقى نسخة احتياطية من التصميم الحالي في العوالم المحفوظة.',
  ],
  resetInitial: ['Restore starting layout', 'استعادة التصميم الأول'],
  resetEmpty: ['Start with an empty world', 'البدء بعالم فارغ'],
  cancel: ['Cancel', 'إلغاء'],
  versions: ['Versions kept in this browser', 'الإصدارات المحفوظة في هذا المتصفح'],
  version: ['Version {version}', 'الإصدار {version}'],
  restore: ['Restore', 'استعادة'],
  search: ['Search saved worlds', 'البحث في العوالم المحفوظة'],
  searchHint: ['Search your saved worlds…', 'ابحث في عوالمك المحفوظة…'],
  loading: ['Loading saved worlds…', 'جارٍ تحميل العوالم المحفوظة…'],
  current: ['Current', 'الحالي'],
  counts: [
    '{rooms} spaces · {objects} objects · {walls} walls',
    'المساحات {rooms} · القطع {objects} · الجدران {walls}',
  ],
  backup: ['Backup', 'نسخة احتياطية'],
  recovered: ['Recovered from an earlier save', 'مستعاد من حفظ سابق'],
  open: ['Open world', 'فتح العالم'],
  edit: ['Edit world', 'تعديل العالم'],
  empty: [
    'Save this world, import a file, or choose a ready-made world to start your collection.',
    'احفظ هذا العالم، أو استورد ملفًا، أو اختر عالمًا جاهزًا لتبدأ مجموعتك.',
  ],
  storageNote: [
    'Saves belong to this browser and address. Export JSON to transfer a world to another computer or browser.',
    'ما تحفظه يخص هذا المتصفح وهذا العنوان. صدّر ملف JSON لنقل عالم إلى حاسوب أو متصفح آخر.',
  ],
  busy: ['Saving and opening your world…', 'جارٍ حفظ عالمك وفتحه…'],
});

export function formatSaveTime(savedAt: string, language: Language): string {
  // The extension "nu-latn" keeps Arabic words for the date but writes the digits as 0 to 9, as
  // the Arabic texts above do. British English puts the day before the month and uses the 24-hour
  // clock.
  const locale = language === 'ar' ? 'ar-u-nu-latn' : 'en-GB';
  // The time is shown in the time zone of the reader's device. A string that is no date gives
  // "Invalid Date" instead of throwing.
  return new Date(savedAt).toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' });
}
