export type BaseLookId =
  | 'business'
  | 'developer'
  | 'executive'
  | 'reception'
  | 'gulf'
  | 'gulf-abaya'
  | 'iraqi'
  | 'cafe'
  | 'casual'
  | 'creative';

type WardrobeSlot =
  'facialHair' | 'eyebrows' | 'top' | 'bottom' | 'outerwear' | 'shoes' | 'headwear' | 'accessory';

/** A look as it travels. Null wears nothing; an absent member takes what the base look has. */
export interface AvatarAppearance {
  presetId: BaseLookId;
  outfitId?: string | null;
  hair?: 'sweep' | 'curls' | 'bob' | 'short' | 'none';
  hairItemId?: string | null;
  skinTint?: 'light' | 'medium' | 'tan' | 'deep';
  hairColor?: string;
  eyeColor?: string;
  height?: number;
  wardrobe?: Partial<Record<WardrobeSlot, string | null>>;
  colors?: Partial<Record<WardrobeSlot, string>>;
}
