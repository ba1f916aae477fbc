import { z } from 'zod/mini';
import { COLOUR_PATTERN } from '#contracts/colours.ts';
import type { AvatarAppearance, BaseLookId } from '#contracts/office/appearance.ts';

export type { AvatarAppearance, BaseLookId };

export const BASE_LOOK_IDS = [
  'business',
  'developer',
  'executive',
  'reception',
  'gulf',
  'gulf-abaya',
  'iraqi',
  'cafe',
  'casual',
  'creative',
] as const;

/** The last four are variants: offered as looks, but stored under their base look. */
export const LOOK_IDS = [
  ...BASE_LOOK_IDS,
  'business-woman',
  'gulf-woman',
  'startup',
  'modern',
] as const;

export const HAIR_STYLES = ['sweep', 'curls', 'bob', 'short', 'none'] as const;
export const SKIN_TINTS = ['light', 'medium', 'tan', 'deep'] as const;

export const WARDROBE_SLOTS = [
  'facialHair',
  'eyebrows',
  'top',
  'bottom',
  'outerwear',
  'shoes',
  'headwear',
  'accessory',
] as const;

export const APPEARANCE_SLOTS = ['look', 'hair', 'skin', ...WARDROBE_SLOTS] as const;

export type LookId = (typeof LOOK_IDS)[number];
export type HairStyle = (typeof HAIR_STYLES)[number];
export type SkinTint = (typeof SKIN_TINTS)[number];
export type WardrobeSlot = (typeof WARDROBE_SLOTS)[number];
export type AppearanceSlot = (typeof APPEARANCE_SLOTS)[number];

export const slugSchema = z.string().check(z.regex(/^[a-z0-9][a-z0-9-]{0,39}$/));
export const colourSchema = z.string().check(z.regex(COLOUR_PATTERN));

/** An item id; null for nothing; absent for whatever the look has. */
const choice = z.nullish(slugSchema);

/** The compact form of a look, as the account keeps it and the live channel carries it. */
export const avatarAppearanceSchema = z.strictObject({
  presetId: z.enum(BASE_LOOK_IDS),
  outfitId: choice,
  hair: z.optional(z.enum(HAIR_STYLES)),
  hairItemId: choice,
  skinTint: z.optional(z.enum(SKIN_TINTS)),
  hairColor: z.optional(colourSchema),
  eyeColor: z.optional(colourSchema),
  height: z.optional(z.number().check(z.gte(0), z.lte(1))),
  wardrobe: z.optional(
    z.strictObject({
      facialHair: choice,
      eyebrows: choice,
      top: choice,
      bottom: choice,
      outerwear: choice,
      shoes: choice,
      headwear: choice,
      accessory: choice,
    }),
  ),
  colors: z.optional(z.partialRecord(z.enum(WARDROBE_SLOTS), colourSchema)),
}) satisfies z.ZodMiniType<AvatarAppearance>;
