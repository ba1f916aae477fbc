import type { Language } from '#contracts/language.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { translateBuildError } from '#xr/rules/build-error-texts.ts';

/** What a headset cannot bring about. Its own table has the rest. */
const ARABIC = new Map([
  ['Wall must be at least 0.5 meters long', 'يجب ألا يقل طول الجدار عن 0.5 متر'],
  [
    'Wall is too short for its door. Move or remove the door first.',
    'الجدار أقصر من أن يتسع لبابه. حرّك الباب أو احذفه أولًا.',
  ],
  ['A wall is 2.3 to 4 m high', 'يجب أن يكون ارتفاع الجدار بين 2.3 و4 أمتار'],
  ['A wall is 0.08 to 0.5 m thick', 'يجب أن يكون سُمك الجدار بين 0.08 و0.5 متر'],
  ['The door must fit inside the wall', 'لا يتسع الجدار للباب في هذا الموضع'],
  ['Door openings overlap', 'فتحتا البابين متداخلتان'],
  ['Drag at least 0.5 m', 'اسحب 0.5 متر على الأقل'],
  ['A room needs a name', 'لا بد للغرفة من اسم'],
  ['Scale must be positive', 'يجب أن يكون الحجم أكبر من صفر'],
  ['Click close to a wall to insert a door', 'انقر قرب جدار لفتح باب فيه'],
  ['World file exceeds the 10 MB limit.', 'يتجاوز ملف العالم الحد الأقصى، وهو 10 ميغابايت.'],
  [
    'Invalid JSON. Check commas, quotes and brackets.',
    'ملف JSON غير صالح. راجع الفواصل وعلامات الاقتباس والأقواس.',
  ],
  ['Saved world was not found on this browser.', 'لم يُعثر على العالم المحفوظ في هذا المتصفح.'],
  [
    'Office download failed. Check your connection and try again.',
    'تعذّر تنزيل المكتب. تحقّق من اتصالك وحاول مرة أخرى.',
  ],
  ['Version not found on this device', 'لم يُعثر على الإصدار في هذا الجهاز'],
]);

/** The name of a piece follows. */
const ARABIC_BEGINNINGS = [
  ['Room is too small for ', 'الغرفة أصغر من أن تتسع للقطعة'],
  ['Wall is too short for ', 'الجدار أقصر من أن يتسع للقطعة'],
] as const;

const PIECE_NAME = /(?<=^(?:Overlaps|Room is too small for|Wall is too short for) ).+$/s;

/** The office model refuses in English sentences; one that is not known here stays as it is. */
export function translateRefusal(language: Language, refusal: string): string {
  if (language !== 'ar') return refusal;
  const sentence = refusal.replace(PIECE_NAME, arabicNameOf);
  const [english, arabic] = ARABIC_BEGINNINGS.find(([start]) => sentence.startsWith(start)) ?? [];
  const withName = english && `${arabic} «${sentence.slice(english.length)}»`;
  return ARABIC.get(sentence) ?? withName ?? translateBuildError(language, sentence);
}

/** As the catalogue has it. A name of somebody's own making stays. */
function arabicNameOf(piece: string): string {
  return assetRegistry.values().find(({ name }) => name === piece)?.nameAr || piece;
}
