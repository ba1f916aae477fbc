/*
 * Keeps the parts and presets of all registered packs in memory and answers which parts exist,
 * which fit, and whether a recipe can be worn. Packs pass through one checked entrance, whether
 * built in or discovered over the network. Order of registration matters: it decides the fallback
 * preset and which part replaces one that does not fit. One shared instance is created at the end
 * with the built-in pack already in it.
 */
import { z } from 'zod';
import { takeEarly } from '#core/service/early-answers.ts';
import { LEGACY_CHARACTER_PACK } from '#rules/avatar/legacy-pack.ts';
import {
  type BodyType,
  type CharacterPack,
  type CharacterPart,
  type CharacterRecipe,
  characterPackSchema,
  characterRecipeSchema,
  PART_SLOTS,
  type PackPreset,
  type PartSlot,
} from '#rules/avatar/recipe.ts';
import { CHARACTER_INDEX_PATH } from '#rules/office/catalogue/catalogue-paths.ts';

const packIndexSchema = z.array(z.string());

/** Knows the parts and presets of every pack, and checks recipes against them. */
export class CharacterRegistry {
  /**
   * Maps keep the order of insertion, and setting a known id again keeps its place. `options` and
   * the fallback of `preset` rely on this.
   */
  readonly #parts = new Map<string, CharacterPart>();
  readonly #presets = new Map<string, PackPreset>();
  /** Part id to the id of its pack. */
  readonly #owners = new Map<string, string>();

  /** All or nothing. A pack may come again, in a newer version; its old parts stay. */
  registerPack(value: unknown): CharacterPack {
    // Parsing and the loop below only check; nothing is stored until the whole pack has passed.
    const pack = characterPackSchema.parse(value);
    const seen = new Set<string>();
    for (const { id } of pack.parts) {
      if (seen.has(id)) throw new Error(`Duplicate character part: ${id}`);
      // A part without an owner counts as this pack's own, so new ids pass, and so do those the
      // same pack registered before.
      if ((this.#owners.get(id) ?? pack.id) !== pack.id) {
        throw new Error(`Character part is owned by another pack: ${id}`);
      }
      seen.add(id);
    }
    for (const part of pack.parts) {
      this.#parts.set(part.id, part);
      this.#owners.set(part.id, pack.id);
    }
    // Presets have no owner: one with a known id takes the place of the earlier one.
    for (const preset of pack.presets) this.#presets.set(preset.id, preset);
    return pack;
  }

  get(id: string): CharacterPart | undefined {
    return this.#parts.get(id);
  }

  /**
   * In order of registration. Without a body type, all parts of the slot are given.
   */
  options(slot: PartSlot, bodyType?: BodyType): CharacterPart[] {
    return [...this.#parts.values()].filter(
      (part) => part.slot === slot && (!bodyType || part.bodyTypes.includes(bodyType)),
    );
  }

  getPresets(): PackPreset[] {
    return [...this.#presets.values()];
  }

  /** A copy; of the first preset when the id is unknown. */
  preset(id: string): CharacterRecipe {
    const preset = this.#presets.get(id) ?? this.getPresets()[0];
    if (!preset) throw new Error('No character preset is registered');
    // Callers may change what they get, nested objects included, without altering the preset.
    return structuredClone(preset.appearance);
  }

  /**
   * Throws at the first part that is unknown, sits in the wrong slot, or does not fit the recipe's
   * rig or body type. What it returns is the parsed recipe, not the value passed in.
   */
  validate(value: unknown): CharacterRecipe {
    const recipe = characterRecipeSchema.parse(value);
    for (const [slot, id] of Object.entries(recipe.parts)) {
      const part = this.get(id);
      if (!part) throw new Error(`Unknown character part: ${id}`);
      const fits = part.rigId === recipe.rigId && part.bodyTypes.includes(recipe.bodyType);
      if (part.slot !== slot || !fits) throw new Error(`Incompatible clothing: ${id}`);
    }
    return recipe;
  }

  hiddenRegions(recipe: CharacterRecipe): Set<string> {
    // Unknown ids hide nothing, and a region named by several parts counts once.
    return new Set(Object.values(recipe.parts).flatMap((id) => this.get(id)?.hideRegions ?? []));
  }

  /** Parts that do not fit the new body type give way to the first of their slot that does. */
  withBodyType(recipe: CharacterRecipe, bodyType: BodyType): CharacterRecipe {
    // Copied, so the caller's recipe keeps its parts.
    const parts = { ...recipe.parts };
    for (const slot of PART_SLOTS) {
      // A part that fits is kept even if others come before it in its slot. An unknown id counts
      // as not fitting and is replaced too.
      if (this.get(parts[slot])?.bodyTypes.includes(bodyType)) continue;
      const [replacement] = this.options(slot, bodyType);
      if (!replacement) throw new Error(`No compatible part for ${slot}`);
      parts[slot] = replacement.id;
    }
    // Checks the result as a whole, including the rig, which `options` does not look at when it
    // picks a replacement.
    return this.validate({ ...recipe, bodyType, parts });
  }

  /** One pack after the other; those before a failure stay registered. */
  async discover(indexPath = CHARACTER_INDEX_PATH): Promise<void> {
    // Uses an answer that was requested earlier if there is one, and asks the network otherwise.
    const index = await (takeEarly(indexPath) ?? fetch(indexPath));
    if (!index.ok) throw new Error('Character pack index unavailable');
    const paths = await index
      .json()
      .then((body: unknown) => packIndexSchema.parse(body))
      .catch((cause: unknown) => {
        // Text that is not JSON and JSON that is not a list of strings end in the same message;
        // `cause` tells them apart.
        throw new Error('Invalid character pack index', { cause });
      });
    // Each pack is registered before the next is fetched, so the order of the index is the order
    // of registration.
    for (const path of paths) this.registerPack(await fetchPack(path));
  }
}

/**
 * The content is returned unchecked, for `registerPack` to parse. Errors from there keep their own
 * message and do not name the path.
 */
async function fetchPack(path: string): Promise<unknown> {
  try {
    const answer = await fetch(path);
    // Thrown inside the `try`, so a bad status also ends up as the cause of the error that names
    // the path.
    if (!answer.ok) throw new Error(`Status ${answer.status}`);
    return await answer.json();
  } catch (cause) {
    throw new Error(`Character pack failed: ${path}`, { cause });
  }
}

export const characterRegistry = new CharacterRegistry();
// Runs when the module loads, so built-in parts and presets come before any that are discovered.
characterRegistry.registerPack(LEGACY_CHARACTER_PACK);
