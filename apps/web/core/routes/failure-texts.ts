/*
 * Holds the wording of failures in English and Arabic. `notLoaded`, `replaced` and `broken` are
 * also the results of `reasonOf`, which `PageFailure` uses directly as text keys, so such a key
 * and its reason must be renamed together.
 */
import { defineTexts } from '#rules/texts/text-table.ts';

export const FAILURE_TEXTS = defineTexts({
  title: ['This could not be shown', 'تعذّر عرض هذا الجزء'],
  notLoaded: [
    'It did not load. Check your connection and try again.',
    'لم يكتمل تحميله. تحقّق من اتصالك وحاول مرة أخرى.',
  ],
  replaced: [
    'Velkari has a new version. Open it to go on: nothing that you typed is lost.',
    'صدر إصدار جديد من فيلكاري. افتحه للمتابعة، ولن يضيع شيء مما كتبته.',
  ],
  openNewVersion: ['Open the new version', 'فتح الإصدار الجديد'],
  broken: ['Something went wrong on our side.', 'حدث خطأ من جهتنا.'],
  partMissing: ['A part of the office could not be shown.', 'تعذّر عرض جزء من المكتب.'],
  retry: ['Try again', 'حاول مرة أخرى'],
  reload: ['Reload Velkari', 'إعادة تحميل فيلكاري'],
  close: ['Close', 'إغلاق'],
});
