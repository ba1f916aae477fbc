/*
 * Locates the player's room and zone, finds the closest employee figure and publishes the location
 * to the UI store. Each call of `publish` refreshes the figure, but the store is written only when
 * a rounded summary of the player's state has changed. Between calls the getter returns the last
 * figure found.
 */
import { planarDistance } from '#rules/office/geometry/plane.ts';
import { ZoneLocator } from '#rules/office/space/zone-locator.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

type Parts = Systems<'world' | 'player'>;

const PERSON_WITHIN_M = 2.8;
/**
 * Two centimetres make a step: 1.234 m and 1.239 m both round to 62 and publish nothing new, while
 * 1.26 m gives 63.
 */
const STEPS_PER_METRE = 50;
/**
 * A hundredth of a radian, a little over half a degree.
 */
const STEPS_PER_RADIAN = 100;

/** Tells the interface where the player is, and only when it would notice the difference. */
export class Whereabouts {
  readonly #parts: Parts;
  readonly #zones: ZoneLocator;
  #nearbyPerson: WorldEntity | undefined;
  #publishedKey = '';

  constructor(parts: Parts) {
    this.#parts = parts;
    this.#zones = new ZoneLocator(parts.world);
  }

  /** The nearest employee figure within reach, as of the last `publish`. */
  get nearbyPerson(): WorldEntity | undefined {
    return this.#nearbyPerson;
  }

  publish(): void {
    const { position, rotation, floorId, moving, seated, navigating } = this.#parts.player;
    const { roomId, zoneId } = this.#zones.locate(position, floorId);
    // Comes before the early return below, so a figure is noticed even when the location's key is
    // unchanged.
    this.#nearbyPerson = this.#findNearbyPerson();

    const { x, y, z } = position;
    const steps = [x, y, z].map((metres) => Math.round(metres * STEPS_PER_METRE));
    const turn = Math.round(rotation * STEPS_PER_RADIAN);
    const key = [roomId, zoneId, steps, turn, floorId, moving, seated, navigating].join('|');
    if (key === this.#publishedKey) return;
    this.#publishedKey = key;
    // The position is copied field by field, so the store does not hold the player's own object.
    worldUiStore.setState({
      location: { roomId, zoneId, position: { x, y, z }, rotation, floorId, moving, seated },
      navigating,
    });
  }

  #findNearbyPerson(): WorldEntity | undefined {
    const { world, player } = this.#parts;
    let nearest: WorldEntity | undefined;
    let reach = PERSON_WITHIN_M;
    for (const entity of world.entities) {
      if (entity.entityType !== 'employee' || entity.floorId !== player.floorId) continue;
      const distance = planarDistance(entity.transform.position, player.position);
      // The limit tightens with each hit. A figure at exactly 2.8 m is out of reach, and of two
      // equally near the first stays.
      if (distance >= reach) continue;
      nearest = entity;
      reach = distance;
    }
    return nearest;
  }
}
