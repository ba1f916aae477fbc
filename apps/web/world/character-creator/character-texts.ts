/*
 * Holds the creator's texts in English and Arabic and gives its components a hook to read them.
 * CHARACTER_WORDS is joined with the common words and CREATOR_WORDS into one table, and both the
 * hook and the key type are built on that table. An entry is a pair with English first and Arabic
 * second.
 */
import { COMMON_WORDS } from '#core/texts/common-words.ts';
import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { defineTexts, gatherWords, type TextKey, type Words } from '#rules/texts/text-table.ts';
import { CREATOR_WORDS } from './creator-words.ts';

/** The creator's share of the dictionary that all areas read. */
const CHARACTER_WORDS = {
  characterTitle: ['Your character', 'شخصيتك'],
  characterLead: ['This is how everyone in the office sees you.', 'هكذا يراك الجميع في المكتب.'],
  wardrobe: ['Wardrobe', 'خزانة الملابس'],
  wardrobeUnavailable: [
    'The wardrobe could not be loaded. You can still change your look, hair, skin tone and height.',
    'تعذّر تحميل خزانة الملابس. ما زال بإمكانك تغيير الإطلالة والشعر ولون البشرة والطول.',
  ],
  appearanceSaved: ['Appearance saved', 'حُفظ المظهر'],
  saveAppearance: ['Save appearance', 'حفظ المظهر'],
  resetLook: ['Reset look', 'إعادة ضبط الإطلالة'],
  startingLook: ['Starting look', 'إطلالة البداية'],
  startingLookLead: [
    'Pick a look to start from, then make it your own.',
    'اختر إطلالة تبدأ منها، ثم عدّلها على ذوقك.',
  ],
  hairStyle: ['Hair style', 'تسريحة الشعر'],
  noneOption: ['None', 'بدون'],
  hair_sweep: ['Swept', 'جانبي'],
  hair_curls: ['Curls', 'مجعّد'],
  hair_bob: ['Bob', 'كاريه'],
  hair_short: ['Short', 'قصير'],
  hairColorLabel: ['Hair colour', 'لون الشعر'],
  colorLabel: ['Colour', 'اللون'],
  skinTone: ['Skin tone', 'لون البشرة'],
  skin_light: ['Light', 'فاتح'],
  skin_medium: ['Medium', 'متوسط'],
  skin_tan: ['Tan', 'حنطي'],
  skin_deep: ['Deep', 'داكن'],
  heightLabel: ['Height', 'الطول'],
  previewHint: ['Drag to turn · scroll to zoom', 'اسحب للتدوير · مرّر للتقريب'],
  previewAnimation: ['Preview movement', 'حركة المعاينة'],
  turnAround: ['Turn around', 'تدوير الشخصية'],
  anim_idle: ['Stand', 'وقوف'],
  anim_walk: ['Walk', 'مشي'],
  anim_sit: ['Sit', 'جلوس'],
  anim_wave: ['Wave', 'تحية'],
  ccLooks: ['Looks', 'الإطلالات'],
  ccHair: ['Hair', 'الشعر'],
  ccFacialHair: ['Facial hair', 'شعر الوجه'],
  ccTops: ['Tops', 'الملابس العلوية'],
  ccBottoms: ['Bottoms', 'الملابس السفلية'],
  ccOuterwear: ['Outerwear', 'الجاكيتات'],
  ccShoes: ['Shoes', 'الأحذية'],
  ccHeadwear: ['Headwear', 'أغطية الرأس'],
  ccAccessories: ['Accessories', 'الإكسسوارات'],
  ccBody: ['Body', 'الجسم'],
} as const satisfies Words;

/**
 * The common words supply keys that neither creator list holds, such as the 'saving' label of the
 * save button. The table is exported besides the hook because code outside a component, such as
 * the fallback message for a refused save, reads it with a language passed in.
 */
export const CREATOR_TEXTS = defineTexts(
  gatherWords(COMMON_WORDS).and(CHARACTER_WORDS).and(CREATOR_WORDS).words,
);

/**
 * Derived from the joined table, so a key added to one of the lists is accepted without a second
 * edit here.
 */
export type CharacterTextKey = TextKey<typeof CREATOR_TEXTS>;

/**
 * Components take t from here and need not know which list holds a text, so moving an entry
 * between the lists changes no caller.
 */
export function useCharacterText() {
  return useTextsAndLanguage(CREATOR_TEXTS);
}
