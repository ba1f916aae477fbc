/*
 * Puts a recipe on the own avatar and can store it on the device. Each attempt to change the look
 * goes through `wear`, which sets the appearance and then renews the shadows; storing and falling
 * back are built around it. A recipe that fails to build leads to a warning and the default look,
 * while a failure after the end of the lifetime is passed on to the caller.
 */
import { logger } from '#core/kit/logger.ts';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import { deepCopy } from '#rules/office/plain-data.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { mark } from '#world/engine/start/marks.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import type { Quality } from '#world/engine/views/quality.ts';
import { AppearanceRepository } from '#world/storage/appearance-repository.ts';

interface Parts extends Systems<'player'> {
  lifetime: Lifetime;
  quality: Pick<Quality, 'renewShadows'>;
}

/** The look of the own avatar. */
export class Appearance {
  readonly #parts: Parts;
  readonly #repository = new AppearanceRepository();

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /**
   * Gives a deep copy, so a caller can change the result without altering what the player wears.
   */
  current(): CharacterRecipe {
    return deepCopy(this.#parts.player.appearance);
  }

  async wear(recipe: CharacterRecipe): Promise<void> {
    const { player, lifetime, quality } = this.#parts;
    lifetime.signal.throwIfAborted();
    await lifetime.unlessOver(player.setAppearance(recipe));
    // Comes after the new look is set; a failed build leaves the shadows as they were.
    quality.renewShadows();
  }

  /** Wears it and stores it on this device. */
  async keep(recipe: CharacterRecipe): Promise<void> {
    await this.wear(recipe);
    // Follows the wearing, so a recipe that cannot be built is not stored.
    await this.#repository.save(recipe);
  }

  /** The given look, else the stored one. Nobody is kept out of the office by their clothes. */
  async dress(recipe: CharacterRecipe | undefined): Promise<void> {
    const wanted = recipe ?? (await this.#repository.load());
    if (!(await this.#tryOn(wanted, 'Appearance could not be built; wearing the default look'))) {
      const plain = toCharacterRecipe({ presetId: 'business' });
      await this.#tryOn(plain, 'The default look could not be built either');
    }
    // Set even when both looks failed, since the entry goes on either way.
    mark('avatar-dressed');
  }

  async #tryOn(recipe: CharacterRecipe, warning: string): Promise<boolean> {
    try {
      await this.wear(recipe);
      return true;
    } catch (failure) {
      // A failure after the end says nothing about the recipe, so it must not lead to trying the
      // default look.
      if (this.#parts.lifetime.isOver) throw failure;
      logger.warn(warning, failure);
      return false;
    }
  }
}
