/*
 * Defines what each look consists of and converts between a look id and a stored appearance.
 * lookPresetAppearance expands an id into the compact form, storing a variant under its base look.
 * effectiveWardrobe fills the slots a person left open from that base look, and matchingLookId
 * uses the result to recognise a variant again. LOOK_PRESETS is the table behind all three.
 */
import {
  type AvatarAppearance,
  avatarAppearanceSchema,
  BASE_LOOK_IDS,
  type BaseLookId,
  type HairStyle,
  LOOK_IDS,
  type LookId,
  type SkinTint,
  WARDROBE_SLOTS,
  type WardrobeSlot,
} from './appearance.ts';

export interface LookPreset {
  /** Variants only: the look they are stored under. */
  basePreset?: BaseLookId;
  hair: HairStyle;
  skinTint: SkinTint;
  /**
   * A slot left out means the look wears nothing there; the functions below turn that into null.
   */
  wardrobe: Partial<Record<WardrobeSlot, string>>;
  colors?: Partial<Record<WardrobeSlot, string>>;
}

/**
 * Unlike the stored wardrobe, this has a value for every slot, and null means nothing is worn.
 */
export type Wardrobe = Record<WardrobeSlot, string | null>;

const FORMAL = { top: 'top-shirt', bottom: 'bottom-trousers', shoes: 'shoes-formal' };
const SUIT = { ...FORMAL, outerwear: 'outerwear-blazer' };
const TEE = { top: 'top-tee', bottom: 'bottom-jeans', shoes: 'shoes-sneakers' };
/**
 * The later key wins, so this is TEE with its top replaced. These outfit objects are shared
 * between looks and must not be changed in place.
 */
const HOODIE = { ...TEE, top: 'top-hoodie' };
const ABAYA = { top: 'top-abaya', headwear: 'headwear-hijab', shoes: 'shoes-sandals' };

/**
 * A variant must differ from its base in hair or in a piece, or it cannot be recognised later.
 * 'business-woman' wears the same suit as 'business' and is told apart by 'bob' against 'sweep';
 * 'gulf-woman' differs from its base in the shoes.
 */
export const LOOK_PRESETS: Readonly<Record<LookId, LookPreset>> = {
  business: { hair: 'sweep', skinTint: 'medium', wardrobe: SUIT },
  developer: {
    hair: 'short',
    skinTint: 'light',
    wardrobe: { ...TEE, accessory: 'accessory-headphones' },
  },
  executive: {
    hair: 'sweep',
    skinTint: 'medium',
    wardrobe: { ...FORMAL, outerwear: 'outerwear-jacket', accessory: 'accessory-glasses' },
  },
  reception: { hair: 'bob', skinTint: 'light', wardrobe: FORMAL },
  gulf: {
    hair: 'short',
    skinTint: 'tan',
    wardrobe: {
      top: 'top-thobe',
      headwear: 'headwear-ghutra',
      shoes: 'shoes-sandals',
      facialHair: 'facial-beard',
    },
  },
  'gulf-abaya': { hair: 'none', skinTint: 'medium', wardrobe: ABAYA },
  iraqi: { hair: 'short', skinTint: 'tan', wardrobe: { ...FORMAL, facialHair: 'facial-mustache' } },
  cafe: { hair: 'curls', skinTint: 'medium', wardrobe: TEE },
  casual: { hair: 'curls', skinTint: 'light', wardrobe: HOODIE },
  creative: { hair: 'bob', skinTint: 'deep', wardrobe: { ...TEE, accessory: 'accessory-glasses' } },
  'business-woman': {
    basePreset: 'business',
    hair: 'bob',
    skinTint: 'light',
    wardrobe: SUIT,
    colors: { outerwear: '#4a3b5c', bottom: '#2b2f3a' },
  },
  'gulf-woman': {
    basePreset: 'gulf-abaya',
    hair: 'none',
    skinTint: 'tan',
    wardrobe: { ...ABAYA, shoes: 'shoes-formal' },
    colors: { top: '#2f2438', headwear: '#6b5a7a' },
  },
  startup: {
    basePreset: 'cafe',
    hair: 'curls',
    skinTint: 'deep',
    wardrobe: { ...TEE, outerwear: 'outerwear-jacket' },
    colors: { top: '#e9ebe6', outerwear: '#1b3a34' },
  },
  modern: {
    basePreset: 'casual',
    hair: 'sweep',
    skinTint: 'tan',
    wardrobe: HOODIE,
    colors: { top: '#1b3a34', bottom: '#20232b', shoes: '#f0ede4' },
  },
};

/** The id itself when it is a base look, else "business". */
export function baseLookId(id: string | undefined): BaseLookId {
  // Variants are not base looks, so 'startup' gives 'business' here and not 'cafe'. Callers that
  // may hold a variant must read its basePreset first.
  return BASE_LOOK_IDS.find((base) => base === id) ?? 'business';
}

/** An unknown id gives the business look. */
export function lookPresetAppearance(lookId: string): AvatarAppearance {
  const look = LOOK_PRESETS[LOOK_IDS.find((id) => id === lookId) ?? 'business'];
  // Every slot is written, with null for an empty one; if it were left out, effectiveWardrobe
  // would fill it from the base look. For 'startup' the result has presetId 'cafe', the jacket and
  // null headwear. parse throws if a table value breaks the schema.
  return avatarAppearanceSchema.parse({
    presetId: look.basePreset ?? baseLookId(lookId),
    hair: look.hair,
    skinTint: look.skinTint,
    wardrobe: wardrobeOf((slot) => look.wardrobe[slot] ?? null),
    colors: { ...look.colors },
  });
}

/** What is worn in every slot: the person's own choice, else the piece of their look. */
export function effectiveWardrobe({ presetId, wardrobe }: AvatarAppearance): Wardrobe {
  const look = LOOK_PRESETS[baseLookId(presetId)];
  return wardrobeOf((slot) => {
    const chosen = wardrobe?.[slot];
    // Null is a choice of nothing and must survive, so `??` on the chosen value would be wrong. A
    // business look with outerwear null loses the blazer but keeps 'top-shirt'.
    return chosen === undefined ? (look.wardrobe[slot] ?? null) : chosen;
  });
}

/** A variant is known by its hair and pieces; skin and colours may differ. */
export function matchingLookId(appearance: AvatarAppearance): LookId {
  const { presetId } = appearance;
  const hair = appearance.hair ?? LOOK_PRESETS[presetId].hair;
  const worn = effectiveWardrobe(appearance);
  const variant = LOOK_IDS.find((id) => {
    const look = LOOK_PRESETS[id];
    const wearsTheSame = WARDROBE_SLOTS.every(
      (slot) => worn[slot] === (look.wardrobe[slot] ?? null),
    );
    // Base looks have no basePreset and so never match here; they are the fallback below. A stored
    // 'business' with hair 'bob' and no wardrobe of its own wears the full suit and is found as
    // 'business-woman'.
    return look.basePreset === presetId && look.hair === hair && wearsTheSame;
  });
  return variant ?? presetId;
}

function wardrobeOf(itemIn: (slot: WardrobeSlot) => string | null): Wardrobe {
  // The cast holds because each slot in WARDROBE_SLOTS gets an entry; Object.fromEntries alone
  // loses the key type.
  return Object.fromEntries(WARDROBE_SLOTS.map((slot) => [slot, itemIn(slot)])) as Wardrobe;
}
