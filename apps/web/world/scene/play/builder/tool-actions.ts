/*
 * Translates a point of the page into a point on the edited floor, and from there into a ghost or
 * a command, according to the tool. Ghosts and commands share `aim`, so both work from the same
 * snapped point. What a command creates or changes is mostly selected at once by the id it
 * returns. Settings are read from the stores at each call, so a change in mid-drag counts from the
 * next one.
 */
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import type { OfficeCommands, OfficeSelection } from '#rules/office/editing/office-commands.ts';
import { lockToAxis, snapToGrid } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';
import type { FloorPicker } from '#world/scene/play/floor-picker.ts';
import type { PagePoint } from '#world/scene/play/pointer.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { floorGhost, type Ghost, objectGhost, roomGhost, wallGhost } from './ghosts.ts';

/** What the pointer means in the office. */
export interface Aim {
  /** Snapped, at the elevation of the edited floor. */
  point: Vec3;
  /**
   * The floor that a command applies to, which `aim` may have chosen as a fallback.
   */
  floorId: string;
  /** The object that is offered to stand on. */
  surfaceId?: string;
}

/** What the tool in hand shows and does at a point of the page. A refused command throws. */
export class ToolActions {
  readonly #picker: FloorPicker;
  readonly #commands: OfficeCommands;
  readonly #select: (selection: OfficeSelection | null) => void;

  constructor(
    picker: FloorPicker,
    commands: OfficeCommands,
    select: (selection: OfficeSelection | null) => void,
  ) {
    this.#picker = picker;
    this.#commands = commands;
    this.#select = select;
  }

  /** With an asset that can stand on things, the pointer means the desk it is on, not the floor behind. */
  aim({ clientX, clientY }: PagePoint, assetId: string | null = null): Aim | undefined {
    const { floors } = this.#commands.document.current;
    const { floorId } = worldUiStore.getState().location;
    // An id that is not in the document falls back to the first floor; only an office without
    // floors gives no aim.
    const floor = floors.find(({ id }) => id === floorId) ?? floors[0];
    if (!floor) return undefined;

    const seeksSurface = assetId !== null && assetRegistry.get(assetId)?.placement.surface;
    // Other assets skip the pick and aim at the floor's plane, so furniture in the way does not
    // catch the pointer.
    const hit = seeksSurface ? this.#picker.pick(clientX, clientY) : undefined;
    const surfaceId = tagsOf(hit?.pickedMesh).entityId;
    // Only a hit on an entity counts as a surface. A wall or a miss falls back to the floor's
    // plane.
    const spot = surfaceId
      ? hit?.pickedPoint
      : this.#picker.toFloor(clientX, clientY, floor.elevation);
    // There may be no point at all, for instance when the pointer is above the horizon.
    if (!spot) return undefined;
    const { gridSize, snap } = builderToolStore.getState();
    // The height stays the floor's even over a desk; `surfaceId` is what tells the command about
    // the desk.
    const point = snapToGrid({ x: spot.x, y: floor.elevation, z: spot.z }, gridSize, snap);
    return { point, floorId: floor.id, surfaceId };
  }

  ghostOfObject(at: PagePoint, assetId: string): Ghost | undefined {
    const asset = assetRegistry.get(assetId);
    const aim = this.aim(at, assetId);
    if (!asset || !aim) return undefined;
    const { point, floorId, surfaceId } = aim;
    const yaw = builderToolStore.getState().placementRotation;
    // The same arguments as in `place`, so the ghost answers for the very placement that a click
    // would ask for.
    return objectGhost(asset, this.#commands.placement(assetId, point, floorId, yaw, surfaceId));
  }

  ghostOfShape(start: Vec3, at: PagePoint): Ghost | undefined {
    const end = this.aim(at)?.point;
    if (!end) return undefined;
    const { tool, wallAxis } = builderToolStore.getState();
    if (tool === 'floor') return floorGhost(start, end);
    if (tool === 'room') return roomGhost(start, end);
    // Whatever is neither floor nor room is drawn as a wall. `draw` locks the end in the same way,
    // so the wall lands where its ghost lay.
    return wallGhost(start, lockToAxis(start, end, wallAxis));
  }

  draw(start: Vec3, at: PagePoint): void {
    const aim = this.aim(at);
    // A drag that ends where there is no floor point builds nothing and raises no error.
    if (!aim) return;
    const { point, floorId } = aim;
    const { tool, floorMode, roomOptions, wallAxis } = builderToolStore.getState();
    if (tool === 'floor') {
      // Shaping the floor leaves the selection alone, unlike the two branches below.
      this.#commands.editFloorShape(floorId, floorMode, start, point);
    } else if (tool === 'room') {
      this.#select({ kind: 'room', id: this.#commands.room(start, point, floorId, roomOptions) });
    } else {
      const end = lockToAxis(start, point, wallAxis);
      // Both kinds of wall share this branch and differ in the material alone.
      const material = tool === 'glass' ? 'glass' : 'plaster';
      this.#select({ kind: 'wall', id: this.#commands.wall(start, end, floorId, material) });
    }
  }

  click(at: PagePoint): void {
    const { tool, assetId } = builderToolStore.getState();
    // With `place` but no asset in hand, a click does nothing, and so it is with the tools that
    // draw.
    if (tool === 'place' && assetId) this.place(at, assetId);
    else if (tool === 'door') this.#insertDoor(at);
    else if (tool === 'select') this.#select(this.#selectionAt(at));
  }

  /**
   * The asset is passed in, so this works whichever tool the store holds; the turn still comes
   * from the store.
   */
  place(at: PagePoint, assetId: string): void {
    const aim = this.aim(at, assetId);
    if (!aim) return;
    const yaw = builderToolStore.getState().placementRotation;
    const id = this.#commands.place(assetId, aim.point, aim.floorId, yaw, aim.surfaceId);
    this.#select({ kind: 'entity', id });
  }

  #insertDoor(at: PagePoint): void {
    const aim = this.aim(at);
    // The id that `door` returns is used as a wall's, so the wall becomes the selection.
    if (aim) this.#select({ kind: 'wall', id: this.#commands.door(aim.point, aim.floorId) });
  }

  #selectionAt({ clientX, clientY }: PagePoint): OfficeSelection | null {
    // Should a mesh carry several tags, the object comes before the wall and the wall before the
    // room. A click on nothing has no tags and gives null, which clears the selection.
    const { entityId, wallId, roomId } = tagsOf(this.#picker.pick(clientX, clientY).pickedMesh);
    if (entityId) return { kind: 'entity', id: entityId };
    if (wallId) return { kind: 'wall', id: wallId };
    return roomId ? { kind: 'room', id: roomId } : null;
  }
}
