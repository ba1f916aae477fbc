/*
 * Shows alike furniture as instances of one hidden prototype, which is built on first demand and
 * kept under a key until `dispose`. The bare import is needed for its side effect: without it
 * `createInstance` does not work. Screens bypass the store and are built one by one.
 */
import '@babylonjs/core/Meshes/instancedMesh.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { WorldEntity } from '#rules/office/world-document.ts';
import type { EntityVisual } from '#world/scene/office/entity-instance.ts';
import { addTags, hideSource } from '#world/scene/office/mesh-tags.ts';
import type { FurnitureBuild, ProceduralFurniture } from './procedural-furniture.ts';

/** Builds each distinct piece once, hidden, and shows instances of it. */
export class FurniturePrototypes {
  readonly #procedural: ProceduralFurniture;
  readonly #prototypes = new Map<string, FurnitureBuild>();

  constructor(procedural: ProceduralFurniture) {
    this.#procedural = procedural;
  }

  instantiate(entity: WorldEntity): EntityVisual {
    // Every screen has its own texts, and a display that a meeting can take over.
    if (entity.entityType === 'screen') return this.#procedural.create(entity);

    const prototype = this.#prototypeFor(entity);
    const root = new TransformNode(entity.id, prototype.root.getScene());
    const meshes = prototype.meshes.map((source, index) => {
      const instance = source.createInstance(`${entity.id}:${index}`);
      instance.parent = root;
      instance.isVisible = true;
      instance.isPickable = true;
      addTags(instance, { entityId: entity.id });
      return instance;
    });
    // No `dispose` is handed out, because the geometry belongs to the prototype and other
    // instances may still draw it.
    return { root, meshes, footprint: prototype.footprint };
  }

  /**
   * Disposing a source mesh also disposes its instances, so nothing shown from here outlives this
   * call.
   */
  dispose(): void {
    for (const { root } of this.#prototypes.values()) root.dispose();
    this.#prototypes.clear();
  }

  #prototypeFor(entity: WorldEntity): FurnitureBuild {
    // Id and transform stay out of the key, so pieces that differ only in place share a prototype.
    // Properties in another order make another key, and so a second prototype.
    const key = JSON.stringify([entity.entityType, entity.properties]);
    const known = this.#prototypes.get(key);
    if (known) return known;
    const prototype = this.#procedural.create({
      ...entity,
      id: `prototype:${this.#prototypes.size}`,
      transform: { ...entity.transform, position: { x: 0, y: 0, z: 0 } },
    });
    for (const mesh of prototype.meshes) hideSource(mesh);
    this.#prototypes.set(key, prototype);
    return prototype;
  }
}
