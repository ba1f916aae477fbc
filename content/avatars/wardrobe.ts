/*
 * Pairs the parts of each hairstyle, garment and accessory with the record that describes it to
 * the rest of the program. PIECES is filled once, when the module loads, and every entry goes
 * through piece, which works out the file address and the starting colour so that the list itself
 * holds only ids, names, parts and what gets hidden.
 */
import type { WardrobeItem } from '#world/avatar/wardrobe.ts';
import { GLASSES, HEADPHONES } from './clothes/accessories.ts';
import { JEANS, TROUSERS } from './clothes/bottoms.ts';
import { HOODIE, TEE } from './clothes/casual-tops.ts';
import { GHUTRA, HIJAB } from './clothes/headwear.ts';
import { BLAZER, JACKET } from './clothes/outerwear.ts';
import { ABAYA, THOBE } from './clothes/robes.ts';
import { SHIRT } from './clothes/shirt.ts';
import { FORMAL_SHOES, SANDALS, SNEAKERS } from './clothes/shoes.ts';
import { BEARD, MOUSTACHE, STUBBLE, THICK_BROWS } from './hair/facial-hair.ts';
import { SHORT_HAIR } from './hair/styles.ts';
import type { Part } from './part.ts';

export interface Piece {
  item: WardrobeItem;
  parts: Part[];
}

/**
 * The id goes into the address unchanged: 'top-tee' gives
 * '/characters/velkari-v1/wardrobe/top-tee.glb'. Renaming an id therefore moves its file too.
 */
export const wardrobeFile = (id: string) => `/characters/velkari-v1/wardrobe/${id}.glb`;

function piece(
  slot: string,
  id: string,
  names: [string, string],
  parts: Part[],
  hides: string[] = [],
): Piece {
  const [name, nameAr] = names;
  // The first part decides the colour of the whole piece, so the order of a part list matters. A
  // list that opened with a part from trim would give '#ffffff', and an empty list gives
  // undefined.
  const color = parts[0]?.material.colour;
  return {
    item: { id, slot, file: wardrobeFile(id), name, nameAr, tintable: true, color, hides },
    parts,
  };
}

/**
 * The names in the last argument must be spelled like the slots used here: both robes hide
 * 'bottom', and both head coverings hide 'hair'.
 */
export const PIECES: Piece[] = [
  piece('hair', 'hair-short', ['Short hair', 'شعر قصير'], SHORT_HAIR),
  piece('facialHair', 'facial-beard', ['Beard', 'لحية'], BEARD),
  piece('facialHair', 'facial-mustache', ['Moustache', 'شارب'], MOUSTACHE),
  piece('facialHair', 'facial-stubble', ['Stubble', 'لحية خفيفة'], STUBBLE),
  piece('eyebrows', 'eyebrows-thick', ['Thick eyebrows', 'حواجب كثيفة'], THICK_BROWS),
  piece('top', 'top-shirt', ['Shirt', 'قميص'], SHIRT),
  piece('top', 'top-tee', ['T-shirt', 'تي شيرت'], TEE),
  piece('top', 'top-hoodie', ['Hoodie', 'هودي'], HOODIE),
  piece('top', 'top-thobe', ['Thobe', 'ثوب'], THOBE, ['bottom']),
  piece('top', 'top-abaya', ['Abaya', 'عباية'], ABAYA, ['bottom']),
  piece('bottom', 'bottom-trousers', ['Trousers', 'بنطلون رسمي'], TROUSERS),
  piece('bottom', 'bottom-jeans', ['Jeans', 'جينز'], JEANS),
  piece('outerwear', 'outerwear-blazer', ['Blazer', 'سترة رسمية'], BLAZER),
  piece('outerwear', 'outerwear-jacket', ['Jacket', 'جاكيت'], JACKET),
  piece('shoes', 'shoes-formal', ['Formal shoes', 'حذاء رسمي'], FORMAL_SHOES),
  piece('shoes', 'shoes-sneakers', ['Sneakers', 'حذاء رياضي'], SNEAKERS),
  piece('shoes', 'shoes-sandals', ['Sandals', 'صندل'], SANDALS),
  piece('headwear', 'headwear-ghutra', ['Ghutra and agal', 'غترة وعقال'], GHUTRA, ['hair']),
  piece('headwear', 'headwear-hijab', ['Hijab', 'حجاب'], HIJAB, ['hair']),
  piece('accessory', 'accessory-glasses', ['Glasses', 'نظارة'], GLASSES),
  piece('accessory', 'accessory-headphones', ['Headphones', 'سماعات رأس'], HEADPHONES),
];
