/*
 * Works out the geometry of a still from plain numbers: which part of the canvas it takes, and
 * where a camera stands to show a floor.
 */
import type { WorldFloor } from '#rules/office/world-document.ts';

export type Triple = [x: number, y: number, z: number];

export interface Size {
  width: number;
  height: number;
}

export interface StillView {
  position: Triple;
  target: Triple;
  /** Half the height that the still covers, in metres; absent for a view in perspective. */
  halfHeight?: number;
}

export const STILL_ASPECT = 16 / 9;

const DISTANCE_M = 60;
const SPARE = 1.08;
const TOP = { elevation: 1.5, azimuth: Math.PI };
const THREE_QUARTER = { elevation: 0.88, azimuth: 1.25 * Math.PI };

/** The largest middle part of the canvas that has the still's proportions. */
export function stillCrop(canvas: Size): Size & { left: number; top: number } {
  // A canvas of 2000 by 900 gives 1600 by 900 with left 200; one of 1000 by 1000 gives 1000 by
  // 562.5 with top 218.75.
  const width = Math.min(canvas.width, canvas.height * STILL_ASPECT);
  const height = width / STILL_ASPECT;
  return { width, height, left: (canvas.width - width) / 2, top: (canvas.height - height) / 2 };
}

export function stillView(preset: string, { bounds, elevation: y }: WorldFloor): StillView {
  const { x, z, width, depth } = bounds;
  const span = Math.max(width, depth);
  if (preset === 'front') {
    return {
      position: [x, y + span * 0.42, z - depth / 2 - span * 0.32],
      target: [x, y + 0.6, z + depth * 0.08],
    };
  }
  const { elevation, azimuth } = preset === 'top' ? TOP : THREE_QUARTER;
  // The tighter side decides the height. Seen from the top, a floor 32 wide and 10 deep needs 32 /
  // (16 / 9) = 18, so half the height is 9 * 1.08 = 9.72.
  const covered = preset === 'top' ? bounds : { width: span * 1.25, depth: span * 0.72 };
  const reach = DISTANCE_M * Math.cos(elevation);
  return {
    position: [
      x + Math.sin(azimuth) * reach,
      y + Math.sin(elevation) * DISTANCE_M,
      z + Math.cos(azimuth) * reach,
    ],
    target: [x, y, z],
    halfHeight: (Math.max(covered.depth, covered.width / STILL_ASPECT) / 2) * SPARE,
  };
}
