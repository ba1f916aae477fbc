/*
 * Turns the kind, id and query of a preview address into a plain plan of what to show: which look,
 * from where, doing what. The kind must be an appearance slot, since it selects both the
 * appearance and the camera distance. The query then adjusts the result, and an angle or action it
 * doesn't recognise falls back to a default instead of failing.
 */
import {
  APPEARANCE_SLOTS,
  type AppearanceSlot,
  type AvatarAppearance,
} from '#rules/avatar/appearance.ts';
import type { AvatarAction } from '#world/avatar/character-visual.ts';
import type { Viewpoint } from '#world/character-creator/portrait/portrait-camera.ts';
import { applyPreviewOverrides, previewAppearance, slugIn } from './preview-appearance.ts';

export interface ThumbnailShot {
  appearance: AvatarAppearance;
  viewpoint: Viewpoint;
  action: AvatarAction;
  isSpinning: boolean;
  /** Held at its first pose, so that every photograph of it is the same. */
  isStill: boolean;
}

/** The page fills its window: whoever photographs it gives the window the picture's shape. */
const THUMBNAIL_FRAMING: Record<AppearanceSlot, Omit<Viewpoint, 'alpha'>> = {
  look: { target: 0.95, radius: 2.55, beta: 1.42 },
  hair: { target: 1.36, radius: 1.15, beta: 1.42 },
  skin: { target: 1.38, radius: 0.95, beta: 1.5 },
  facialHair: { target: 1.34, radius: 1, beta: 1.5 },
  eyebrows: { target: 1.38, radius: 0.9, beta: 1.5 },
  headwear: { target: 1.36, radius: 1.3, beta: 1.42 },
  accessory: { target: 1.36, radius: 1.1, beta: 1.45 },
  top: { target: 1.05, radius: 1.65, beta: 1.45 },
  outerwear: { target: 1.05, radius: 1.65, beta: 1.45 },
  bottom: { target: 0.55, radius: 1.6, beta: 1.45 },
  shoes: { target: 0.12, radius: 1.05, beta: 1.15 },
};
/**
 * Has no beta on purpose of the merge in planShot: laid over a slot's framing it replaces target
 * and radius only. The kind "look" with an outfit gives target 0.88, radius 3.15 and the slot's
 * own beta 1.42.
 */
const OUTFIT_FRAMING = { target: 0.88, radius: 3.15 };

export const SIDE_ANGLES = { front: Math.PI / 2, back: -Math.PI / 2, left: 0, right: Math.PI };
/**
 * About 1.02 rad, which is some 32 degrees away from the front towards the left side at 0.
 */
const THREE_QUARTER_ANGLE = Math.PI / 2 - 0.55;
const MOVEMENTS = ['walk', 'sit', 'wave'] as const;

/** What an address of the preview page asks for. Throws when it names something unknown. */
export function planShot(kind: string, id: string, query: URLSearchParams): ThumbnailShot {
  const slot = APPEARANCE_SLOTS.find((each) => each === kind);
  if (!slot) throw new Error(`Unknown thumbnail kind ${kind}`);
  const appearance = applyPreviewOverrides(previewAppearance(kind, id), query);
  const outfitId = slugIn(query, 'outfit');
  // Names are compared, not used as a key, so a query such as "toString" matches nothing and the
  // three-quarter angle applies.
  const side = Object.entries(SIDE_ANGLES).find(([name]) => name === query.get('angle'));
  const action = MOVEMENTS.find((each) => each === query.get('action')) ?? 'idle';
  const isSpinning = query.get('spin') === '1';
  // An outfit in the query makes even an idle shot a moving one: isStill needs idle, no spin and
  // no outfit together.
  return {
    appearance: outfitId ? { ...appearance, outfitId } : appearance,
    viewpoint: {
      alpha: side?.[1] ?? THREE_QUARTER_ANGLE,
      ...THUMBNAIL_FRAMING[slot],
      ...(outfitId && OUTFIT_FRAMING),
    },
    action,
    isSpinning,
    isStill: action === 'idle' && !isSpinning && !outfitId,
  };
}
