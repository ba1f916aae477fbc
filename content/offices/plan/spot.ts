import { createEntity } from '#rules/office/editing/entities.ts';
import { type Frame, toWorld } from '#rules/office/geometry/footprint.ts';
import { numberOr } from '#rules/office/plain-data.ts';
import { entityFrame } from '#rules/office/space/entity-parts.ts';
import type { WorldEntity, WorldFloor } from '#rules/office/world-document.ts';
import { type Place, SOUTH } from './compass.ts';
import { pieceNamed, sizeOf, yawTowards } from './pieces.ts';

/** The floor or room that pieces belong to, and the list that collects them. */
export interface Site {
  floor: WorldFloor;
  roomId?: string;
  entities: WorldEntity[];
}

/** A room's finish lies this far above the floor, and would show through a rug. */
const RUG_LIFT_M = 0.006;

/** A point of a plan with its own north, from which pieces are measured. */
export class Spot {
  readonly site: Site;
  readonly frame: Frame;

  constructor(site: Site, frame: Frame) {
    this.site = site;
    this.frame = frame;
  }

  /** Where a group goes. Groups are drawn looking south; `heading` turns the whole of it. */
  at(x: number, z: number, heading = SOUTH): Spot {
    const rotation = this.frame.rotation + heading - SOUTH;
    return new Spot(this.site, { ...toWorld(this.frame, { x, z }), rotation });
  }

  /** Stands the piece on the floor, or hangs it from the ceiling, its front towards `heading`. */
  put(name: string, x: number, z: number, heading = SOUTH): Placed {
    const { floor, roomId, entities } = this.site;
    const asset = pieceNamed(name);
    const position = { ...toWorld(this.frame, { x, z }), y: floor.elevation };
    if (asset.placement.ceiling) position.y += floor.height - asset.dimensions.height;
    if (asset.entityType === 'rug') position.y += RUG_LIFT_M;

    const yaw = yawTowards(asset, this.frame.rotation + heading);
    const entity = createEntity(asset.id, position, floor.id, yaw);
    const kind = `${roomId ?? floor.id}-${asset.entityType}-`;
    entity.id = kind + (entities.filter(({ id }) => id.startsWith(kind)).length + 1);
    if (roomId) entity.roomId = roomId;
    entities.push(entity);
    return new Placed(this.site, [entity]);
  }

  scatter(name: string, ...places: Place[]): void {
    for (const [x, z] of places) this.put(name, x, z);
  }
}

/** What was just placed, to put finishing touches to. */
export class Placed {
  readonly entities: readonly WorldEntity[];
  readonly #site: Site;

  constructor(site: Site, entities: readonly WorldEntity[]) {
    this.#site = site;
    this.entities = entities;
  }

  /** Sets things on its top, spread evenly from left to right. */
  topped(...names: string[]): this {
    for (const parent of this.entities) {
      const share = sizeOf(parent.name).width / names.length;
      for (const [index, name] of names.entries()) {
        this.#setOn(parent, name, (index - (names.length - 1) / 2) * share);
      }
    }
    return this;
  }

  /** What a sign or a presentation screen says. */
  titled(title: string, subtitle: string): this {
    for (const { properties } of this.entities) Object.assign(properties, { title, subtitle });
    return this;
  }

  scaled(factor: number): this {
    for (const { transform } of this.entities)
      transform.scale = { x: factor, y: factor, z: factor };
    return this;
  }

  #setOn(parent: WorldEntity, name: string, x: number): void {
    const height = numberOr(parent.properties.surfaceHeight, Number.NaN);
    if (Number.isNaN(height)) throw new Error(`${parent.name} has no top for ${name}`);
    for (const thing of new Spot(this.#site, entityFrame(parent)).put(name, x, 0).entities) {
      thing.parentId = parent.id;
      thing.transform.position.y = parent.transform.position.y + height;
    }
  }
}
