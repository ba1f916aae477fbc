/*
 * Describes the expanded recipe of a character and the pack of parts and presets it draws on, as
 * zod schemas with the types inferred from them. Small shared schemas for the rig, proportions and
 * text lists keep recipes and parts consistent. A pack preset embeds a full recipe, so the two are
 * validated by the same rules.
 */
import { z } from 'zod';
import { colourSchema, slugSchema, WARDROBE_SLOTS } from './appearance.ts';

export const PART_SLOTS = ['hair', ...WARDROBE_SLOTS] as const;
export const BODY_TYPES = ['standard', 'slim', 'broad'] as const;
/**
 * Capitalised, unlike HAIR_STYLES in the compact form, so a 'bob' from there has to become 'Bob'
 * before it passes as velHair.
 */
const HAIR_NAMES = ['Sweep', 'Curls', 'Bob', 'Short', 'None'] as const;

export type PartSlot = (typeof PART_SLOTS)[number];
export type BodyType = (typeof BODY_TYPES)[number];
export type HairName = (typeof HAIR_NAMES)[number];

const rigId = z.literal('kari_humanoid_v1');
/**
 * A missing proportion becomes 0.5, but the object around it is required: `body: {}` gives six
 * middle values, while a recipe without `body` is rejected.
 */
const proportion = z.number().min(0).max(1).default(0.5);
const texts = z.array(z.string()).default([]);

/**
 * The expanded form of a look. The `vel…` fields dress the rigged avatar, `parts` and the
 * proportions shape the procedural figure; a recipe carries both and can be drawn either way.
 */
export const characterRecipeSchema = z.object({
  schemaVersion: z.literal('1.0.0'),
  rigId,
  avatarModel: z.enum(['velkari-v1', 'legacy']).optional(),
  velOutfit: z.nullish(slugSchema),
  velHair: z.enum(HAIR_NAMES).optional(),
  velWardrobe: z.record(z.string(), z.string().nullable()).optional(),
  velColors: z.record(z.string(), colourSchema).optional(),
  velSkinTint: z.optional(colourSchema),
  bodyType: z.enum(BODY_TYPES),
  skinColor: colourSchema,
  hairColor: colourSchema,
  eyeColor: colourSchema,
  body: z.object({
    height: proportion,
    build: proportion,
    shoulders: proportion,
    torso: proportion,
    arms: proportion,
    legs: proportion,
  }),
  face: z.object({
    headWidth: proportion,
    jaw: proportion,
    chin: proportion,
    cheeks: proportion,
    eyeSize: proportion,
    eyeSpacing: proportion,
    nose: proportion,
  }),
  parts: z.object({
    hair: z.string(),
    facialHair: z.string(),
    eyebrows: z.string(),
    top: z.string(),
    bottom: z.string(),
    outerwear: z.string(),
    shoes: z.string(),
    headwear: z.string(),
    accessory: z.string(),
  }),
  colors: z.record(z.string(), colourSchema),
  presetId: z.string().optional(),
});

/**
 * A part that names no recipe gets 'model', and missing lists become empty. The layer must be a
 * whole number from 0 up.
 */
const characterPartSchema = z.object({
  id: z.string(),
  name: z.string(),
  nameAr: z.string().default(''),
  slot: z.enum(PART_SLOTS),
  rigId,
  bodyTypes: z.array(z.enum(BODY_TYPES)),
  layer: z.number().int().min(0),
  hideRegions: texts,
  model: z.string().optional(),
  attachmentBone: z.string().optional(),
  offset: z.tuple([z.number(), z.number(), z.number()]).default([0, 0, 0]),
  recipe: z.string().default('model'),
  tags: texts,
  colors: texts,
  thumbnail: z.string().optional(),
});

/**
 * Checks the shape of each entry, not the links between them: whether a preset's part ids exist in
 * `parts` is up to whoever builds the pack.
 */
export const characterPackSchema = z.object({
  id: z.string(),
  version: z.string(),
  parts: z.array(characterPartSchema),
  presets: z.array(
    z.object({
      id: z.string(),
      name: z.string(),
      nameAr: z.string(),
      appearance: characterRecipeSchema,
    }),
  ),
});

/**
 * The inferred types describe parsed output, so fields with a default are required in them. A pack
 * written by hand has to state those fields.
 */
export type CharacterRecipe = z.infer<typeof characterRecipeSchema>;
export type CharacterPart = z.infer<typeof characterPartSchema>;
export type CharacterPack = z.infer<typeof characterPackSchema>;
export type PackPreset = CharacterPack['presets'][number];
