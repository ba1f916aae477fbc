import { BoundingBox } from '@babylonjs/core/Culling/boundingBox.js';
import { Ray } from '@babylonjs/core/Culling/ray.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';

interface ArcHit {
  point: Vector3;
  /** How far the surface faces upwards: 1 for a floor, 0 for a wall. */
  normalY: number;
  meshName: string;
  /** Which point of the arc lies behind the surface. */
  index: number;
}

/** The first surface of the office that the flight meets. */
export function castArc(scene: Scene, points: readonly Vector3[]): ArcHit | undefined {
  // Every segment would otherwise look at every mesh of the office, in every frame of aiming.
  const around = boxAround(points);
  const surfaces = scene.meshes.filter((mesh) => isTeleportSurface(mesh) && touches(mesh, around));

  for (const [before, to] of points.slice(1).entries()) {
    const from = points[before] as Vector3;
    const box = boxAround([from, to]);
    const ray = Ray.CreateNewFromTo(from, to);
    const [first] = ray.intersectsMeshes(surfaces.filter((mesh) => touches(mesh, box)));
    if (!first?.pickedPoint) continue;
    const normalY = first.getNormal(true)?.y ?? 0;
    const meshName = first.pickedMesh?.name ?? '';
    return { point: first.pickedPoint, normalY, meshName, index: before + 1 };
  }
  return undefined;
}

function isTeleportSurface(mesh: AbstractMesh): boolean {
  const { entityId, roomId, wallId, floorId } = tagsOf(mesh);
  const isOfOffice = Boolean(entityId ?? roomId ?? wallId ?? floorId);
  return isOfOffice && mesh.isVisible && mesh.isEnabled();
}

function boxAround(points: readonly Vector3[]): BoundingBox {
  const lowest = points.reduce((low, point) => Vector3.Minimize(low, point));
  return new BoundingBox(
    lowest,
    points.reduce((high, point) => Vector3.Maximize(high, point)),
  );
}

function touches(mesh: AbstractMesh, box: BoundingBox): boolean {
  return BoundingBox.Intersects(box, mesh.getBoundingInfo().boundingBox);
}
