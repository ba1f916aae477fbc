/*
 * Turns the hand's ray into a teleport answer and draws it. Each frame of aiming computes the
 * flight, casts it against the office's surfaces, has the hit validated and passes the shortened
 * arc to the marks. The answer stays in the result field until the next aim or hide, so others can
 * read it after the frame.
 */
import type { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { floorElevationIn } from '#rules/office/space/floor-elevation.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { teleportArc } from './arc-flight.ts';
import { ArcMarks } from './arc-marks.ts';
import { castArc } from './cast-arc.ts';
import { type TeleportResult, validateTeleport } from './teleport-rules.ts';

type Access = Pick<XrWorldAccess, 'world' | 'player' | 'collision' | 'navigation' | 'startOfWays'>;

/** The arc from the hand to the place where its owner would land. */
export class TeleportAim {
  result: TeleportResult | null = null;
  aiming = false;
  /** For diagnostics: the last surface that the arc met. */
  lastHit: { mesh: string; y: number; normalY: number } | null = null;
  readonly #scene: Scene;
  readonly #access: Access;
  readonly #marks: ArcMarks;

  constructor(scene: Scene, access: Access) {
    this.#scene = scene;
    this.#access = access;
    this.#marks = new ArcMarks(scene);
  }

  /** One frame of aiming along the hand's ray. Nothing happens while the office is not open. */
  aim(origin: Vector3, direction: Vector3): TeleportResult | null {
    const world = this.#access.world();
    const player = this.#access.player();
    const collision = this.#access.collision();
    const navigation = this.#access.navigation();
    // Leaves the previous answer and marks as they were; clearing them is up to hide.
    if (!world || !player || !collision || !navigation) return null;
    this.aiming = true;

    const { position: from, floorId } = player;
    // The floor's elevation ends the flight soon after it drops below the player's own floor.
    const arc = teleportArc(origin, direction, { floorY: floorElevationIn(world)(floorId) });
    const hit = castArc(this.#scene, arc);
    if (!hit) {
      // A miss keeps the earlier lastHit, which therefore may belong to a previous frame.
      this.result = { ok: false, reason: 'not_ground' };
      this.#marks.show(arc, undefined, { isValid: false });
      return this.result;
    }

    const { point, normalY, meshName, index } = hit;
    this.lastHit = { mesh: meshName, y: point.y, normalY };
    const start = this.#access.startOfWays();
    const place = { start, hit: point, hitNormalY: normalY, floorId };
    this.result = validateTeleport({ world, collision, navigation, from, ...place });
    const { ok } = this.result;
    // The arc is cut at the surface: with index 3, points 0 to 2 remain and the hit follows. A
    // refused hit still gets a ring, in the invalid colour, at the hit itself instead of at the
    // validated target.
    this.#marks.show([...arc.slice(0, index), point], ok ? this.result.target : point, {
      isValid: ok,
    });
    return this.result;
  }

  hide(): void {
    this.aiming = false;
    this.result = null;
    this.#marks.hide();
  }

  dispose(): void {
    this.#marks.dispose();
  }
}
