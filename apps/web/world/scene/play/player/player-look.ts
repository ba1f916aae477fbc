import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import type { CharacterAssembler } from '#world/avatar/assembler.ts';
import type { CharacterVisual } from '#world/avatar/character-visual.ts';
import { characterRegistry } from '#world/avatar/registry.ts';
import { warmUpMaterials } from '#world/scene/play/streaming/shader-warm-up.ts';

type Assembler = Pick<CharacterAssembler, 'assemble'>;

/** The avatar below the player's root. The last look asked for wins, however long each takes. */
export class PlayerLook {
  readonly #root: TransformNode;
  readonly #assembler: Assembler;
  #visual: CharacterVisual | undefined;
  #recipe = characterRegistry.preset('business');
  #request = 0;

  constructor(root: TransformNode, assembler: Assembler) {
    this.#root = root;
    this.#assembler = assembler;
  }

  get visual(): CharacterVisual | undefined {
    return this.#visual;
  }

  get recipe(): CharacterRecipe {
    return this.#recipe;
  }

  /** The old avatar stays on show until the new one can be drawn, and for good if that fails. */
  async wear(wanted: CharacterRecipe): Promise<void> {
    const recipe = characterRegistry.validate(wanted);
    if (this.#root.isDisposed()) return;
    const request = ++this.#request;
    const isWanted = () => request === this.#request;
    const visual = this.#assembler.assemble(this.#root.name, recipe);
    try {
      visual.root.parent = this.#root;
      visual.root.setEnabled(false);
      await visual.ready;
      // The first one is compiled with the office: before its light is there, it would be in vain.
      if (isWanted() && this.#visual) await warmUpMaterials(visual.meshes);
    } catch (failure) {
      visual.dispose();
      // Told of an overtaken look's failure, the caller would put a fallback over the newer one.
      if (isWanted()) throw failure;
      return;
    }
    if (isWanted()) this.#putOn(visual, recipe);
    else visual.dispose();
  }

  dispose(): void {
    this.#request++;
    this.#visual?.dispose();
    this.#visual = undefined;
  }

  #putOn(visual: CharacterVisual, recipe: CharacterRecipe): void {
    this.#visual?.dispose();
    this.#visual = visual;
    this.#recipe = recipe;
    visual.root.setEnabled(true);
  }
}
