/*
 * Gives furniture categories their labels and order, and scores how well a piece matches a search.
 * The query is split into terms, which are looked for in the piece's own words first and then
 * together with those of its category. Category lookups share one helper, so an unknown category
 * falls back to its own id.
 */
import { normalizeSearchText, searchTerms } from '#rules/texts/search-matching.ts';

/**
 * The label is picked by position, 0 for English and 1 for Arabic. All three texts are searched.
 */
type Category = readonly [english: string, arabic: string, searchWords: string];

const CATALOG_CATEGORY_ORDER: readonly string[] = [
  'desks',
  'seating',
  'tables',
  'storage',
  'collaboration',
  'reception',
  'cafe',
  'lighting',
  'plants',
  'decor',
  'tech',
  'outdoor',
  'floors',
  'walls',
  'doors',
];

/**
 * The third text holds further search words, so that a "stool" query finds seating whose name
 * lacks the word. Some categories here have no place in the order above.
 */
const CATALOG_CATEGORIES: Readonly<Record<string, Category>> = {
  desks: ['Desks', 'مكاتب', 'desk workstation مكتب ميز عمل محطة'],
  seating: ['Seating', 'مقاعد', 'chair seat sofa stool armchair كرسي كراسي مقعد كنبة قنفة اريكة'],
  tables: ['Tables', 'طاولات', 'table طاولة ميز'],
  storage: ['Storage', 'تخزين', 'cabinet shelf locker drawer خزانة رف دولاب كبت ادراج'],
  collaboration: ['Meeting', 'اجتماعات', 'meeting whiteboard collaboration اجتماع سبورة تعاون'],
  reception: ['Reception', 'استقبال', 'reception lobby counter كاونتر لوبي'],
  cafe: ['Café', 'مقهى', 'cafe coffee kitchen pantry قهوة مطبخ كافيه كافتريا'],
  lighting: ['Lighting', 'إضاءة', 'lamp light pendant ضوء مصباح لمبة اضاءة ثريا'],
  plants: ['Plants', 'نباتات', 'plant tree flower pot نبات نبتة زرع شجرة ورد اصيص سندانة'],
  decor: ['Decor', 'ديكور', 'art painting frame rug لوحة ديكور زينة اطار'],
  tech: ['Tech', 'تقنية', 'screen tv monitor computer شاشة تلفزيون حاسوب كمبيوتر'],
  outdoor: ['Outdoor', 'خارجي', 'outdoor garden terrace حديقة خارجي حوش تراس'],
  floors: ['Floors', 'أرضيات', 'floor carpet rug tile ارضية سجاد موكيت كاشي بلاط'],
  walls: ['Walls', 'جدران', 'wall partition panel جدار حائط فاصل'],
  doors: ['Doors', 'أبواب', 'door arch entrance باب مدخل قوس'],
  furniture: ['Furniture', 'أثاث', 'furniture اثاث'],
  kitchen: ['Kitchen', 'مطبخ', 'kitchen مطبخ'],
  zones: ['Zones', 'مناطق', 'zone منطقة'],
};

interface SearchableAsset {
  id: string;
  name: string;
  nameAr?: string;
  tags: readonly string[];
  category: string;
}

export function catalogCategoryLabel(category: string, arabic: boolean): string {
  return findCategory(category)?.[arabic ? 1 : 0] ?? category;
}

/** Categories without a place in the order come last. */
export function catalogCategoryOrder(category: string): number {
  // "desks" gives 0. "kitchen" is not in the list and gives 15, its length, which puts it after
  // "doors" at 14.
  const position = CATALOG_CATEGORY_ORDER.indexOf(category);
  return position === -1 ? CATALOG_CATEGORY_ORDER.length : position;
}

/** 2: the asset's own words hold every term. 1: with its category's, or no terms. 0: no match. */
export function assetMatchScore(asset: SearchableAsset, query: string): 0 | 1 | 2 {
  const terms = searchTerms(query);
  if (terms.length === 0) return 1;
  const ownWords = [asset.name, asset.nameAr ?? '', asset.id, ...asset.tags];
  if (holdsAll(ownWords, terms)) return 2;
  const categoryWords = findCategory(asset.category) ?? [asset.category];
  // The terms may be spread over both groups: "office stool" gives 1 for an "Office chair" in
  // seating, as "office" is in the name and "stool" among the category's words.
  return holdsAll([...ownWords, ...categoryWords], terms) ? 1 : 0;
}

/** The same in both languages, and shown left to right. */
export function footprintLabel({
  dimensions,
}: {
  dimensions: { width: number; depth: number };
}): string {
  // Rounds to whole centimetres, and the number prints without trailing zeros: 1.2 stays "1.2".
  const metres = (length: number) => Math.round(length * 100) / 100;
  return `${metres(dimensions.width)} × ${metres(dimensions.depth)} m`;
}

function findCategory(id: string): Category | undefined {
  // Only own keys count. An id such as "constructor" would otherwise find what every object
  // inherits, which is no list of words.
  return Object.hasOwn(CATALOG_CATEGORIES, id) ? CATALOG_CATEGORIES[id] : undefined;
}

function holdsAll(words: readonly string[], terms: readonly string[]): boolean {
  const text = normalizeSearchText(words.join(' '));
  // Terms match inside words too, so "lam" finds "lamp". The order of the terms does not matter.
  return terms.every((term) => text.includes(singular(term)));
}

function singular(term: string): string {
  // "desks" becomes "desk", while "bus" is too short to be cut. "glass" becomes "glas", which is
  // still found within "glass".
  return term.length > 3 && term.endsWith('s') ? term.slice(0, -1) : term;
}
