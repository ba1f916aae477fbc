import type { Vec2, Vec3 } from '#content/shared/vector.ts';
import { nearest, neighbours, stepwise } from './lists.ts';
import type { Finish } from './materials.ts';
import { skin, smoothed, vertex } from './mesh.ts';
import { arc, cornerNormals, polar, sideNormal } from './outlines.ts';
import { body, Solid, stepsFor } from './solid.ts';
import { alongCurve } from './tubes.ts';

/** Pairs of radius and height, from the bottom outwards and up. */
export type Profile = readonly Vec2[];

/** From one list of radii and one of heights; the last height holds for radii beyond it. */
export const profile = (radii: readonly number[], heights: readonly number[]): Profile =>
  radii.map((radius, index) => [radius, nearest(heights, index)]);

/** A smooth curve through the points of a profile. */
export function flowing(line: Profile, steps: number): Profile {
  const path = line.map(([radius, height]): Vec3 => [radius, height, 0]);
  return stepwise(steps, (share) => {
    const [radius, height] = alongCurve(path, share);
    return [radius, height];
  });
}

/** A body turned on the lathe; corners of the profile sharper than 35° stay crisp. */
export function turned(finish: Finish, line: Profile, sides = 16): Solid {
  return body(finish, (detail) => {
    const normals = neighbours(line).map(([from, to]) => sideNormal(from, to));
    const rings = line.flatMap(([radius, height], index) =>
      cornerNormals(nearest(normals, index - 1), nearest(normals, index)).map(
        ([outwards, upwards]) =>
          stepwise(stepsFor(detail, sides, 6), (share) => {
            const [cos, sin] = polar(1, 360 * share);
            const uv: Vec2 = [
              height + radius * cos * Math.abs(upwards),
              radius * sin + radius * cos * Math.abs(outwards),
            ];
            return vertex(
              [radius * cos, height, radius * sin],
              [outwards * cos, upwards, outwards * sin],
              uv,
            );
          }),
      ),
    );
    return skin(rings);
  });
}

/** Stands on the origin, its upper rim eased. */
export function cylinder(finish: Finish, radius: number, height: number, sides = 16): Solid {
  const bevel = Math.min(0.004, height / 3, radius / 3);
  return turned(
    finish,
    profile([0, radius, radius, radius - bevel, 0], [0, 0, height - bevel, height]),
    sides,
  );
}

/** Centred on the origin. */
export const ball = (finish: Finish, radius: number, sides = 12): Solid =>
  seamless(turned(finish, arc(radius, -90, 90, Math.ceil(sides / 2)), sides));

/** Smooths away every crease, as stuffing or a potter's hand would. */
export const seamless = (solid: Solid): Solid =>
  new Solid((detail) =>
    solid.build(detail).map(({ finish, mesh }) => ({ finish, mesh: smoothed(mesh) })),
  );

/** A turned body with ribs from foot to head. */
export function ribbed(finish: Finish, line: Profile, ribs: number): Solid {
  const flank = (share: number, slope: number) =>
    line.map(([radius, height]) => {
      const [x, z] = polar(radius * (slope === 0 ? 1 : 0.93), (360 * share) / ribs);
      const [outX, outZ] = polar(1, (360 * share) / ribs + slope);
      return vertex([x, height, z], [outX, 0, outZ], [height, z]);
    });
  return body(finish, () => skin([flank(-0.5, -50), flank(0, 0), flank(0.5, 50)])).around(ribs);
}
