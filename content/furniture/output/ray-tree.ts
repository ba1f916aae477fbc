/*
 * Answers how far a ray gets before a face stops it. The constructor turns surfaces into faces and
 * sorts them into a binary tree of boxes; a cast walks down the tree, skips boxes that the ray
 * misses and tests the faces in the rest. The ray is shared state of the tree: each hit shortens
 * its reach, which lets later boxes and faces be ruled out sooner.
 */
import { MATERIALS } from '#content/furniture/kit/materials.ts';
import { boundsOf } from '#content/furniture/kit/mesh.ts';
import type { Surface } from '#content/furniture/kit/solid.ts';
import { add, scale, subtract, type Vec3 } from '#content/shared/vector.ts';

interface Face {
  corner: Vec3;
  firstEdge: Vec3;
  secondEdge: Vec3;
  centre: Vec3;
  isTwoSided: boolean;
  points: Vec3[];
}

/**
 * Faces sit only in branches without children; a branch with children holds just the box round
 * them.
 */
interface Branch {
  minX: number;
  minY: number;
  minZ: number;
  maxX: number;
  maxY: number;
  maxZ: number;
  faces: readonly Face[];
  children: readonly Branch[];
}

const FACES_PER_TWIG = 4;

/** Finds what a ray meets among the surfaces that stop light. */
export class RayTree {
  readonly #root: Branch;
  /** The ray under way. A pack casts many millions, so none allocates. */
  readonly #ray = { x: 0, y: 0, z: 0, dx: 0.1, dy: 0.1, dz: 0.1, reach: 0.1, side: 1 };

  constructor(surfaces: readonly Surface[]) {
    this.#root = branchOver(surfaces.flatMap(facesOf));
  }

  /** The distance to the nearest face, negative when it is met from behind; `reach` without one. */
  cast(origin: Vec3, direction: Vec3, reach: number): number {
    // The result is a distance only if the direction has length 1. Without a hit, `reach` comes
    // back unchanged, so callers may compare with `===`.
    const ray = this.#ray;
    ray.x = origin[0];
    ray.y = origin[1];
    ray.z = origin[2];
    // A zero would make the reciprocal infinite, and infinity times a zero offset is NaN, which
    // upsets the box test.
    ray.dx = direction[0] || 1e-9;
    ray.dy = direction[1] || 1e-9;
    ray.dz = direction[2] || 1e-9;
    ray.reach = reach;
    ray.side = 1;
    this.#search(this.#root, 1 / ray.dx, 1 / ray.dy, 1 / ray.dz);
    return ray.reach * ray.side;
  }

  #search(branch: Branch, perX: number, perY: number, perZ: number): void {
    // Read afresh for each branch, so a hit in the first child already limits the second.
    const { x, y, z, reach } = this.#ray;
    // The sign of the direction tells which side is entered first. From x = 0 with a direction of
    // 0.5, a box from 1 to 3 is entered at 2 and left at 6.
    const enterX = ((perX > 0 ? branch.minX : branch.maxX) - x) * perX;
    const leaveX = ((perX > 0 ? branch.maxX : branch.minX) - x) * perX;
    const enterY = ((perY > 0 ? branch.minY : branch.maxY) - y) * perY;
    const leaveY = ((perY > 0 ? branch.maxY : branch.minY) - y) * perY;
    const enterZ = ((perZ > 0 ? branch.minZ : branch.maxZ) - z) * perZ;
    const leaveZ = ((perZ > 0 ? branch.maxZ : branch.minZ) - z) * perZ;
    // The ray is inside the box only between the last entry and the first exit. The 0 drops boxes
    // behind the origin.
    if (Math.max(0, enterX, enterY, enterZ) > Math.min(reach, leaveX, leaveY, leaveZ)) return;
    for (const child of branch.children) this.#search(child, perX, perY, perZ);
    for (const face of branch.faces) this.#meet(face);
  }

  /** The test of Möller and Trumbore. */
  #meet({ corner, firstEdge: a, secondEdge: b, isTwoSided }: Face): void {
    const ray = this.#ray;
    const px = ray.dy * b[2] - ray.dz * b[1];
    const py = ray.dz * b[0] - ray.dx * b[2];
    const pz = ray.dx * b[1] - ray.dy * b[0];
    const facing = a[0] * px + a[1] * py + a[2] * pz;
    const sx = ray.x - corner[0];
    const sy = ray.y - corner[1];
    const sz = ray.z - corner[2];
    const u = (sx * px + sy * py + sz * pz) / facing;
    // Put as a negation so that NaN, which a ray parallel to the face can give, is turned away as
    // well.
    if (!(u >= 0 && u <= 1)) return;
    const qx = sy * a[2] - sz * a[1];
    const qy = sz * a[0] - sx * a[2];
    const qz = sx * a[1] - sy * a[0];
    const v = (ray.dx * qx + ray.dy * qy + ray.dz * qz) / facing;
    const reached = (b[0] * qx + b[1] * qy + b[2] * qz) / facing;
    // Hits nearer than 1e-4 are dropped so that a ray does not meet the face it starts on.
    if (v < 0 || u + v > 1 || reached < 1e-4 || reached >= ray.reach) return;
    ray.reach = reached;
    ray.side = facing > 0 || isTwoSided ? 1 : -1;
  }
}

function facesOf({ finish, mesh }: Surface): Face[] {
  const { opacity, isTwoSided = false } = MATERIALS[finish.material];
  // A material that states an opacity lets light through, so its faces never enter the tree.
  if (opacity) return [];
  return mesh.map(([{ position: a }, { position: b }, { position: c }]) => ({
    corner: a,
    firstEdge: subtract(b, a),
    secondEdge: subtract(c, a),
    centre: scale(add(add(a, b), c), 1 / 3),
    isTwoSided,
    points: [a, b, c],
  }));
}

function branchOver(faces: readonly Face[]): Branch {
  const children = faces.length > FACES_PER_TWIG ? halves(faces).map(branchOver) : [];
  const { min, max } = boundsOf(
    children.length > 0
      ? children.flatMap((child): Vec3[] => [
          [child.minX, child.minY, child.minZ],
          [child.maxX, child.maxY, child.maxZ],
        ])
      : faces.flatMap(({ points }) => points),
  );
  const [[minX, minY, minZ], [maxX, maxY, maxZ]] = [min, max];
  return { minX, minY, minZ, maxX, maxY, maxZ, children, faces: children.length > 0 ? [] : faces };
}

function halves(faces: readonly Face[]): Face[][] {
  const [width, height, depth] = boundsOf(faces.map(({ centre }) => centre)).size;
  const axis = width >= Math.max(height, depth) ? 0 : height >= depth ? 1 : 2;
  // Halving by count rather than by position always ends, even when all centres coincide: 9 faces
  // become 4 and 5, and the 5 become 2 and 3.
  const sorted = faces.toSorted((a, b) => a.centre[axis] - b.centre[axis]);
  return [sorted.slice(0, faces.length >> 1), sorted.slice(faces.length >> 1)];
}
