import { defineTexts } from '#rules/texts/text-table.ts';

/** What the code editor's own search says, by its English words. */
export const SEARCH_PHRASES = defineTexts({
  Find: ['Find', 'بحث'],
  Replace: ['Replace', 'استبدال'],
  next: ['Next', 'التالي'],
  previous: ['Previous', 'السابق'],
  all: ['All', 'الكل'],
  'match case': ['Match case', 'مطابقة حالة الأحرف'],
  regexp: ['Regular expression', 'تعبير نمطي'],
  'by word': ['Whole words', 'كلمات كاملة'],
  replace: ['Replace', 'استبدال'],
  'replace all': ['Replace all', 'استبدال الكل'],
  close: ['Close', 'إغلاق'],
  'current match': ['Current match', 'النتيجة الحالية'],
  'on line': ['on line', 'في السطر'],
  'replaced match on line $': ['Replaced on line $', 'تم الاستبدال في السطر $'],
  'replaced $ matches': ['Replaced $ matches', 'عدد ما استُبدل: $'],
  'Go to line': ['Go to line', 'الانتقال إلى السطر'],
  go: ['Go', 'انتقال'],
});
