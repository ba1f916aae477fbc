import type { Language } from '#contracts/language.ts';
import { translateBuildError } from '#xr/rules/build-error-texts.ts';

/** What only the builder's panels and its library can bring about. */
const ARABIC = new Map([
  ['Wall must be at least 0.5 meters long', 'يجب ألا يقل طول الجدار عن 0.5 متر'],
  [
    'Wall is too short for its door. Move or remove the door first.',
    'الجدار أقصر من أن يتسع لبابه. حرّك الباب أو احذفه أولًا.',
  ],
  ['Click close to a wall to insert a door', 'انقر قرب جدار لفتح باب فيه'],
  ['World file exceeds the 10 MB limit.', 'يتجاوز ملف العالم الحد الأقصى، وهو 10 ميغابايت.'],
  [
    'Invalid JSON. Check commas, quotes and brackets.',
    'ملف JSON غير صالح. راجع الفواصل وعلامات الاقتباس والأقواس.',
  ],
  ['Saved world was not found on this browser.', 'لم يُعثر على العالم المحفوظ في هذا المتصفح.'],
  ['Version not found on this device', 'لم يُعثر على الإصدار في هذا الجهاز'],
]);

/** The office model refuses in English sentences; one that is not known here stays as it is. */
export function translateRefusal(language: Language, sentence: string): string {
  return (language === 'ar' && ARABIC.get(sentence)) || translateBuildError(language, sentence);
}
