/*
 * Builds an entity's furniture from a recipe instead of a model file. The entity type selects the
 * recipe, whose parts are turned into meshes by `meshesByMaterial`; a display adds a dark body to
 * those parts and a separate plane for the picture. Everything is then hung below one root at the
 * entity's position and tagged with its id. Only the position is taken from the transform here.
 */
import type { Material } from '@babylonjs/core/Materials/material.js';
import { CreatePlane } from '@babylonjs/core/Meshes/Builders/planeBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { EntityType, WorldEntity } from '#rules/office/world-document.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import type { EntityVisual } from '#world/scene/office/entity-instance.ts';
import { addTags, DISPLAY_MESH_SUFFIX } from '#world/scene/office/mesh-tags.ts';
import { meshesByMaterial } from '#world/scene/office/parts.ts';
import { lamp, plant, planter, rug, seat, sofa } from './lounge-recipes.ts';
import { ornament } from './ornament-recipes.ts';
import { type Display, displayBody, type Recipe } from './recipe.ts';
import { titleMaterial } from './title-material.ts';
import {
  booth,
  cabinet,
  desk,
  portal,
  reception,
  screen,
  table,
  whiteboard,
} from './work-recipes.ts';

/**
 * Narrower than `EntityVisual`: these are meshes in their own right, never instances.
 */
export interface FurnitureBuild extends EntityVisual {
  meshes: readonly Mesh[];
}

/**
 * Types that are not listed fall back to `ornament`, which chooses by the entity's properties.
 */
const RECIPES: Partial<Record<EntityType, Recipe>> = {
  desk,
  seat,
  sofa,
  plant,
  table,
  screen,
  reception,
  booth,
  portal,
  cabinet,
  whiteboard,
  lamp,
  rug,
  planter,
};

const NARROWEST_TITLED_DISPLAY_M = 1;
const DISPLAY_STANDS_OUT_M = 0.036;

/** Furniture from plain shapes, for objects that have no model or whose model failed. */
export class ProceduralFurniture {
  readonly #scene: Scene;
  readonly #materials: MaterialLibrary;

  constructor(scene: Scene, materials: MaterialLibrary) {
    this.#scene = scene;
    this.#materials = materials;
  }

  create(entity: WorldEntity): FurnitureBuild {
    const { footprint, parts, display } = (RECIPES[entity.entityType] ?? ornament)(entity);
    // The body joins a new array, so the recipe's own list stays as it was.
    const solids = display ? [...parts, displayBody(display)] : parts;
    const meshes = meshesByMaterial(entity.id, solids, this.#scene, this.#materials);
    if (display) meshes.push(this.#displayPlane(entity.id, display));

    const root = new TransformNode(entity.id, this.#scene);
    const { x, y, z } = entity.transform.position;
    root.position.set(x, y, z);
    for (const mesh of meshes) {
      // Setting `parent` keeps local coordinates, so parts laid out around the piece's origin move
      // along with the root.
      mesh.parent = root;
      addTags(mesh, { entityId: entity.id });
    }
    return { root, meshes, footprint };
  }

  #displayPlane(entityId: string, display: Display): Mesh {
    const { width, height, y, z } = display;
    const mesh = CreatePlane(entityId + DISPLAY_MESH_SUFFIX, { width, height }, this.#scene);
    // The body is 0.065 deep, so its front lies 0.0325 before `z`. At 0.036 the plane clears it by
    // 0.0035; any less than 0.0325 would bury the picture inside.
    mesh.position.set(0, y, z - DISPLAY_STANDS_OUT_M);
    mesh.material = this.#displayMaterial(display);
    return mesh;
  }

  #displayMaterial({ width, title = '', subtitle = '' }: Display): Material {
    // A display exactly 1 wide gets its texts already; one of 0.99 shows the dashboard, and its
    // title and subtitle go unused.
    if (width < NARROWEST_TITLED_DISPLAY_M) return this.#materials.dashboard();
    return titleMaterial(this.#materials, title, subtitle);
  }
}
