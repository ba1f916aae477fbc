/*
 * Turns the refusals of the office model into Arabic by matching the English sentence against an
 * ordered table of patterns. The sentence itself is the key, so rewording one in the model
 * silently leaves it in English here. Names inside a sentence are captured and put into the
 * translation.
 */
import type { Language } from '#contracts/language.ts';

/** The office model refuses in English sentences. The first row that matches one whole wins. */
const BUILD_ERROR_PATTERNS: readonly (readonly [RegExp, arabic: string])[] = [
  [/^Keep the object inside the floor$/, 'خلّي القطعة داخل الأرضية'],
  [/^Overlaps a wall$/, 'تتداخل ويا جدار'],
  [/^Overlaps (.*)$/s, 'تتداخل ويا $1'],
  [/^Place this object against a wall$/, 'هاي القطعة تنحط على جدار'],
  [/^Place this object on a desk or table$/, 'هاي القطعة تنحط على ميز أو طاولة'],
  [/^Keep the object on its parent surface$/, 'خلّي القطعة فوق السطح مالها'],
  [/^This asset cannot be placed on a surface$/, 'هاي القطعة ما تنحط فوق سطح'],
  [/^Surface no longer exists$/, 'السطح ما بقى موجود'],
  [/^No free space nearby$/, 'ماكو مكان فارغ قريب'],
  [/^Asset not installed$/, 'القطعة مو منصّبة'],
  [/^Unknown floor$/, 'طابق مو معروف'],
  [/^Keep walls inside the floor$/, 'خلّي الجدران داخل الأرضية'],
  [/^Room must fit inside the floor$/, 'الغرفة لازم تكون داخل الأرضية'],
  [/^Rooms need at least 2\.5 × 2\.5 m$/, 'الغرفة أقل شي 2.5 × 2.5 متر'],
  [/^Draw a room at least 2\.5 × 2\.5 m$/, 'ارسم غرفة أقل شي 2.5 × 2.5 متر'],
  [/^Room overlaps (?:an existing|another) room$/, 'الغرفة تتداخل ويا غرفة ثانية'],
  [/^Draw at least 1 × 1 m of floor$/, 'ارسم متر × متر على الأقل من الأرضية'],
  [/^A floor keeps at least one area$/, 'لازم يبقى جزء واحد من الأرضية على الأقل'],
  [/^This floor has too many pieces\. Join some of them$/, 'الأرضية صارت قطع هواية، اجمع بعضها'],
  [/^A floor stays within 500 × 500 m$/, 'الأرضية ما تتجاوز 500 × 500 متر'],
  [/^The entry point would be off the floor$/, 'نقطة الدخول راح تطلع برّا الأرضية، حرّكها أول'],
  [
    /^An entry point would be off the floor$/,
    'نقطة دخول غرفة راح تطلع برّا الأرضية، حرّك الغرفة أول',
  ],
  [/^(.*) would be off the floor$/s, '«$1» راح يطلع برّا الأرضية، حرّكه أو شيله أول'],
];

export function translateBuildError(language: Language, sentence: string): string {
  // Any language but 'ar' gets the sentence as it came.
  if (language !== 'ar') return sentence;
  // Order decides: 'Overlaps a wall' also fits the general 'Overlaps' row and must be found before
  // it, as must the entry point rows before the last one. No pattern has the g flag, so test()
  // keeps no position between calls.
  const row = BUILD_ERROR_PATTERNS.find(([pattern]) => pattern.test(sentence));
  // Captured text goes in literally, so a name containing '$&' is not expanded.
  return row ? sentence.replace(row[0], row[1]) : sentence;
}
