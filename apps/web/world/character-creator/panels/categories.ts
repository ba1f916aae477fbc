import type { WardrobeSlot } from '#rules/avatar/appearance.ts';
import type { CharacterTextKey } from '#world/character-creator/character-texts.ts';

/** The panels and the dictionary key of each one's label. */
export const CREATOR_CATEGORIES = {
  looks: 'ccLooks',
  hair: 'ccHair',
  facialHair: 'ccFacialHair',
  top: 'ccTops',
  bottom: 'ccBottoms',
  outerwear: 'ccOuterwear',
  shoes: 'ccShoes',
  headwear: 'ccHeadwear',
  accessory: 'ccAccessories',
  body: 'ccBody',
} as const satisfies Record<string, CharacterTextKey>;

export type Panel = keyof typeof CREATOR_CATEGORIES | 'outfits';
/** A panel that is named after the wardrobe slot it edits. */
export type SlotPanel = Extract<Panel, WardrobeSlot>;

export const CREATOR_RAIL = [
  { key: 'looks', panels: ['looks'] },
  { key: 'body', panels: ['body'] },
  { key: 'hair', panels: ['hair'] },
  { key: 'facialHair', panels: ['facialHair'] },
  { key: 'headwear', panels: ['headwear'] },
  { key: 'clothes', panels: ['outfits', 'top', 'bottom', 'outerwear', 'shoes'] },
  { key: 'accessory', panels: ['accessory'] },
] as const satisfies readonly { key: string; panels: readonly Panel[] }[];

export type RailEntry = (typeof CREATOR_RAIL)[number];

/** Nobody goes without these. */
export const REQUIRED_SLOTS: readonly WardrobeSlot[] = ['top', 'bottom', 'shoes'];
