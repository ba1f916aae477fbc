/*
 * Turns the office model's English refusals into Arabic for display. The name of a piece inside a
 * sentence is replaced by its Arabic name first. Then the whole sentence is looked up, and after
 * that come the patterns for sentences that contain a name. The English sentences serve as keys,
 * so a change of wording in the model has to be made here too.
 */
import type { Language } from '#contracts/language.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';

/** The headset has a table of its own, in its own way of speaking. */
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
  ['Keep the object inside the floor', 'ضع القطعة داخل الأرضية'],
  ['Overlaps a wall', 'تتداخل مع جدار'],
  ['Place this object against a wall', 'ضع هذه القطعة بمحاذاة جدار'],
  ['Place this object on a desk or table', 'ضع هذه القطعة على مكتب أو طاولة'],
  ['Keep the object on its parent surface', 'أبقِ القطعة على السطح الذي تحتها'],
  ['This asset cannot be placed on a surface', 'لا يمكن وضع هذه القطعة على سطح'],
  ['Surface no longer exists', 'لم يعد هذا السطح موجودًا'],
  ['No free space nearby', 'لا توجد مساحة خالية قريبة'],
  ['Asset not installed', 'هذه القطعة غير متوفرة'],
  ['Unknown floor', 'طابق غير معروف'],
  ['Keep walls inside the floor', 'أبقِ الجدران داخل الأرضية'],
  ['Room must fit inside the floor', 'يجب أن تكون الغرفة داخل الأرضية'],
  ['Rooms need at least 2.5 × 2.5 m', 'يجب ألا تقل الغرفة عن 2.5 × 2.5 متر'],
  ['Draw a room at least 2.5 × 2.5 m', 'ارسم غرفة لا تقل عن 2.5 × 2.5 متر'],
  ['Room overlaps an existing room', 'تتداخل الغرفة مع غرفة أخرى'],
  ['Room overlaps another room', 'تتداخل الغرفة مع غرفة أخرى'],
  ['Draw at least 1 × 1 m of floor', 'ارسم 1 × 1 متر من الأرضية على الأقل'],
  ['A floor keeps at least one area', 'يجب أن يبقى جزء واحد من الأرضية على الأقل'],
  ['This floor has too many pieces. Join some of them', 'أجزاء الأرضية كثيرة. ادمج بعضها'],
  ['A floor stays within 500 × 500 m', 'لا يمكن أن تتجاوز الأرضية 500 × 500 متر'],
  ['The entry point would be off the floor', 'ستصبح نقطة الدخول خارج الأرضية. حرّكها أولًا'],
  [
    'An entry point would be off the floor',
    'ستصبح نقطة دخول إحدى الغرف خارج الأرضية. حرّك الغرفة أولًا',
  ],
]);

/** The name of a piece follows. */
const ARABIC_BEGINNINGS = [
  ['Room is too small for ', 'الغرفة أصغر من أن تتسع للقطعة'],
  ['Wall is too short for ', 'الجدار أقصر من أن يتسع للقطعة'],
  ['Overlaps ', 'تتداخل مع'],
] as const;

/**
 * The lookbehind leaves the beginning out of the match, so a replacement touches only the name.
 * With the s flag, a name may contain line breaks.
 */
const PIECE_NAME = /(?<=^(?:Overlaps|Room is too small for|Wall is too short for) ).+$/s;

/** The office model refuses in English sentences; one that is not known here stays as it is. */
export function translateRefusal(language: Language, refusal: string): string {
  if (language !== 'ar') return refusal;
  // "Overlaps a wall" matches as well, with "a wall" taken for a name. Unless the catalogue has a
  // piece of that name, it comes back unchanged and the sentence is still found in the table.
  const sentence = refusal.replace(PIECE_NAME, arabicNameOf);
  // The empty list leaves both parts undefined if no beginning fits, and withName is then
  // undefined too.
  const [english, arabic] = ARABIC_BEGINNINGS.find(([start]) => sentence.startsWith(start)) ?? [];
  // The English beginning ends in a space, so the slice starts exactly at the name: "Overlaps "
  // has 9 characters, and the name follows from index 9.
  const withName = english && `${arabic} «${sentence.slice(english.length)}»`;
  const offFloor = /^(.*) would be off the floor$/s.exec(sentence)?.[1];
  const outside = offFloor && `سيصبح «${offFloor}» خارج الأرضية. حرّكه أو احذفه أولًا`;
  // The table has to come first, as fixed sentences also fit the patterns: "Overlaps a wall" would
  // give "a wall" as a quoted name, and "The entry point would be off the floor" would quote "The
  // entry point".
  return ARABIC.get(sentence) ?? withName ?? outside ?? sentence;
}

/** As the catalogue has it. A name of somebody's own making stays. */
function arabicNameOf(piece: string): string {
  // The name must be equal to the letter, and the first piece that has it decides. With || an
  // empty Arabic name also falls back to the name given.
  return assetRegistry.values().find(({ name }) => name === piece)?.nameAr || piece;
}
