/*
 * Takes a picture of the office, from a preset view or from the camera in use. It first waits for
 * queued changes, for furniture and for the scene, then clears the stage, copies a drawn frame off
 * the canvas and puts the stage back, also when the copy fails. The waits are bound to the
 * lifetime. The flag on framing serves two ends: it hides the player and keeps a second capture
 * out.
 */
import { Camera } from '@babylonjs/core/Cameras/camera.js';
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Vec3, WorldEntity } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { floorOrFirst } from '#world/engine/building/floor-or-first.ts';
import type { SyncQueue } from '#world/engine/building/sync-queue.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import type { Framing } from './framing.ts';
import { STILL_ASPECT, type StillView, stillCrop, stillView, type Triple } from './still-views.ts';
import type { ViewSettings } from './view-settings.ts';

export interface StillCapture {
  /** A PNG. */
  dataUrl: string;
  camera:
    | { preset: string; position: Triple; target: Triple }
    | { preset: string; yaw: number; focus: Vec3 };
}

interface Parts
  extends Systems<'world' | 'canvas' | 'scene' | 'player' | 'camera' | 'entities' | 'builder'> {
  lifetime: Lifetime;
  sync: Pick<SyncQueue, 'settled'>;
  framing: Pick<Framing, 'isCapturing'>;
  settings: Pick<ViewSettings, 'showGrid'>;
}

const FURNITURE_WAIT = { limitMs: 30_000, everyMs: 200 };
const FRAMES_WAIT_MS = 8000;
const LENS = { minZ: 0.1, maxZ: 400, fov: 0.9 };

export async function captureStill(
  preset: string,
  width: number,
  parts: Parts,
): Promise<StillCapture> {
  const { world, scene, player, camera, sync, lifetime } = parts;
  // Settling comes first, so that the floor and the furniture are looked up after the queued
  // changes.
  await lifetime.unlessOver(sync.settled());
  const floor = floorOrFirst(world, player.floorId);
  await lifetime.unlessOver(awaitFurniture(floor.id, parts));
  await lifetime.unlessOver(scene.whenReadyAsync());

  const view = preset === 'current' ? undefined : stillView(preset, floor);
  const restore = clearStage(view, parts);
  try {
    const dataUrl = await lifetime.unlessOver(copyComingFrame(width, parts));
    // A preset is described by where its camera stood and looked, the current view by the yaw and
    // focus of the player's camera.
    if (view) return { dataUrl, camera: { preset, position: view.position, target: view.target } };
    const { x, y, z } = camera.focus;
    return { dataUrl, camera: { preset, yaw: camera.yaw, focus: { x, y, z } } };
  } finally {
    // Once the lifetime is over, the scene and the tools are left alone.
    if (!lifetime.isOver) restore();
  }
}

/**
 * Looks every 200 ms whether a visible piece on this floor is still not loaded but worth trying.
 * Running out of the 30 seconds is no error: the still is then taken with the furniture that is
 * there.
 */
async function awaitFurniture(floorId: string, { world, entities, lifetime }: Parts) {
  const isExpected = ({ id, visible, floorId: ownFloorId }: WorldEntity) =>
    visible && ownFloorId === floorId && !entities.entities.has(id) && entities.canTry(id);
  const deadline = performance.now() + FURNITURE_WAIT.limitMs;
  while (world.entities.some(isExpected) && performance.now() < deadline) {
    await new Promise<void>((resolve) => lifetime.delay(resolve, FURNITURE_WAIT.everyMs));
  }
}

/** Takes out of the picture what is no part of the office; gives the function that undoes it. */
function clearStage(view: StillView | undefined, parts: Parts): () => void {
  const { scene, builder, framing, settings } = parts;
  // Thrown before anything is touched, so the running capture keeps its stage. Nothing is awaited
  // between this check and setting the flag, so two captures that waited side by side cannot both
  // pass.
  if (framing.isCapturing) throw new Error('Another still is being captured.');
  const { selection } = builderToolStore.getState();
  const usualCamera = scene.activeCamera;
  const ownCamera = view && createCamera(view, parts);
  // Set only once the camera exists: had creating it failed, no restore function would be there to
  // lower the flag again.
  framing.isCapturing = true;
  builder.select(null);
  settings.showGrid(false);
  scene.activeCamera = ownCamera ?? usualCamera;

  return () => {
    scene.activeCamera = usualCamera;
    ownCamera?.dispose();
    framing.isCapturing = false;
    settings.showGrid();
    builder.select(selection);
  };
}

function createCamera({ position, target, halfHeight }: StillView, { scene, canvas }: Parts) {
  const camera = new FreeCamera('studio-capture', new Vector3(...position), scene);
  Object.assign(camera, LENS);
  camera.setTarget(new Vector3(...target));
  if (halfHeight === undefined) return camera;

  // The camera fills the whole canvas, of which the still is only the middle.
  const half = (halfHeight * canvas.height) / stillCrop(canvas).height;
  // On a canvas of 1000 by 1000 the crop is 562.5 high, so a half height of 9.72 becomes 9.72 *
  // 1000 / 562.5 = 17.28 for the whole canvas.
  camera.mode = Camera.ORTHOGRAPHIC_CAMERA;
  camera.orthoTop = half;
  camera.orthoBottom = -half;
  camera.orthoRight = (half * canvas.width) / Math.max(1, canvas.height);
  camera.orthoLeft = -camera.orthoRight;
  return camera;
}

/** The drawing buffer is not preserved: the picture exists only in the frame that drew it. */
function copyComingFrame(width: number, { scene, canvas, lifetime }: Parts): Promise<string> {
  return new Promise((resolve, reject) => {
    let drawnFrames = 0;
    const frames = scene.onAfterRenderObservable.add(() => {
      drawnFrames += 1;
      if (drawnFrames < 2) return;
      frames.remove();
      // An error thrown inside the observer would not reach the promise by itself, so it is caught
      // and passed on.
      try {
        resolve(copyCrop(canvas, width));
      } catch (failure) {
        reject(failure);
      }
    });
    // After a finished copy this still runs, but a settled promise ignores the rejection.
    lifetime.delay(() => {
      frames.remove();
      reject(new Error('Capture timed out'));
    }, FRAMES_WAIT_MS);
  });
}

function copyCrop(source: HTMLCanvasElement, width: number): string {
  // A width of 128 gives a height of 72.
  const height = Math.round(width / STILL_ASPECT);
  const still = Object.assign(document.createElement('canvas'), { width, height });
  const context = still.getContext('2d');
  if (!context) throw new Error('The still could not be drawn.');
  const crop = stillCrop(source);
  context.drawImage(source, crop.left, crop.top, crop.width, crop.height, 0, 0, width, height);
  return still.toDataURL('image/png');
}
