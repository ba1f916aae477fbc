/*
 * Turns the report of an import into the message for the user, in the given language. Counts that
 * are not zero stand in the first sentence; where there are none, a plain opening takes its place.
 * Notes on imported HTML, the restored footer and lost outside edits follow when their flags are
 * set.
 */
import type { Language } from '#contracts/language.ts';
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';
import type { ImportReport } from './import-context.ts';

const TEXTS = defineTexts({
  rtBack: ['Your code changes are back in the builder', 'عادت تعديلاتك على الشيفرة إلى المحرّر'],
  rtNoChanges: [
    'Back in the builder. There were no code changes.',
    'عدت إلى المحرّر. لم تكن هناك تعديلات على الشيفرة.',
  ],
  rtUpdated: ['Updated: {n}', 'معدّلة: {n}'],
  rtAdded: ['New: {n}', 'جديدة: {n}'],
  rtHtml: ['HTML blocks you can edit: {n}', 'كتل HTML يمكنك تعديلها: {n}'],
  rtRemoved: ['Deleted: {n}', 'محذوفة: {n}'],
  rtImported: ['The HTML was turned into sections and blocks.', 'تحوّلت شيفرة HTML إلى أقسام وكتل.'],
  rtCompliance: [
    'The unsubscribe footer was put back: marketing emails must have it.',
    'أُعيد تذييل إلغاء الاشتراك، فهو إلزامي في الرسائل التسويقية.',
  ],
  rtOutside: [
    'Edits outside the content (<head>, <style>) cannot live in the builder. Press Undo if you need them.',
    'لا يستطيع المحرّر حفظ التعديلات خارج المحتوى (<head>، <style>). اضغط «تراجع» إن كنت تحتاجها.',
  ],
});

/** What the editor says after a return from code mode. Untouched blocks are not worth a word. */
export function importSentence(report: ImportReport, language: Language): string {
  const t = (key: TextKey<typeof TEXTS>, values?: { n: number }) =>
    TEXTS.text(language, key, values);
  // The HTML blocks are taken out of New and told together with the converted ones, so that no
  // added block is told twice.
  const counts = [
    ['rtUpdated', report.updated],
    ['rtAdded', report.added - report.addedHtml],
    ['rtHtml', report.converted + report.addedHtml],
    ['rtRemoved', report.removed],
  ] as const;
  const parts = counts.filter(([, n]) => n !== 0).map(([key, n]) => t(key, { n }));
  // Used when no count is left. A report with nothing but kept blocks thus reads as unchanged.
  const plain = report.imported ? `${t('rtBack')}.` : t('rtNoChanges');
  return [
    parts.length > 0 ? `${t('rtBack')} — ${parts.join(' · ')}.` : plain,
    report.imported && t('rtImported'),
    report.restoredCompliance && t('rtCompliance'),
    report.outsideLost && t('rtOutside'),
  ]
    .filter(Boolean)
    .join(' ');
}
