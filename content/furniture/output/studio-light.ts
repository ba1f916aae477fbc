/*
 * Computes the light for the thumbnails: the colour of a single surface point, and a floor mesh
 * whose openness records how much a piece covers it. Both cast rays into the same tree as the
 * caller's model. Points combine baked shade with direct sun, surrounding light and a highlight,
 * while displays and glowing materials leave early with colours of their own.
 */
import { stepwise } from '#content/furniture/kit/lists.ts';
import { type Finish, GLOW, MATERIALS } from '#content/furniture/kit/materials.ts';
import { type Bounds, type Mesh, mapVertices, skin, vertex } from '#content/furniture/kit/mesh.ts';
import { MOSS, PINE, SAND, SKY } from '#content/furniture/kit/palette.ts';
import {
  add,
  clamp,
  dot,
  lerp,
  mix,
  multiply,
  normalize,
  scale,
  smoothstep,
  subtract,
  type Vec2,
  type Vec3,
} from '#content/shared/vector.ts';
import { type BakedVertex, hemisphere, shadeOf } from './occlusion.ts';
import type { RayTree } from './ray-tree.ts';
import { grainAt } from './surface-pictures.ts';

/** The light on thumbnails, which imitates the office's. All colours are linear. */
const TOWARDS_SUN = normalize([-0.5, 0.72, -0.52]);
const SUN: Vec3 = [0.62, 0.57, 0.49];
const SUN_DISTANCE_M = 9;
const FLOOR_CELLS = 24;
/**
 * `hemisphere` spreads its rays round +z; swapping the last two coordinates turns them round +y,
 * upwards from the floor.
 */
const FLOOR_RAYS = hemisphere(40).map(([x, z, y]): Vec3 => [x, y, z]);

/** The colour of a point whose normal is turned to the viewer. */
export function litColour(point: BakedVertex, finish: Finish, forward: Vec3, tree: RayTree): Vec3 {
  const { isDisplay, glow, texture, metallic, roughness } = MATERIALS[finish.material];
  const { position, normal, uv } = point;
  if (isDisplay) return wallpaper(uv);
  // Must precede the general glow case. The colour is palest where the surface faces the viewer
  // and turns orange towards the rim.
  if (finish.material === GLOW.material)
    return mix([0.86, 0.6, 0.3], [1, 0.9, 0.7], -dot(normal, forward));
  if (glow) return scale(finish.colour, 1.25);
  // The ray starts 6 mm off the surface to clear the face itself. `cast` returns exactly the
  // distance asked for when nothing is in the way; a point in shadow still keeps 35% of the sun.
  const facingSun = Math.max(0, dot(normal, TOWARDS_SUN));
  const isSunlit =
    facingSun > 0 &&
    tree.cast(add(position, scale(normal, 0.006)), TOWARDS_SUN, SUN_DISTANCE_M) === SUN_DISTANCE_M;
  const sunshine = facingSun * (isSunlit ? 1 : 0.35);
  // Faces turned up get 0.73, faces turned down 0.49; those turned to -x gain 0.06.
  const ambient = 0.61 + 0.12 * normal[1] - 0.06 * normal[0];
  const albedo = texture?.picture === 'grain' ? grained(finish.colour, uv) : finish.colour;
  const diffuse = multiply(
    multiply(albedo, shadeOf(point, finish.colour)),
    add([ambient, ambient, ambient], scale(SUN, sunshine)),
  );
  // The normal is compared with the direction halfway between sun and viewer. A high power keeps
  // the gleam small, and metals tint it with their own colour.
  const mirroring = Math.max(0, dot(normal, normalize(subtract(TOWARDS_SUN, forward))));
  const gleam = mirroring ** 24 * (1 - roughness) * sunshine;
  return add(diffuse, scale(metallic ? albedo : SUN, gleam * (metallic ? 1.6 : 0.2)));
}

function grained(colour: Vec3, [u, v]: Vec2): Vec3 {
  // The grain holds picture values, not linear ones; squaring roughly converts them. A plain 0.93
  // becomes 0.865, and the factor 1.12 lifts it to about 0.97.
  const grain = grainAt(u, v);
  return multiply(colour, scale(multiply(grain, grain), 1.12));
}

/** Hills at dawn, in place of the pictures that the office puts on its screens. */
function wallpaper([u, v]: Vec2): Vec3 {
  // The nearer hills are tested first and so cover the farther ones.
  if (v < 0.24 + 0.1 * Math.sin(u * 5 + 3)) return PINE.colour;
  if (v < 0.44 + 0.1 * Math.sin(u * 6)) return MOSS.colour;
  return mix(SAND.colour, SKY.colour, v);
}

/** A patch of floor round a piece, with the openness that the piece leaves each point. */
export function shadedFloor({ min, max, size }: Bounds, tree: RayTree): Mesh<BakedVertex> {
  // A piece 1 m long gets a margin of 0.16 and rays of 0.55; from 2.5 m on the margin stays at
  // 0.4. The floor lies 2 mm down so that a base at height 0 is still far enough ahead of the rays
  // to be met.
  const margin = Math.min(0.4, Math.max(...size) * 0.16);
  const reach = Math.min(1.2, Math.max(...size) * 0.55);
  const rows = stepwise(FLOOR_CELLS, (along) =>
    stepwise(FLOOR_CELLS, (across) =>
      vertex(
        [
          lerp(min[0] - margin, max[0] + margin, across),
          -0.002,
          lerp(min[2] - margin, max[2] + margin, along),
        ],
        [0, 1, 0],
      ),
    ),
  );
  return mapVertices(skin(rows), (corner) => {
    const [x, , z] = corner.position;
    // Zero beneath the piece's bounds. At the margin openness has risen to 1, so the patch ends
    // without a visible edge.
    const outside = Math.hypot(x - clamp(x, min[0], max[0]), z - clamp(z, min[2], max[2]));
    const seen = FLOOR_RAYS.reduce(
      (sum, ray) => sum + Math.max(0, tree.cast(corner.position, ray, reach) / reach) ** 2,
      0,
    );
    return {
      ...corner,
      openness: lerp(seen / FLOOR_RAYS.length, 1, smoothstep(0, margin, outside)),
    };
  });
}
