/*
 * Shows where lamps light floors and walls once the sun is low. A sync derives the dusk from the
 * sun's direction; at 0 it frees the patches, otherwise it finds each lit lamp's bulb, works out
 * the pools around it, thins them per surface and hands their matrices to that surface's
 * `SoftPatches`. Those are made on first need and kept in a map, so evening can follow day any
 * number of times.
 */
import { Constants } from '@babylonjs/core/Engines/constants.js';
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { Matrix, Quaternion, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import type { Vec3, WorldDocument, WorldWall } from '#rules/office/world-document.ts';
import type { EntityInstance, LoadedEntities } from '#world/scene/office/entity-instance.ts';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import { standsInFront } from '#world/scene/office/structure/walls.ts';
import { duskOf } from './dusk.ts';
import { floorPool, type LampPool, type LitSurface, thinnedOut, wallPool } from './lamp-pools.ts';
import { falloffTexture, patchMaterial, SoftPatches } from './soft-patches.ts';

const COLOUR = '#ffb86c';
/** Walls are paler than floors, and face the low sun: they burn out sooner. */
const STRENGTH: Record<LitSurface, number> = { floor: 0.38, wall: 0.22 };
const SURFACES = ['floor', 'wall'] as const;
/** Of a lamp's height; a pendant has its bulb at the lower end. */
const BULB_AT = { standing: 0.8, hanging: 0.1 };
const PLAIN_LAMP_HEIGHT_M = 1.6;

/**
 * Under a low sun, lamps throw warm pools on the floor and on the walls beside them. Real lights
 * would cost every pixel of every material; these are two draw calls, and none by day.
 */
export class Lamplight {
  readonly #scene: Scene;
  readonly #patches = new Map<LitSurface, SoftPatches>();

  constructor(scene: Scene) {
    this.#scene = scene;
  }

  sync(entities: LoadedEntities, world: WorldDocument): void {
    const dusk = duskOf(world.lighting.direction);
    if (dusk === 0) this.dispose();
    else this.#show(entities, world, dusk);
  }

  #show(entities: LoadedEntities, world: WorldDocument, dusk: number): void {
    const walls = world.walls.filter((wall) => takesLight(wall, world));
    const pools = [...entities.values()]
      .filter(({ definition, root }) => definition.entityType === 'lamp' && root.isEnabled())
      .flatMap((lamp) => poolsOf(lamp, world, walls));
    for (const surface of SURFACES) {
      // Made even when no pool falls on this surface; `show` then hides the mesh.
      const patches = this.#patches.get(surface) ?? createPatches(this.#scene, surface);
      this.#patches.set(surface, patches);
      // Set outside `show`, which returns early when no lamp has moved: a change of dusk alone
      // must still come through. At dusk 0.5 the floor gets 0.38 * 0.5 = 0.19.
      if (patches.mesh.material) patches.mesh.material.alpha = STRENGTH[surface] * dusk;
      // Thinned per surface, because floor pools have yaw 0 and a wall's may too: mixed, one could
      // swallow the other. The first lamp in the map's order keeps its pool.
      patches.show(thinnedOut(pools.filter(({ on }) => on === surface)).flatMap(transformOf));
    }
  }

  /**
   * Frees materials and textures as well. Clearing the map lets the next sync at dusk build new
   * patches instead of using disposed ones.
   */
  dispose(): void {
    for (const { mesh } of this.#patches.values()) mesh.dispose(false, true);
    this.#patches.clear();
  }
}

/** A wall that the overview cuts down would leave its pool hanging in the air. */
function takesLight(wall: WorldWall, { rooms }: WorldDocument): boolean {
  // A wall whose room is not found counts as standing, and takes light unless it is glass.
  const room = rooms.find(({ id }) => id === wall.roomId);
  return wall.material !== 'glass' && !(room && standsInFront(wall, room));
}

function poolsOf(lamp: EntityInstance, world: WorldDocument, walls: WorldWall[]): LampPool[] {
  const { floorId, roomId } = lamp.definition;
  const floor = world.floors.find(({ id }) => id === floorId);
  if (!floor) return [];
  const bulb = bulbOf(lamp);
  // In an enclosed room the pool stops at the room's bounds; elsewhere it may spread over the
  // whole floor.
  const { bounds } = world.rooms.find(({ id, enclosed }) => id === roomId && enclosed) ?? floor;
  return [
    floorPool(bulb, bounds, floor.elevation),
    ...walls.filter((wall) => wall.floorId === floorId).map((wall) => wallPool(bulb, wall)),
  ].filter((pool) => pool !== undefined);
}

/**
 * The root is taken as the lamp's lower end. An unregistered lamp at scale 1 has its bulb 1.6 *
 * 0.8 = 1.28 above it.
 */
function bulbOf({ root, definition }: EntityInstance): Vec3 {
  const asset = assetRegistry.get(definition.assetId);
  const height = (asset?.dimensions.height ?? PLAIN_LAMP_HEIGHT_M) * root.scaling.y;
  const { x, y, z } = root.position;
  return { x, y: y + height * (asset?.placement.ceiling ? BULB_AT.hanging : BULB_AT.standing), z };
}

function transformOf({ centre, width, length, yaw, on }: LampPool): number[] {
  // The plane lies flat, with its length along z. A quarter turn of pitch stands it up, so that on
  // a wall the length runs vertically, and yaw then aligns the width with the wall.
  const turn = Quaternion.RotationYawPitchRoll(yaw, on === 'wall' ? Math.PI / 2 : 0, 0);
  const position = new Vector3(centre.x, centre.y, centre.z);
  // Spread into a plain array, since `flatMap` would leave a typed array unflattened.
  return [...Matrix.Compose(new Vector3(width, 1, length), turn, position).asArray()];
}

/**
 * Each surface needs its own material: their strengths differ, and disposing of one mesh takes its
 * material along.
 */
function createPatches(scene: Scene, surface: LitSurface): SoftPatches {
  const patches = new SoftPatches(`lamplight-${surface}`, lamplightMaterial(scene));
  addTags(patches.mesh, { shadowless: true });
  return patches;
}

function lamplightMaterial(scene: Scene): StandardMaterial {
  // Falls to 0 at the rim of the circle; halfway out, 0.75 ** 3 leaves about 0.42.
  const falloff = falloffTexture(scene, (x, y) => Math.max(0, 1 - x * x - y * y) ** 3);
  const material = patchMaterial('lamplight', falloff, scene);
  material.emissiveColor = Color3.FromHexString(COLOUR);
  material.alphaMode = Constants.ALPHA_ADD;
  // Pools on both sides of a wall get the same turn, so one of them shows its back to the room and
  // would otherwise vanish.
  material.backFaceCulling = false;
  return material;
}
