import { VertexBuffer } from '@babylonjs/core/Buffers/buffer.js';
import { CreateBox } from '@babylonjs/core/Meshes/Builders/boxBuilder.js';
import { CreateGround } from '@babylonjs/core/Meshes/Builders/groundBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { CollisionWorld } from '#world/model/collision-world.ts';
import type { Footprint } from '#world/model/footprint.ts';
import type { PlanRect, WorldFloor } from '#world/model/world-document.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import { FLOOR_UV_METRES } from '#world/scene/surface-pictures.ts';

export interface BuildingSite {
  scene: Scene;
  materials: MaterialLibrary;
  collision: CollisionWorld;
}

/** Where a surface's texture starts: from the world's origin, neighbouring pieces line up. */
export type TextureAnchor = 'corner' | 'world';

const THINNEST_M = 0.01;

/** Holds all that is built on one floor, so that it is hidden and taken down as a whole. */
export class Storey {
  readonly floorId: string;
  readonly elevation: number;
  readonly scene: Scene;
  readonly materials: MaterialLibrary;
  /** Stays at the origin: what hangs below it is placed in world coordinates. */
  readonly root: TransformNode;
  readonly #collision: CollisionWorld;
  readonly #colliderIds: string[] = [];

  constructor(floor: WorldFloor, site: BuildingSite) {
    this.floorId = floor.id;
    this.elevation = floor.elevation;
    this.scene = site.scene;
    this.materials = site.materials;
    this.#collision = site.collision;
    this.root = new TransformNode(`${floor.id}-architecture`, site.scene);
  }

  /** Takes over a mesh that only decorates: picking passes through it. */
  adopt(mesh: Mesh): Mesh {
    mesh.parent = this.root;
    mesh.isPickable = false;
    return mesh;
  }

  /** `y` is the height of its middle above the floor. */
  box(
    name: string,
    area: PlanRect,
    { y, height }: { y: number; height: number },
    material: string,
  ): Mesh {
    const size = {
      width: Math.max(THINNEST_M, area.width),
      height: Math.max(THINNEST_M, height),
      depth: Math.max(THINNEST_M, area.depth),
    };
    return this.#lay(CreateBox(name, size, this.scene), area, y, material);
  }

  /** A pickable surface, `y` above the floor. */
  surface(name: string, area: PlanRect, y: number, material: string, anchor: TextureAnchor): Mesh {
    const { width, depth } = area;
    const mesh = CreateGround(name, { width, height: depth }, this.scene);
    const origin =
      anchor === 'world' ? { x: area.x - width / 2, z: area.z - depth / 2 } : { x: 0, z: 0 };
    const uvs = Array.from(mesh.getVerticesData(VertexBuffer.UVKind) ?? [], (share, index) => {
      const metres = index % 2 === 0 ? origin.x + share * width : origin.z + share * depth;
      return metres / FLOOR_UV_METRES;
    });
    mesh.setVerticesData(VertexBuffer.UVKind, uvs);
    this.#lay(mesh, area, y, material).isPickable = true;
    return mesh;
  }

  collider(id: string, footprint: Footprint): void {
    this.#collision.add({ ...footprint, id, floorId: this.floorId, enabled: true });
    this.#colliderIds.push(id);
  }

  dispose(): void {
    this.root.dispose();
    for (const id of this.#colliderIds.splice(0)) this.#collision.remove(id);
  }

  #lay(mesh: Mesh, { x, z }: PlanRect, y: number, material: string): Mesh {
    mesh.position.set(x, this.elevation + y, z);
    mesh.material = this.materials.get(material);
    mesh.receiveShadows = true;
    return this.adopt(mesh);
  }
}
