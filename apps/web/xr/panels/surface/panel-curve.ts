import type { XrPanel } from '#xr/panels/panel.ts';

export const PIXELS_PER_METRE = 1000;

/** What of a panel decides where its surface runs. */
export type PanelShape = Pick<XrPanel, 'width' | 'height' | 'curveRadius'>;

/**
 * The surface lies on a cylinder around the viewer, who stands at z = -radius: its edges come
 * nearer, and all of it is equally far away. `along` counts metres from the middle.
 */
export function curvePoint(along: number, radius: number): { x: number; z: number } {
  if (radius === 0) return { x: along, z: 0 };
  const angle = along / radius;
  return { x: radius * Math.sin(angle), z: radius * (Math.cos(angle) - 1) };
}

/** Where a point of the canvas lies, seen from the panel's root. */
export function surfacePoint({ width, height, curveRadius }: PanelShape, px: number, py: number) {
  const { x, z } = curvePoint((px - width / 2) / PIXELS_PER_METRE, curveRadius);
  return { x, y: (height / 2 - py) / PIXELS_PER_METRE, z };
}
