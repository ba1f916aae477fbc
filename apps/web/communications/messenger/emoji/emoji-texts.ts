/*
 * Holds the picker's wording as pairs, English first and Arabic second; the picker looks section
 * titles up by these keys, so a section's title must be one of them.
 */
import { defineTexts } from '#rules/texts/text-table.ts';

export const EMOJI_TEXTS = defineTexts({
  dialog: ['Emoji', 'الإيموجي'],
  search: ['Search emoji', 'ابحث'],
  recent: ['Recent', 'الأخيرة'],
  empty: ['No results', 'لا نتائج'],
  results: ['Results', 'النتائج'],
  smileys: ['Smileys & people', 'الوجوه والأشخاص'],
  gestures: ['Gestures & hands', 'الإيماءات والأيدي'],
  symbols: ['Hearts & symbols', 'القلوب والرموز'],
  nature: ['Animals & nature', 'الحيوانات والطبيعة'],
  food: ['Food & drink', 'الطعام والشراب'],
  objects: ['Activities & objects', 'الأنشطة والأشياء'],
  travel: ['Travel & places', 'السفر والأماكن'],
  flags: ['Flags', 'الأعلام'],
});
