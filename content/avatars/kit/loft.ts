import {
  add,
  clamp,
  cross,
  distance,
  normalize,
  scale,
  subtract,
  type Vec3,
} from '#content/shared/vector.ts';
import { curve, smoothMax } from './curves.ts';

/** A level cut through a body: a rounded oval. `front` and `back` are places along Z. */
export interface Section {
  x: number;
  halfWidth: number;
  front: number;
  back: number;
  /** 2 is an ellipse; more is boxier. */
  squareness: number;
}

export type SectionRow = readonly [
  y: number,
  halfWidth: number,
  front: number,
  back: number,
  x?: number,
];

/** Rows from the bottom up. */
export function sections(rows: readonly SectionRow[], squareness: (y: number) => number = () => 2) {
  const column = (index: number) => curve(...rows.map((row) => [row[0], row[index] ?? 0] as const));
  const [halfWidth, front, back, x] = [column(1), column(2), column(3), column(4)];
  return (y: number): Section => ({
    x: x(y),
    halfWidth: halfWidth(y),
    front: front(y),
    back: back(y),
    squareness: squareness(y),
  });
}

const NORMAL_STEP = 0.0015;
const FARTHEST = 0.4;
const BISECTIONS = 22;

/**
 * An upright body given by its sections. A place on it is an angle (0 in front, a quarter turn on
 * the person's left) and a height; clothes are the same places, lifted off the surface.
 */
export class Loft {
  readonly section: (y: number) => Section;
  readonly #relief: (point: Vec3) => Vec3;

  constructor(section: (y: number) => Section, relief = (point: Vec3) => point) {
    this.section = section;
    this.#relief = relief;
  }

  at(angle: number, y: number, lift = 0): Vec3 {
    const point = this.#surface(angle, y);
    return lift === 0 ? point : add(point, scale(this.#normal(angle, y), lift));
  }

  /** The angle of the place that is seen at `x` from the front. */
  angleAt(x: number, y: number): number {
    const { x: middle, halfWidth, squareness } = this.section(y);
    const across = clamp((x - middle) / halfWidth, -1, 1);
    return Math.atan2(across, (1 - Math.abs(across) ** squareness) ** (1 / squareness));
  }

  front(x: number, y: number, lift = 0): Vec3 {
    return this.at(this.angleAt(x, y), y, lift);
  }

  /** Where the ray from `centre`, inside the body, through `towards` comes out; plus `lift`. */
  project(centre: Vec3, towards: Vec3, lift = 0): Vec3 {
    const direction = normalize(subtract(towards, centre));
    let [inside, outside] = [0, FARTHEST];
    for (let round = 0; round < BISECTIONS; round++) {
      const middle = (inside + outside) / 2;
      if (this.#contains(add(centre, scale(direction, middle)))) inside = middle;
      else outside = middle;
    }
    return add(centre, scale(direction, inside + lift));
  }

  /** The point itself, or pushed away from `centre` until it lies `gap` above the surface. */
  clear(centre: Vec3, point: Vec3, gap: number): Vec3 {
    const least = distance(centre, this.project(centre, point, gap));
    const reach = smoothMax(least, distance(centre, point), gap);
    return add(centre, scale(normalize(subtract(point, centre)), reach));
  }

  #surface(angle: number, y: number): Vec3 {
    const { x, halfWidth, front, back, squareness } = this.section(y);
    const [across, ahead] = [Math.sin(angle), Math.cos(angle)];
    const reach =
      (Math.abs(across) ** squareness + Math.abs(ahead) ** squareness) ** (-1 / squareness);
    const z = (front + back) / 2 + ((front - back) / 2) * reach * ahead;
    return this.#relief([x + halfWidth * reach * across, y, z]);
  }

  #normal(angle: number, y: number): Vec3 {
    const turn = NORMAL_STEP * 10;
    const round = subtract(this.#surface(angle + turn, y), this.#surface(angle - turn, y));
    const up = subtract(
      this.#surface(angle, y + NORMAL_STEP),
      this.#surface(angle, y - NORMAL_STEP),
    );
    return normalize(cross(round, up));
  }

  #contains([x, y, z]: Vec3): boolean {
    const { x: middle, halfWidth, front, back, squareness } = this.section(y);
    const across = Math.abs(x - middle) / halfWidth;
    const ahead = Math.abs(2 * z - front - back) / (front - back);
    return across ** squareness + ahead ** squareness < 1;
  }
}
