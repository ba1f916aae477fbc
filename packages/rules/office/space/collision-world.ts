import { type Footprint, signedDistance, toLocal } from '#rules/office/geometry/footprint.ts';
import type { PlanPoint } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { WalkPart } from './entity-parts.ts';

export interface Collider extends Footprint {
  id: string;
  floorId: string;
  enabled: boolean;
  /** A door leaf, which path finding may ignore. */
  door?: boolean;
  /** The world height of the bottom. Without `height` a collider is endlessly high and deep. */
  baseY?: number;
  height?: number;
}

export interface WalkSurface extends WalkPart {
  floorId: string;
}

export const BODY_RADIUS_M = 0.32;
const SUB_STEP_M = 0.12;
const MAX_STEP_HEIGHT_M = 0.4;
const MIN_ESCAPE_M = 1e-6;
/** A body that just touches a wall is free, whatever binary rounding makes of the gap. */
const TOUCH_M = 1e-9;
const CAMERA_MARGIN_M = 0.16;
const CAMERA_BACK_OFF = 0.03;
const PARALLEL = 1e-8;

/** The office's physics: per floor, turned rectangles that block a body and surfaces that lift it. */
export class CollisionWorld {
  readonly colliders = new Map<string, Collider>();
  readonly surfaces = new Map<string, readonly WalkSurface[]>();

  /** Keeps a copy: its owner switches `enabled` on the record in `colliders`. */
  add({ id, floorId, enabled, x, z, width, depth, rotation, door, baseY, height }: Collider): void {
    // Field by field, so that all have one layout in memory. Over records that were put together
    // by spreading, every query takes many times as long.
    const collider = { id, floorId, enabled, x, z, width, depth, rotation, door, baseY, height };
    this.colliders.set(id, collider);
  }

  setParts(ownerId: string, parts: readonly Omit<Collider, 'id'>[]): void {
    this.#removeParts(ownerId);
    for (const [index, part] of parts.entries()) this.add({ ...part, id: partId(ownerId, index) });
  }

  setSurfaces(ownerId: string, surfaces: readonly WalkSurface[]): void {
    if (surfaces.length > 0) this.surfaces.set(ownerId, surfaces);
    else this.surfaces.delete(ownerId);
  }

  remove(ownerId: string): void {
    this.#removeParts(ownerId);
    this.surfaces.delete(ownerId);
  }

  /** Metres above the floor, never below it. */
  heightAt(point: PlanPoint, floorId: string): number {
    let height = 0;
    for (const surfaces of this.surfaces.values()) {
      for (const surface of surfaces) {
        if (surface.floorId !== floorId || signedDistance(point, surface) > 0) continue;
        const way = surface.depth > 0 ? toLocal(surface, point).z / surface.depth + 0.5 : 0;
        height = Math.max(height, surface.from + (surface.to - surface.from) * way);
      }
    }
    return height;
  }

  /** How deep a body standing here would be in its worst obstacle; 0 when it is free. */
  overlap(point: PlanPoint, floorId: string, radius = BODY_RADIUS_M, ignoreDoors = false): number {
    let deepest = 0;
    for (const collider of this.colliders.values()) {
      if (!blocksOn(collider, floorId) || (ignoreDoors && collider.door)) continue;
      if (isFarFrom(collider, point, radius)) continue;
      deepest = Math.max(deepest, radius - signedDistance(point, collider));
    }
    return deepest > TOUCH_M ? deepest : 0;
  }

  isFree(point: PlanPoint, floorId: string, radius = BODY_RADIUS_M, ignoreDoors = false): boolean {
    return this.overlap(point, floorId, radius, ignoreDoors) === 0;
  }

  /** Where a walking body ends up. The axes move in turn, so that it slides along what blocks it. */
  move(position: Vec3, delta: PlanPoint, floorId: string): Vec3 {
    const body = { x: position.x, y: position.y, z: position.z };
    let level = this.heightAt(body, floorId);
    let depth = this.overlap(body, floorId);

    const steps = Math.max(1, Math.ceil(Math.hypot(delta.x, delta.z) / SUB_STEP_M));
    for (let turn = 0; turn < 2 * steps; turn++) {
      const axis = turn % 2 === 0 ? 'x' : 'z';
      const before = body[axis];
      body[axis] += delta[axis] / steps;
      const nextDepth = this.overlap(body, floorId);
      const nextLevel = this.heightAt(body, floorId);
      // A body caught inside an obstacle may only move outwards.
      const isBlocked = nextDepth > 0 && nextDepth >= depth - MIN_ESCAPE_M;
      if (isBlocked || Math.abs(nextLevel - level) > MAX_STEP_HEIGHT_M) {
        body[axis] = before;
      } else {
        level = nextLevel;
        depth = nextDepth;
      }
    }
    return body;
  }

  /** How far a camera can go from `origin` before something is in the way, in multiples of `direction`. */
  cameraDistance(
    origin: Vec3,
    direction: Vec3,
    maxDistance: number,
    floorId: string,
    margin = CAMERA_MARGIN_M,
  ): number {
    // Only what lies along the ray needs the exact test.
    const half = maxDistance / 2;
    const middle = { x: origin.x + direction.x * half, z: origin.z + direction.z * half };
    const reach = Math.max(Math.abs(direction.x), Math.abs(direction.z)) * half + 2 * margin;
    let best = maxDistance;
    for (const collider of this.colliders.values()) {
      if (!blocksOn(collider, floorId) || isFarFrom(collider, middle, reach)) continue;
      // What the player stands in must not pull the camera in.
      if (signedDistance(origin, collider) <= 0) continue;
      const entry = rayEntry(origin, direction, collider, margin);
      if (entry <= best) best = Math.max(0, entry - CAMERA_BACK_OFF);
    }
    return best;
  }

  dispose(): void {
    this.colliders.clear();
    this.surfaces.clear();
  }

  #removeParts(ownerId: string): void {
    this.colliders.delete(ownerId);
    let index = 1;
    while (this.colliders.delete(partId(ownerId, index))) index++;
  }
}

function partId(ownerId: string, index: number): string {
  return index === 0 ? ownerId : `${ownerId}#${index}`;
}

function blocksOn(collider: Collider, floorId: string): boolean {
  return collider.enabled && collider.floorId === floorId;
}

/** Spares nearly every collider the trigonometry: queries run several times a frame. */
function isFarFrom(collider: Collider, point: PlanPoint, distance: number): boolean {
  const reach = (collider.width + collider.depth) / 2 + distance;
  return Math.abs(point.x - collider.x) > reach || Math.abs(point.z - collider.z) > reach;
}

/** Where the ray enters the collider's box grown by `margin`; infinity when it misses. */
function rayEntry(origin: Vec3, direction: Vec3, collider: Collider, margin: number): number {
  const from = toLocal(collider, origin);
  const along = toLocal({ x: 0, z: 0, rotation: collider.rotation }, direction);
  const slabs = [
    { start: from.x, speed: along.x, size: collider.width },
    { start: from.z, speed: along.z, size: collider.depth },
  ];
  if (collider.height !== undefined) {
    const middle = (collider.baseY ?? 0) + collider.height / 2;
    slabs.push({ start: origin.y - middle, speed: direction.y, size: collider.height });
  }
  let entry = 0;
  let exit = Infinity;
  for (const { start, speed, size } of slabs) {
    const half = size / 2 + margin;
    if (Math.abs(speed) < PARALLEL) {
      if (Math.abs(start) > half) return Infinity;
      continue;
    }
    const nearSide = -Math.sign(speed) * half;
    entry = Math.max(entry, (nearSide - start) / speed);
    exit = Math.min(exit, (-nearSide - start) / speed);
  }
  return entry <= exit ? entry : Infinity;
}
