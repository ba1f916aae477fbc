import type { KeyValueStore } from '#core/browser/key-value-store.ts';
import { logger } from '#core/kit/logger.ts';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { characterRegistry } from '#world/avatar/registry.ts';
import { openOwnStore } from './own-store.ts';

const STORAGE_KEY = 'kari:appearance:v1';
const DEFAULT_PRESET = 'business';

/** The person's look on this device. */
export class AppearanceRepository {
  readonly #store: KeyValueStore;

  constructor(store = openOwnStore()) {
    this.#store = store;
  }

  /** Never fails: nobody is kept out of the office by their clothes. */
  async load(): Promise<CharacterRecipe> {
    try {
      const stored = await this.#store.get(STORAGE_KEY);
      if (stored) return characterRegistry.validate(stored);
    } catch (failure) {
      logger.debug('The stored look is unusable.', failure);
    }
    // The registry's preset alone names no wardrobe, and would be drawn barefoot in a vest.
    return toCharacterRecipe({ presetId: DEFAULT_PRESET });
  }

  async save(recipe: CharacterRecipe): Promise<void> {
    await this.#store.write({ [STORAGE_KEY]: characterRegistry.validate(recipe) });
  }
}
