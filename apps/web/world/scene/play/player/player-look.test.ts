import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { expect, test } from 'vitest';
import type { CharacterVisual } from '#world/avatar/character-visual.ts';
import { characterRegistry } from '#world/avatar/registry.ts';
import { createGate } from '#world/scene/play/testing/gate.ts';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { PlayerLook } from './player-look.ts';

function dressingRoom() {
  const root = new TransformNode('local-player', createTestScene());
  let next = { name: '', ready: Promise.resolve() };
  const assemble = (): CharacterVisual => {
    const figure = new TransformNode(next.name, root.getScene());
    const dispose = () => figure.dispose();
    return { root: figure, meshes: [], ready: next.ready, skeleton: null, update() {}, dispose };
  };
  const look = new PlayerLook(root, { assemble });
  return {
    look,
    // `wear` calls `assemble` before its first `await`, so each request picks up its own name and
    // gate before another `ask` replaces `next`.
    ask(name: string) {
      const gate = createGate();
      next = { name, ready: gate.passed };
      return { ...gate, done: look.wear(characterRegistry.preset('business')) };
    },
    figures: () => root.getChildren().map((node) => (node.isEnabled() ? node.name : 'hidden')),
  };
}

test.each(['finishes', 'fails'])('the last look wins when an earlier one %s later', async (end) => {
  const { ask, figures } = dressingRoom();
  const suit = ask('suit');
  const jeans = ask('jeans');
  jeans.open();
  await jeans.done;
  expect(figures()).toEqual(['hidden', 'jeans']);

  if (end === 'fails') suit.fail(new Error('No such suit'));
  else suit.open();
  // This resolves even when the suit fails, because the failure of an overtaken look is not passed
  // on.
  await suit.done;
  expect(figures()).toEqual(['jeans']);
});

test('a look that is invalid or cannot be built leaves the old one on', async () => {
  const { look, ask, figures } = dressingRoom();
  const suit = ask('suit');
  const invalid = { ...look.recipe, parts: { ...look.recipe.parts, hair: 'wig' } };
  // Validation throws before a new request is counted, so the suit still under way remains the one
  // wanted.
  await expect(look.wear(invalid)).rejects.toThrow('Unknown character part: wig');
  suit.open();
  await suit.done;

  const jeans = ask('jeans');
  jeans.fail(new Error('No such jeans'));
  // Nothing newer was asked for, so this failure does reach the caller, and the unfinished figure
  // is removed.
  await expect(jeans.done).rejects.toThrow('No such jeans');
  expect(figures()).toEqual(['suit']);
});

test('a look that arrives after the end is thrown away', async () => {
  const { look, ask, figures } = dressingRoom();
  const suit = ask('suit');
  // Disposal raises the request number, so the suit is no longer wanted when its gate opens.
  look.dispose();
  suit.open();
  await suit.done;
  expect(figures()).toEqual([]);
});
