import type { Scene } from '@babylonjs/core/scene.js';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import type { CharacterVisual } from './character-visual.ts';
import { ProceduralFigure } from './procedural/procedural-figure.ts';
import { characterRegistry } from './registry.ts';
import { assembleRiggedAvatar } from './rigged-avatar.ts';

/** Turns recipes into the people of one scene. */
export class CharacterAssembler {
  readonly scene: Scene;
  readonly materials: MaterialLibrary;

  constructor(scene: Scene, materials: MaterialLibrary) {
    this.scene = scene;
    this.materials = materials;
  }

  /** Throws at once for an invalid recipe. `name` prefixes the names of all that is made. */
  assemble(name: string, recipe: CharacterRecipe): CharacterVisual {
    if (recipe.avatarModel === 'legacy') return this.assembleLegacy(name, recipe);
    return assembleRiggedAvatar(this.scene, name, characterRegistry.validate(recipe));
  }

  assembleLegacy(name: string, recipe: CharacterRecipe): CharacterVisual {
    const valid = characterRegistry.validate(recipe);
    return new ProceduralFigure(this.scene, this.materials, name, valid);
  }
}
