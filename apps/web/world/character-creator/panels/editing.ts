/*
 * The props shared by the panels: the current look, the way to change it, and what the catalogue
 * offers for it.
 */
import type { AvatarAppearance } from '#rules/avatar/appearance.ts';
import type { WardrobeItem } from '#world/avatar/wardrobe.ts';
import type { Commit } from '#world/character-creator/history.ts';

/** What every panel works with. */
export interface Editing {
  look: AvatarAppearance;
  commit: Commit;
  catalogue: 'loading' | 'loaded' | 'failed';
  /**
   * Empty until the catalogue is loaded, and also when it failed.
   */
  items: readonly WardrobeItem[];
  outfits: readonly WardrobeItem[];
  wornOutfit: WardrobeItem | undefined;
}
