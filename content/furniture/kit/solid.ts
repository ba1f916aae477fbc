import { add, multiply, normalize, radians, type Vec3 } from '#content/shared/vector.ts';
import { times } from './lists.ts';
import type { Finish } from './materials.ts';
import { type Mesh, mapVertices, reversed, type Vertex, vertex } from './mesh.ts';

/** The light model, shown from afar, has about half the sides and none of the small things. */
export type Detail = 'full' | 'light';

export interface Surface<V = Vertex> {
  finish: Finish;
  mesh: Mesh<V>;
}

/** What `group` takes: `false` lets a part be left out by a condition. */
export type Parts = Solid | false | undefined | readonly Parts[];

/**
 * A body or a group of bodies, in metres and degrees: x to the right, y up, z to the back.
 * It never changes, and no triangle exists until `build` is called.
 */
export class Solid {
  readonly build: (detail: Detail) => Surface[];

  constructor(build: (detail: Detail) => Surface[]) {
    this.build = build;
  }

  at(x: number, y: number, z = 0): Solid {
    return this.#transformed(
      (point) => add(point, [x, y, z]),
      (normal) => normal,
    );
  }

  up(y: number): Solid {
    return this.at(0, y);
  }

  /** Leans the top to the back. */
  pitch(degrees: number): Solid {
    return this.#rotated(degrees, ([x, y, z], cos, sin) => [
      x,
      y * cos - z * sin,
      y * sin + z * cos,
    ]);
  }

  /** Turns the back to the right, as the office turns its objects. */
  yaw(degrees: number): Solid {
    return this.#rotated(degrees, ([x, y, z], cos, sin) => [
      x * cos + z * sin,
      y,
      z * cos - x * sin,
    ]);
  }

  /** Leans the top to the left. */
  roll(degrees: number): Solid {
    return this.#rotated(degrees, ([x, y, z], cos, sin) => [
      x * cos - y * sin,
      x * sin + y * cos,
      z,
    ]);
  }

  sized(x: number, y = x, z = x): Solid {
    const stretched = this.#transformed(
      (point) => multiply(point, [x, y, z]),
      (normal) => normalize(multiply(normal, [1 / x, 1 / y, 1 / z])),
    );
    return x * y * z < 0 ? stretched.#remeshed(reversed) : stretched;
  }

  /** With its mirror image on the other side. */
  bothSides(): Solid {
    return group(this, this.sized(-1, 1, 1));
  }

  frontAndBack(): Solid {
    return group(this, this.sized(1, 1, -1));
  }

  fourCorners(): Solid {
    return this.bothSides().frontAndBack();
  }

  /** Copies evenly turned about the upright axis. */
  around(count: number): Solid {
    return group(times(count, (index) => this.yaw((360 * index) / count)));
  }

  /** Copies side by side, centred. */
  row(count: number, spacing: number): Solid {
    return row(count, spacing, () => this);
  }

  /** Too small to be seen from afar: the light model leaves it out. */
  fine(): Solid {
    return new Solid((detail) => (detail === 'full' ? this.build(detail) : []));
  }

  #rotated(degrees: number, rotate: (point: Vec3, cos: number, sin: number) => Vec3): Solid {
    const [cos, sin] = [Math.cos(radians(degrees)), Math.sin(radians(degrees))];
    const turn = (point: Vec3) => rotate(point, cos, sin);
    return this.#transformed(turn, turn);
  }

  #transformed(move: (point: Vec3) => Vec3, turn: (normal: Vec3) => Vec3): Solid {
    return this.#remeshed((mesh) =>
      mapVertices(mesh, ({ position, normal, uv }) => vertex(move(position), turn(normal), uv)),
    );
  }

  #remeshed(change: (mesh: Mesh) => Mesh): Solid {
    return new Solid((detail) =>
      this.build(detail).map(({ finish, mesh }) => ({ finish, mesh: change(mesh) })),
    );
  }
}

export const body = (finish: Finish, mesh: (detail: Detail) => Mesh): Solid =>
  new Solid((detail) => [{ finish, mesh: mesh(detail) }]);

export const group = (...parts: Parts[]): Solid => new Solid((detail) => surfacesOf(parts, detail));

/** Different things side by side, centred. */
export const row = (count: number, spacing: number, make: (index: number) => Parts): Solid =>
  group(times(count, (index) => group(make(index)).at((index - (count - 1) / 2) * spacing, 0)));

export const stepsFor = (detail: Detail, full: number, least = 1): number =>
  detail === 'full' ? full : Math.min(full, Math.max(least, Math.round(full / 2)));

function surfacesOf(parts: Parts, detail: Detail): Surface[] {
  if (!parts) return [];
  return parts instanceof Solid
    ? parts.build(detail)
    : parts.flatMap((part) => surfacesOf(part, detail));
}
