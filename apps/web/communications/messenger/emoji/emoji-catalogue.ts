/*
 * Turns plain lists of emoji into sections, a lookup by emoji and a search in English and Arabic.
 * The lists are parsed once, when the module loads, and the lookup and the search texts are
 * derived from the result.
 */
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';
import { FLAGS, FOOD, GESTURES, NATURE, OBJECTS, SMILEYS, SYMBOLS, TRAVEL } from './emoji-names.ts';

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

export interface EmojiEntry {
  e: string;
  /** The English name. */
  n: string;
  /** Arabic keywords. */
  a: string;
}

export interface EmojiSection {
  key: string;
  icon: string;
  title: TextKey<typeof EMOJI_TEXTS>;
  entries: readonly EmojiEntry[];
}

export const EMOJI_SECTIONS = [
  section('smileys', '😀', SMILEYS),
  section('gestures', '👋', GESTURES),
  section('symbols', '❤️', SYMBOLS),
  section('nature', '🌿', NATURE),
  section('food', '🍔', FOOD),
  section('objects', '💡', OBJECTS),
  section('travel', '✈️', TRAVEL),
  section('flags', '🏳️', FLAGS),
];

const ENTRIES = EMOJI_SECTIONS.flatMap(({ entries }) => entries);
const BY_EMOJI = new Map(ENTRIES.map((entry) => [entry.e, entry]));
/**
 * Parallel to `ENTRIES`: `searchEmoji` pairs the two by index, so neither may be reordered or
 * filtered alone.
 */
const SEARCH_TEXTS = ENTRIES.map(({ n, a }) => normalizeEmojiSearch(`${n} ${a}`));

/**
 * An emoji outside the lists serves as its own name, so callers get an entry in any case.
 */
export function entryOf(emoji: string): EmojiEntry {
  return BY_EMOJI.get(emoji) ?? { e: emoji, n: emoji, a: emoji };
}

/** In both languages at once; null when nothing is asked. */
export function searchEmoji(query: string): EmojiEntry[] | null {
  const wanted = normalizeEmojiSearch(query);
  return wanted ? ENTRIES.filter((_, index) => SEARCH_TEXTS[index]?.includes(wanted)) : null;
}

/**
 * Applied to queries and search texts alike, or they would not match. It drops Arabic vowel marks
 * and the stretching line and unites variant letters, so that `أحمر` is also found as `احمر`.
 */
function normalizeEmojiSearch(text: string): string {
  return text
    .toLowerCase()
    .replace(/[\u064b-\u0652]|\u0640/g, '')
    .replace(/[أإآ]/g, 'ا')
    .replaceAll('ة', 'ه')
    .replaceAll('ى', 'ي')
    .trim();
}

function section(key: EmojiSection['title'], icon: string, lines: string): EmojiSection {
  const entries = lines
    .split('\n')
    .filter((line) => line.trim())
    .map((line) => {
      // A line reads emoji, English name, Arabic keywords, separated by `|`; a field that is
      // missing becomes an empty string.
      const [e = '', n = '', a = ''] = line.split('|').map((field) => field.trim());
      return { e, n, a };
    });
  // The key doubles as the text key of the title, so a new section needs an entry of that name in
  // `EMOJI_TEXTS`.
  return { key, icon, title: key, entries };
}
