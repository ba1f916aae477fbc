/*
 * Draws a dark sphere with a glowing ring and a circling arc on the floor, which can be placed
 * around a point, shown, and faded out. The three pieces share one fade value, which is eased and
 * multiplied by each piece's own opacity. Fading only sets a speed; the update on each frame does
 * the work and hides the dome when the value runs out. Showing or hiding resets the fade, so the
 * next appearance starts at full strength.
 */
import { VertexBuffer } from '@babylonjs/core/Buffers/buffer.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreateSphere } from '@babylonjs/core/Meshes/Builders/sphereBuilder.js';
import { CreateTorus } from '@babylonjs/core/Meshes/Builders/torusBuilder.js';
import { CreateTube } from '@babylonjs/core/Meshes/Builders/tubeBuilder.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { times } from '#world/scene/office/parts.ts';
import { unlitMaterial } from '#world/scene/play/unlit-material.ts';

interface Piece {
  mesh: Mesh;
  /** Above the floor. */
  height: number;
  /**
   * The opacity when fully shown, which the fade scales down.
   */
  opacity: number;
}

/** After clearing the depth of the office, which the dome so hides while it is made ready. */
const RENDERING_GROUP = 1;
const DOME = { diameter: 24, segments: 32 };
const RING = { diameter: 2.2, thickness: 0.018, tessellation: 96 };
/**
 * The radius lies outside the ring's 1.1, so the arc circles around it without touching.
 */
const ARC = { radius: 1.25, points: 25, angle: 0.45 * Math.PI, thickness: 0.006 };
const ACCENT = '#3ddc84';
const HORIZON = Color3.FromHexString('#0b1f14');
const ZENITH = Color3.FromHexString('#03110a');
const NADIR = Color3.FromHexString('#04170d');
const SECONDS_PER_TURN = 8;

/** Surrounds the wearer until the office can be shown. */
export class LobbyDome {
  readonly #pieces: readonly Piece[];
  readonly #arc: Mesh;
  /**
   * Runs evenly from 1 to 0 during a fade; the materials get the eased value instead.
   */
  #alpha = 1;
  /**
   * Share of the fade per second; 0 means that none is under way.
   */
  #fadeSpeed = 0;
  #time = 0;
  #isActive = false;

  constructor(scene: Scene) {
    this.#arc = createArc(scene);
    this.#pieces = [
      { mesh: createSky(scene), height: 1.5, opacity: 1 },
      { mesh: CreateTorus('xr:lobby-floor', RING, scene), height: 0.01, opacity: 0.5 },
      { mesh: this.#arc, height: 0.012, opacity: 0.8 },
    ];
    for (const { mesh } of this.#pieces) {
      // The sky arrives with its own material and keeps it; ring and arc get the accent colour.
      mesh.material ??= unlitMaterial(mesh.name, scene, Color3.FromHexString(ACCENT));
      mesh.isPickable = false;
      mesh.renderingGroupId = RENDERING_GROUP;
      mesh.applyFog = false;
      mesh.doNotSyncBoundingInfo = true;
      // Skips the frustum test, which would otherwise rely on the bounding boxes that the line
      // above stops updating.
      mesh.alwaysSelectAsActiveMesh = true;
    }
    this.show(false);
  }

  get active(): boolean {
    return this.#isActive;
  }

  get fading(): boolean {
    return this.#fadeSpeed > 0;
  }

  /** Around somebody who stands on this point of a floor. */
  centre(x: number, y: number, z: number): void {
    for (const { mesh, height } of this.#pieces) mesh.position.set(x, y + height, z);
  }

  show(on: boolean): void {
    this.#isActive = on;
    this.#fadeSpeed = 0;
    // Resets even when hiding, or the dome would come back as faint as its last fade left it.
    this.#setAlpha(1);
    for (const { mesh } of this.#pieces) mesh.setEnabled(on);
  }

  fadeOut(seconds = 0.4): void {
    // Update passes over a hidden dome, so a fade begun here would never end and would be reported
    // as running.
    if (!this.#isActive) return;
    // A fade of 0.4 seconds runs at 2.5 per second. Zero must not reach the division.
    if (seconds > 0) this.#fadeSpeed = 1 / seconds;
    else this.show(false);
  }

  update(seconds: number): void {
    if (!this.#isActive) return;
    this.#time += seconds;
    // Worked out from the total time, so it makes one turn in eight seconds at any frame rate.
    this.#arc.rotation.y = (-2 * Math.PI * this.#time) / SECONDS_PER_TURN;
    if (!this.fading) return;
    // With a speed of 2.5, a frame of 0.2 seconds takes 1 down to 0.5; another of 0.3 would give
    // -0.25, which hides the dome.
    const alpha = this.#alpha - seconds * this.#fadeSpeed;
    if (alpha > 0) this.#setAlpha(alpha);
    else this.show(false);
  }

  dispose(): void {
    // The second argument disposes of the materials and their textures along with each mesh.
    for (const { mesh } of this.#pieces) mesh.dispose(false, true);
  }

  #setAlpha(alpha: number): void {
    this.#alpha = alpha;
    // Smoothstep, which starts and ends gently: 0.5 stays 0.5, while 0.25 becomes about 0.16.
    const eased = alpha * alpha * (3 - 2 * alpha);
    for (const { mesh, opacity } of this.#pieces) {
      if (mesh.material) mesh.material.alpha = opacity * eased;
    }
  }
}

function createSky(scene: Scene): Mesh {
  const sky = CreateSphere('xr:lobby-dome', { ...DOME, sideOrientation: Mesh.BACKSIDE }, scene);
  // Positions lie flat as x, y, z, so every index with remainder 1 is a height.
  const heights = (sky.getVerticesData(VertexBuffer.PositionKind) ?? []).filter(
    (_, index) => index % 3 === 1,
  );
  // Divides by the radius of 12, so a vertex at y = 6 is coloured for 0.5. Each vertex needs four
  // numbers, hence the 1 for alpha.
  const colours = Array.from(heights, (y) => [...skyColour(y / (DOME.diameter / 2)).asArray(), 1]);
  sky.setVerticesData(VertexBuffer.ColorKind, colours.flat());
  const material = unlitMaterial(sky.name, scene, Color3.White());
  material.backFaceCulling = false;
  sky.material = material;
  return sky;
}

/** `height` runs from -1 below to 1 above. */
function skyColour(height: number): Color3 {
  // Exponents below 1 make the colour leave the horizon quickly. A tenth of the way up is already
  // 28 percent zenith, a tenth of the way down 45 percent nadir. The sign is turned below the
  // horizon because a fractional power of a negative number is NaN.
  return height >= 0
    ? Color3.Lerp(HORIZON, ZENITH, height ** 0.55)
    : Color3.Lerp(HORIZON, NADIR, (-height) ** 0.35);
}

function createArc(scene: Scene): Mesh {
  const path = times(ARC.points, (at) => {
    // Index 24 of 25 points gives the full 81 degrees, index 12 half of that.
    const angle = (at / (ARC.points - 1)) * ARC.angle;
    return new Vector3(Math.cos(angle) * ARC.radius, 0, Math.sin(angle) * ARC.radius);
  });
  const shape = { path, radius: ARC.thickness, tessellation: 6, cap: Mesh.NO_CAP };
  return CreateTube('xr:lobby-arc', shape, scene);
}
