/*
 * Puts a real entity manager on top of fake assets, so that a test decides when each model arrives
 * and can read in which order models were asked for. A gate set for an id holds back later
 * requests for it, while an id without a gate gets its node without such a wait.
 */
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import { EntityManager } from '#world/scene/office/entity-manager.ts';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { createGate, type Gate } from './gate.ts';

/** An office whose models are empty nodes, and arrive as late as the test likes. */
export function officeWithSlowFurniture(furniture: WorldEntity[]) {
  const scene = createTestScene();
  const gates = new Map<string, Gate>();
  const requested: string[] = [];
  const collisions = new CollisionWorld();
  const assets = {
    async instantiate({ id }: WorldEntity) {
      requested.push(id);
      // The gate is looked up once, when the request arrives. One set afterwards doesn't delay it,
      // and one that fails rejects the request before a node exists.
      await gates.get(id)?.passed;
      return { root: new TransformNode(id, scene), meshes: [], footprint: { width: 1, depth: 1 } };
    },
    async prefetch() {},
  };
  return {
    world: { ...createTestOffice(), entities: furniture },
    entities: new EntityManager(assets, collisions, () => 0),
    collisions,
    requested,
    holdBack(id: string): Gate {
      const gate = createGate();
      gates.set(id, gate);
      return gate;
    },
  };
}
