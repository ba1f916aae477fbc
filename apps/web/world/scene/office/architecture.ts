/*
 * Turns a world document into storeys and keeps track of the parts that change while someone looks
 * around: walls to lower, ceilings, outlines and the grid. `build` makes floors and walls for the
 * whole document at once, but leaves rooms, signs and trim until a storey is first shown, when
 * `#finish` adds them. Settings are stored as well as applied, so that storeys finished later take
 * them over. `rebuild` is the way to a changed document, since `build` expects an empty builder.
 */
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { Language } from '#contracts/language.ts';
import type { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { builtWalls } from '#rules/office/space/wall-layout.ts';
import type { WorldDocument, WorldRoom, WorldWall } from '#rules/office/world-document.ts';
import { localName } from '#rules/texts/local-name.ts';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import type { SlidingDoors } from './sliding-doors.ts';
import { buildGrid } from './structure/builder-grid.ts';
import { buildFloor } from './structure/floors.ts';
import {
  buildFloorLabel,
  buildNameSign,
  buildRoomOutline,
  buildRoomSurface,
  chosenFloorMaterial,
  type RoomName,
} from './structure/rooms.ts';
import { type BuildingSite, Storey } from './structure/storey.ts';
import { buildWallTrim } from './structure/wall-trim.ts';
import { buildWall, type WallStructure } from './structure/walls.ts';

/** "office" leaves it to the document whether rooms are outlined. */
export type ZoneOutlineMode = 'office' | 'show' | 'hide';

/**
 * Share of the height that is left: a wall of 2.8 shrinks to about 0.9.
 */
const CUTAWAY_SCALE = 0.32;

/** The fixed part of an office: floors, rooms, walls with their doors, signs, the builder's grid. */
export class ArchitectureBuilder {
  readonly #site: BuildingSite;
  readonly #doors: SlidingDoors;
  readonly #storeys = new Map<string, Storey>();
  /** With the document they are built from. Nobody has seen these floors yet. */
  readonly #unfinished = new Map<Storey, WorldDocument>();
  /**
   * Walls of all storeys, finished or not.
   */
  #structures: WallStructure[] = [];
  /** What the cutaway lowers. */
  #lowered: TransformNode[] = [];
  #ceilings: AbstractMesh[] = [];
  #zoneLines: Mesh[] = [];
  /**
   * Keeps the document and step it was drawn with, so that a change of floor can draw it again.
   */
  #grid: { lines: Mesh; world: WorldDocument; step: number } | undefined;
  /**
   * The document's own wish, read by `build` and used in the mode "office".
   */
  #officeZones = false;

  // These survive a rebuild.
  #language: Language = 'en';
  #cutaway = true;
  #zoneMode: ZoneOutlineMode = 'office';
  /**
   * Undefined shows all storeys.
   */
  #viewedFloorId: string | undefined;

  constructor(
    scene: Scene,
    materials: MaterialLibrary,
    collision: CollisionWorld,
    doors: SlidingDoors,
  ) {
    this.#site = { scene, materials, collision };
    this.#doors = doors;
  }

  /**
   * `clear` puts a new array in place, so a list fetched before a rebuild still holds the old
   * walls.
   */
  get structures(): readonly WallStructure[] {
    return this.#structures;
  }

  /** True when it changed: signs and labels follow with the next `rebuild`. */
  setLanguage(language: Language): boolean {
    const isNew = language !== this.#language;
    this.#language = language;
    return isNew;
  }

  roomName(room: WorldRoom): string {
    return localName(this.#language, room);
  }

  /** Of floors that are not viewed only what blocks the way, and the walls: the rest costs more. */
  build(world: WorldDocument): void {
    const floorMaterial = chosenFloorMaterial(world.metadata) ?? 'floor';
    // Storeys come before walls, because `#storeyOf` throws for a wall whose floor is not in the
    // map yet.
    for (const floor of world.floors) {
      const storey = new Storey(floor, this.#site);
      this.#storeys.set(floor.id, storey);
      this.#unfinished.set(storey, world);
      this.#ceilings.push(...buildFloor(storey, floor, floorMaterial));
    }
    for (const wall of builtWalls(world)) {
      const room = world.rooms.find(({ id }) => id === wall.roomId);
      this.#structures.push(buildWall(this.#storeyOf(wall), wall, room, this.#doors));
    }
    // Has to be set before the storeys are shown: `#finish` applies the outline mode and reads
    // this.
    this.#officeZones = world.metadata.zoneOutlines === true;
    this.#showViewedFloor();
  }

  rebuild(world: WorldDocument): void {
    // Collected first, because `clear` forgets the storeys that know their signs. A sign in use
    // again has meshes after `build` and stays. Storeys that are out of view have no signs yet, so
    // theirs are disposed and painted anew later.
    const signs = [...this.#storeys.values()].flatMap((storey) => storey.paintedSigns());
    this.clear();
    this.build(world);
    // Of rooms that are gone, or have another name.
    for (const sign of signs) if (sign.getBindedMeshes().length === 0) sign.dispose(false, true);
  }

  /**
   * The mode is kept for outlines that do not exist yet; `#finish` calls this again once it has
   * added some.
   */
  setZoneOutlines(mode: ZoneOutlineMode): void {
    this.#zoneMode = mode;
    const isShown = mode === 'show' || (mode === 'office' && this.#officeZones);
    for (const line of this.#zoneLines) line.setEnabled(isShown);
  }

  /**
   * Lowers the solid walls that stand between the isometric camera and their rooms. Cheap enough
   * to call every frame.
   */
  setCutaway(on: boolean): void {
    if (on === this.#cutaway) return;
    this.#cutaway = on;
    this.#lowerWalls();
  }

  setCeilingsVisible(on: boolean): void {
    for (const ceiling of this.#ceilings) {
      // Asks for the ceiling's own flag, without its parents. Under a hidden storey the full
      // answer would be false each time, and the flag would be set again on every call.
      if (ceiling.isEnabled(false) !== on) ceiling.setEnabled(on);
    }
  }

  /**
   * Hides the floors above and below this one, which would cover it or cost draw calls unseen.
   * Without a floor, all are shown. Cheap enough to call every frame.
   */
  setViewedFloor(floorId: string | undefined): void {
    if (floorId === this.#viewedFloorId) return;
    this.#viewedFloorId = floorId;
    this.#showViewedFloor();
    // The grid belongs to one floor and has to move along.
    if (this.#grid) this.setGrid(true, this.#grid.world, this.#grid.step);
  }

  /** On the viewed floor, else on the document's first. */
  setGrid(on: boolean, world: WorldDocument, step: number): void {
    // Removed in any case, so that switching on twice leaves a single grid. A document without
    // floors gets none.
    this.#removeGrid();
    const floor = world.floors.find(({ id }) => id === this.#viewedFloorId) ?? world.floors[0];
    if (on && floor) this.#grid = { lines: buildGrid(this.#site.scene, floor, step), world, step };
  }

  /**
   * Empties the lists without disposing of their meshes, which is left to the storeys. Language,
   * cutaway, outline mode and viewed floor stay as they are.
   */
  clear(): void {
    this.#removeGrid();
    this.#doors.clear();
    for (const storey of this.#storeys.values()) storey.dispose();
    this.#storeys.clear();
    this.#unfinished.clear();
    this.#structures = [];
    this.#lowered = [];
    this.#ceilings = [];
    this.#zoneLines = [];
  }

  dispose(): void {
    this.clear();
  }

  #finish(storey: Storey): void {
    const world = this.#unfinished.get(storey);
    if (!world) return;
    // Taken out at once, so a storey is completed one time and later visits end at the check
    // above.
    this.#unfinished.delete(storey);
    for (const room of world.rooms) {
      if (room.floorId === storey.floorId) this.#buildRoom(storey, room, world.walls);
    }
    this.#finishWalls(storey);
    // The new outlines and walls start out enabled and at full height; these two calls bring them
    // in line with the present settings.
    this.setZoneOutlines(this.#zoneMode);
    this.#lowerWalls();
  }

  #buildRoom(storey: Storey, room: WorldRoom, walls: readonly WorldWall[]): void {
    const name: RoomName = {
      text: this.roomName(room),
      direction: this.#language === 'ar' ? 'rtl' : 'ltr',
    };
    buildRoomSurface(storey, room);
    const outline = buildRoomOutline(storey, room);
    if (outline) this.#zoneLines.push(outline);
    const { nameSign, floorLabel } = room.metadata;
    // Only an explicit `false` leaves a sign or label out; a missing entry means that it is
    // wanted.
    if (room.enclosed && nameSign !== false) buildNameSign(storey, room, name, walls);
    if (!room.enclosed && floorLabel !== false) buildFloorLabel(storey, room, name);
  }

  #finishWalls(storey: Storey): void {
    const walls = this.#structures.filter(
      ({ definition }) => definition.floorId === storey.floorId,
    );
    // Trim is built as one node per group. Walls that shrink need a trim of their own, or it would
    // stay up at full height or pull down the trim of the standing walls.
    const lowered = walls.filter(isLoweredByCutaway);
    const standing = walls.filter((wall) => !isLoweredByCutaway(wall));
    const trim = (group: WallStructure[]) =>
      buildWallTrim(
        storey,
        group.map(({ definition }) => definition),
      );
    trim(standing);
    this.#lowered.push(trim(lowered), ...lowered.map(({ root }) => root));
  }

  #lowerWalls(): void {
    for (const node of this.#lowered) node.scaling.y = this.#cutaway ? CUTAWAY_SCALE : 1;
    // Ceilings would cover the rooms that the cutaway opens, so they show only while it is off.
    this.setCeilingsVisible(!this.#cutaway);
  }

  #storeyOf({ id, floorId }: WorldWall): Storey {
    const storey = this.#storeys.get(floorId);
    if (!storey) throw new Error(`${id}: unknown floor ${floorId}`);
    return storey;
  }

  #showViewedFloor(): void {
    // An id that no storey has counts like no id at all, and everything is shown.
    const viewed =
      this.#viewedFloorId === undefined ? undefined : this.#storeys.get(this.#viewedFloorId);
    for (const storey of this.#storeys.values()) {
      // Compared by height and not by id, so that floors at the same level in other buildings show
      // together.
      const isShown = !viewed || storey.elevation === viewed.elevation;
      storey.root.setEnabled(isShown);
      if (isShown) this.#finish(storey);
    }
  }

  #removeGrid(): void {
    this.#grid?.lines.dispose();
    this.#grid = undefined;
  }
}

/**
 * Glass stays at full height, as the room can be seen through it.
 */
function isLoweredByCutaway({ front, definition }: WallStructure): boolean {
  return front && definition.material !== 'glass';
}
