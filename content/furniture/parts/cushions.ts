/*
 * Shapes upholstery from soft boxes and turned outlines. Where a plain rounded box isn't enough, a
 * warp function moves its points: it receives a point and returns the new place. The horseshoe
 * function has the same form once a radius is given, and turns a straight bar into a curved one.
 */
import { softBox } from '#content/furniture/kit/boxes.ts';
import { type Finish, shaded } from '#content/furniture/kit/materials.ts';
import { roundedRectangle, squircle } from '#content/furniture/kit/outlines.ts';
import { group, type Solid } from '#content/furniture/kit/solid.ts';
import { hoop } from '#content/furniture/kit/tubes.ts';
import { profile, seamless, turned } from '#content/furniture/kit/turned.ts';
import { clamp, lerp, type Vec3 } from '#content/shared/vector.ts';

/** A scatter cushion standing on its edge: full in the middle, ears at the corners. */
export function pillow(finish: Finish, width: number, height: number, depth = 0.16): Solid {
  return softBox(finish, width, height, depth, {
    radius: 0.012,
    steps: 1,
    divisions: [5, 5, 1],
    warp: ([x, y, z]) => {
      // Places the point from −1 to 1 across each side. The clamp matters because a value beyond 1
      // could make the product under the root below negative.
      const [u, v] = [clamp((2 * x) / width, -1, 1), clamp((2 * y) / height, -1, 1)];
      // 1 in the middle and 0 along all four edges, where a tenth of the thickness is left.
      // Halfway out in both directions it is still 0.94.
      const fullness = Math.sqrt((1 - u ** 4) * (1 - v ** 4));
      // The sides are drawn in by 9% at their middle and not at all at the corners, which leaves
      // the ears. On a pillow 0.5 wide, the middle of a side moves from 0.25 to 0.2275.
      return [
        x * (1 - 0.09 * (1 - v * v) * Math.abs(u)),
        y * (1 - 0.09 * (1 - u * u) * Math.abs(v)),
        z * lerp(0.1, 1, fullness),
      ];
    },
  });
}

/** A crowned seat cushion with piping round its upper edge. */
export const seatCushion = (cloth: Finish, width: number, height: number, depth: number): Solid =>
  group(
    softBox(cloth, width, height, depth, {
      radius: 0.05,
      divisions: [3, 1, 3],
      crown: 0.025,
      bulge: 0.006,
    }),
    hoop(shaded(cloth, 0.8), roundedRectangle(width - 0.03, depth - 0.03, 0.04, 2), 0.006)
      .up(height - 0.013)
      .fine(),
  );

/**
 * The rounding may not exceed half the depth: 0.16 allows the full 0.065, but a depth of 0.1
 * brings it down to 0.05.
 */
export const backCushion = (cloth: Finish, width: number, height: number, depth = 0.16): Solid =>
  softBox(cloth, width, height, depth, {
    radius: Math.min(0.065, depth / 2),
    divisions: [3, 2, 1],
    bulge: 0.016,
  });

/** A thin pad whose corners are drawn in by `roundness`, from 0 to 1. */
export const pad = (
  finish: Finish,
  width: number,
  height: number,
  depth: number,
  roundness = 0.3,
): Solid =>
  softBox(finish, width, height, depth, {
    radius: height / 2,
    steps: height > 0.04 ? 2 : 1,
    divisions: width > 0.2 ? [4, 1, 4] : [1, 1, 2],
    crown: height * 0.15,
    warp: ([x, y, z]) => {
      const [across, along] = squircle([x, z], [width / 2, depth / 2], roundness);
      return [across, y, along];
    },
  });

export function roundCushion(cloth: Finish, radius: number, height: number): Solid {
  // The lower rounding ends at `ease` and the upper one starts 1.2 × `ease` below the top, so
  // `height` has to exceed 2.2 × `ease`. The factor 0.45 just ensures that, as 2.2 × 0.45 = 0.99.
  const ease = Math.min(0.06, height * 0.45);
  // Pairs up entry by entry with the heights below, from the middle of the underside round to the
  // middle of the top. The radius should be more than twice `ease`, or the outline would run
  // outwards again on the top.
  const radii = [
    0,
    radius - ease,
    radius - ease * 0.3,
    radius,
    radius,
    radius - ease * 0.3,
    radius - ease,
    radius * 0.5,
    0,
  ];
  const heights = [
    0,
    0,
    ease * 0.3,
    ease,
    height - ease * 1.2,
    height - ease * 0.5,
    height - ease * 0.2,
    height - ease * 0.04,
    height,
  ];
  return seamless(turned(cloth, profile(radii, heights), 24));
}

/** Bends a bar that lies along x into a U that opens towards +z. */
export function horseshoe(radius: number, [x, y, z]: Vec3): Vec3 {
  // The bar's middle wraps round a half circle, a quarter turn to each side; whatever is longer
  // stays straight. With a radius of 0.3, x 0.6 uses 0.471 for the arc and ends at x 0.3, z 0.129.
  // The bar's +z face becomes the outside of the U, and z must stay above −radius.
  const angle = Math.min(Math.abs(x) / radius, Math.PI / 2);
  const straight = Math.abs(x) - angle * radius;
  return [
    Math.sign(x) * Math.sin(angle) * (radius + z),
    y,
    straight - Math.cos(angle) * (radius + z),
  ];
}
