import { VertexBuffer } from '@babylonjs/core/Buffers/buffer.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { CreateGround } from '@babylonjs/core/Meshes/Builders/groundBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { FLOOR_UV_METRES } from '#rules/office/catalogue/surface-pictures.ts';
import type { Footprint } from '#rules/office/geometry/footprint.ts';
import type { CollisionWorld } from '#rules/office/space/collision-world.ts';
import type { PlanRect, WorldFloor } from '#rules/office/world-document.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import { SharedBoxes } from '#world/scene/office/shared-boxes.ts';
import { PaintedMaterial } from '#world/scene/painting/painted-material.ts';

export interface BuildingSite {
  scene: Scene;
  materials: MaterialLibrary;
  collision: CollisionWorld;
}

/** Where a surface's texture starts: from the world's origin, neighbouring pieces line up. */
export type TextureAnchor = 'corner' | 'world';

/** Holds all that is built on one floor, so that it is hidden and taken down as a whole. */
export class Storey {
  readonly floorId: string;
  readonly elevation: number;
  readonly scene: Scene;
  readonly materials: MaterialLibrary;
  readonly boxes: SharedBoxes;
  /** Stays at the origin: what hangs below it is placed in world coordinates. */
  readonly root: TransformNode;
  readonly #collision: CollisionWorld;
  readonly #colliderIds: string[] = [];

  constructor(floor: WorldFloor, site: BuildingSite) {
    this.floorId = floor.id;
    this.elevation = floor.elevation;
    this.scene = site.scene;
    this.materials = site.materials;
    this.boxes = new SharedBoxes(site.scene, site.materials);
    this.#collision = site.collision;
    this.root = new TransformNode(`${floor.id}-architecture`, site.scene);
  }

  /** Takes over a mesh that only decorates: picking passes through it. */
  adopt<Kind extends AbstractMesh>(mesh: Kind): Kind {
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
  ): AbstractMesh {
    const centre = [area.x, this.elevation + y, area.z] as const;
    return this.adopt(this.boxes.create(name, [area.width, height, area.depth], centre, material));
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
    mesh.position.set(area.x, this.elevation + y, area.z);
    mesh.material = this.materials.get(material);
    mesh.receiveShadows = true;
    this.adopt(mesh).isPickable = true;
    return mesh;
  }

  paintedSigns(): PaintedMaterial[] {
    return this.root
      .getChildMeshes()
      .flatMap(({ material }) => (material instanceof PaintedMaterial ? material : []));
  }

  collider(id: string, footprint: Footprint): void {
    this.#collision.add({ ...footprint, id, floorId: this.floorId, enabled: true });
    this.#colliderIds.push(id);
  }

  dispose(): void {
    this.root.dispose();
    this.boxes.clear();
    for (const id of this.#colliderIds.splice(0)) this.#collision.remove(id);
  }
}
