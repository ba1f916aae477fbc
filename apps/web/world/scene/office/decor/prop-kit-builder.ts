/*
 * Gathers small objects as coloured parts and merges them into one mesh. Each method describes a
 * thing around its own origin, standing on y = 0, and `#put` then turns it and moves it to its
 * place. `build` writes the colours into the vertices, merges what has been collected and leaves
 * the builder empty.
 */
import type { Material } from '@babylonjs/core/Materials/material.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { toRadians } from '#rules/office/geometry/plane.ts';
import { addTags, hideSource } from '#world/scene/office/mesh-tags.ts';
import {
  box,
  cylinder,
  ellipsoid,
  mergedMesh,
  moved,
  type Part,
  part,
  plane,
  type Triple,
  times,
  torus,
} from '#world/scene/office/parts.ts';
import { linearColour } from '#world/scene/palette.ts';
import { roundedBoxShape } from '#world/scene/rounded-box.ts';
import { CREAM, DEEP_GREEN, PALE_GREEN } from './decor-colours.ts';

const PAGE_WHITE = '#f6f2e9';
const LAID_FLAT: Triple = [Math.PI / 2, 0, 0];

/**
 * Collects the small things on one table top into a single mesh, coloured per vertex. `at` is
 * where a thing stands on the surface, `yaw` its turn in degrees.
 */
export class PropKitBuilder {
  readonly #scene: Scene;
  readonly #parts: Part[] = [];

  constructor(scene: Scene) {
    this.#scene = scene;
  }

  mug(at: Triple, colour = CREAM): void {
    // Parts are placed by their middle, so a cylinder 0.1 high sits at 0.05 to stand on the
    // surface.
    this.#put(at, 0, [
      part('mug', cylinder(0.085, 0.1, { sides: 18 }), [0, 0.05, 0], colour),
      part('handle', torus(0.055, 0.012, 12), [0.05, 0.05, 0], colour, [Math.PI / 2, 0, 0]),
    ]);
  }

  notebook(at: Triple, yaw: number, colour = DEEP_GREEN): void {
    // The pages are 6 mm thinner than the cover and shifted by 6 mm. They end at 0.095 + 0.006 =
    // 0.101, just past the cover's edge at 0.1, and stay hidden on the opposite side.
    this.#put(at, yaw, [
      part('cover', roundedBoxShape(0.2, 0.022, 0.27, 0.006), [0, 0.011, 0], colour),
      part('pages', box(0.19, 0.016, 0.262), [0.006, 0.011, 0], PAGE_WHITE),
    ]);
  }

  laptop(at: Triple, yaw: number, colour = '#c9ccca'): void {
    // The lid is laid out flat around its own middle and then tilted as a whole, so the screen
    // stays 1 mm above its surface. After the tilt its lower edge lies near z = 0.106 and y =
    // 0.008, at the back edge of the base.
    const lid = [
      part('lid', roundedBoxShape(0.32, 0.012, 0.22, 0.008), [0, 0, 0], colour),
      part('screen', plane(0.29, 0.19), [0, 0.007, 0], '#cfe0d6', LAID_FLAT),
    ];
    this.#put(at, yaw, [
      part('base', roundedBoxShape(0.32, 0.016, 0.22, 0.008), [0, 0.008, 0], colour),
      ...moved(lid, [0, 0.113, 0.14], [toRadians(-72), 0, 0]),
    ]);
  }

  tablet(at: Triple, yaw: number, colour = '#2a2d2b'): void {
    // The screen lies half a millimetre above the body's top at 0.01; at equal height the two
    // surfaces would flicker.
    this.#put(at, yaw, [
      part('tablet', roundedBoxShape(0.24, 0.01, 0.17, 0.012), [0, 0.005, 0], colour),
      part('screen', plane(0.21, 0.145), [0, 0.0105, 0], PALE_GREEN, LAID_FLAT),
    ]);
  }

  pot(at: Triple, colour = '#f1ede4'): void {
    // Steps of 1.3 radians spread the five leaves almost once around the pot, at heights that
    // alternate between 0.13 and 0.15.
    const leaf = (k: number) => {
      const centre: Triple = [
        0.025 * Math.cos(1.3 * k),
        0.13 + 0.02 * (k % 2),
        0.025 * Math.sin(1.3 * k),
      ];
      const lean: Triple = [0.5 * Math.cos(k), 0, 0.5 * Math.sin(k)];
      return part('leaf', ellipsoid([0.0385, 0.0875, 0.0385], 5), centre, '#4f7f4f', lean);
    };
    this.#put(at, 0, [
      part('pot', cylinder(0.085, 0.1, { top: 0.11, sides: 16 }), [0, 0.05, 0], colour),
      ...times(5, leaf),
    ]);
  }

  paper(at: Triple, yaw: number, colour = PAGE_WHITE): void {
    this.#put(at, yaw, [part('paper', box(0.21, 0.002, 0.297), [0, 0.001, 0], colour)]);
  }

  /** The mesh is hidden: only its instances show. */
  build(name: string, material: Material): Mesh {
    // Takes the parts out of the builder, so a second build would not contain them again.
    const parts = this.#parts.splice(0);
    for (const { shape, material: colour } of parts) {
      // Colours must be in the vertices before the merge, since afterwards one material covers all
      // parts.
      const rgba = linearColour(colour).toColor4(1).asArray();
      // Positions hold three numbers per vertex and colours four: a box with 72 position values
      // has 24 vertices and gets 96 colour values.
      shape.colors = times((shape.positions?.length ?? 0) / 3, () => rgba).flat();
    }
    const mesh = mergedMesh(name, parts, this.#scene);
    mesh.material = material;
    hideSource(mesh);
    addTags(mesh, { prop: true });
    return mesh;
  }

  #put(at: Triple, yaw: number, parts: readonly Part[]): void {
    this.#parts.push(...moved(parts, at, [0, toRadians(yaw), 0]));
  }
}
