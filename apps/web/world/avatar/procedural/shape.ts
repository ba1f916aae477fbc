import type { CharacterRecipe, PartSlot } from '#rules/avatar/recipe.ts';
import { characterRegistry } from '#world/avatar/registry.ts';
import { type Measures, measuresOf, SIDES, type Side, type Triple } from './measures.ts';
import type { BoneName } from './skeleton.ts';

export type ShapeKind = 'sphere' | 'capsule' | 'box' | 'cylinder' | 'torus';

/** What shapes of one material have in common. Those of one coat become one mesh. */
export interface Coat {
  slot: PartSlot | 'skin';
  colour: string;
}

export interface Shape extends Coat {
  name: string;
  kind: ShapeKind;
  bone: BoneName;
  /** From where the bone rests. */
  offset: Triple;
  /** A cylinder's is top diameter, height, bottom diameter; a torus's diameter and thickness. */
  size: Triple;
  rotation: Triple;
}

/** What the shapes depend on. */
export interface Figure extends Measures {
  recipe: CharacterRecipe;
  /** Which of the known shapes the slot's part asks for, such as "thobe". */
  wears(slot: PartSlot): string | undefined;
  coat(slot: PartSlot): Coat;
}

const UNCOLOURED = '#304c53';
const UPRIGHT: Triple = [0, 0, 0];
export const LYING: Triple = [0, 0, Math.PI / 2];

export function figureOf(recipe: CharacterRecipe): Figure {
  return {
    ...measuresOf(recipe),
    recipe,
    wears: (slot) => characterRegistry.get(recipe.parts[slot])?.recipe,
    coat: (slot) => ({ slot, colour: recipe.colors[slot] ?? UNCOLOURED }),
  };
}

/** Gives a maker of shapes on one bone and in one coat. */
export function shapesOn(bone: BoneName, coat: Coat) {
  return (
    name: string,
    kind: ShapeKind,
    offset: Triple,
    size: Triple,
    rotation = UPRIGHT,
  ): Shape => ({
    ...coat,
    name,
    kind,
    bone,
    offset,
    size,
    rotation,
  });
}

export function onBothSides(make: (side: Side) => Shape | Shape[]): Shape[] {
  return SIDES.flatMap(make);
}
