import type { Skeleton } from '@babylonjs/core/Bones/skeleton.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { GAITS } from './walking-pace.ts';

export const AVATAR_ACTIONS = [
  'idle',
  'walk',
  'run',
  'sit',
  'work',
  'meeting',
  'talk',
  'listen',
  'coffee',
  'phone',
  'wave',
] as const;

export type AvatarAction = (typeof AVATAR_ACTIONS)[number];

export const DEFAULT_SEAT_HEIGHT_M = 0.46;
/** What the root scales a model by for a person of middle height. */
export const MIDDLE_SCALE = 1.1;
/** The seat that the sitting clips are made for, in the model's own units. */
export const CLIP_SEAT_HEIGHT = DEFAULT_SEAT_HEIGHT_M / MIDDLE_SCALE;

/** Where a model's seated pose expects the chair: its surface's height, and how far behind. */
export interface Seat {
  seatSurface: number;
  seatBack: number;
}

export const BASE_SEAT: Seat = { seatSurface: 0.286, seatBack: 0.11 };

export function isSittingAction(action: AvatarAction): boolean {
  return action === 'sit' || action === 'work' || action === 'meeting';
}

export function isMovingAction(action: AvatarAction): action is keyof typeof GAITS {
  return action === 'walk' || action === 'run';
}

/** One drawn person. Keep `root` hidden until `ready` has resolved. */
export interface CharacterVisual {
  /** Sitting moves it, so place a parent of it. */
  readonly root: TransformNode;
  /** Grows while loading goes on. */
  readonly meshes: readonly Mesh[];
  readonly ready: Promise<void>;
  readonly skeleton: Skeleton | null;
  /** Rigged avatars only: metres above the floor, following the sitting motion. */
  readonly eyeHeight?: number;
  /** `instant` jumps to the action's final pose. */
  update(dt: number, action: AvatarAction, instant?: boolean, seatHeight?: number): void;
  /** Rigged avatars only: standing again, with no clip under way. */
  reset?(): void;
  /** At any time, also while loading. */
  dispose(): void;
}
