/*
 * Keeps one focus, an entity or a door near the player, and acts on it when asked or tapped. An
 * update picks the focus and publishes it to the UI store; interact refreshes it and runs the
 * matching action. Sitting, standing, screens, portals and doors are first offered to the live
 * world and done locally only if it declines. Entities and walls are indexed in the constructor,
 * so a changed document needs a new instance.
 */
import '@babylonjs/core/Culling/ray.js';
import { PointerEventTypes, type PointerInfo } from '@babylonjs/core/Events/pointerEvents.js';
import type { Observer } from '@babylonjs/core/Misc/observable.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import { isWayClear } from '#rules/office/space/clear-way.ts';
import { CollisionWorld } from '#rules/office/space/collision-world.ts';
import { Interactable } from '#rules/office/space/interactable.ts';
import {
  distanceToFootprint,
  SEAT_REACH_M,
  seatAnchor,
  seatHeight,
} from '#rules/office/space/seat-anchors.ts';
import { builtWalls, wallColliders } from '#rules/office/space/wall-layout.ts';
import type { WorldDocument, WorldEntity } from '#rules/office/world-document.ts';
import { tagsOf } from '#world/scene/office/mesh-tags.ts';
import type { SlidingDoors } from '#world/scene/office/sliding-doors.ts';
import { DOOR_FOCUS_PREFIX } from '#world/state/anchor-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { LocalPlayer } from './player/local-player.ts';
import { PRIMARY_BUTTON } from './pointer.ts';

type SharedAction = 'player.sit' | 'player.stand' | 'screen.activate' | 'portal.use' | 'door.open';

/** True when the live world took the action over: then its answer carries it out, not we. */
export type SharedInteraction = (entityId: string | undefined, action: SharedAction) => boolean;

type Player = Pick<LocalPlayer, 'position' | 'floorId' | 'seated' | 'sit' | 'stand'>;
type Doors = Pick<SlidingDoors, 'nearest' | 'open'>;

/**
 * For everything except seats, which have a shorter reach of their own, and doors, which the door
 * system finds.
 */
const REACH_M = 2.8;

/** Finds the thing within the player's reach and uses it. Made anew for each state of the office. */
export class InteractionSystem {
  readonly #player: Player;
  readonly #doors: Doors;
  readonly #world: WorldDocument;
  readonly #teleportToSpawnPoint: (spawnId: string) => void;
  readonly #shared: SharedInteraction;
  readonly #hasSitter: (seat: WorldEntity) => boolean;
  /**
   * Keeps the order of the document, on which the choice between equally near things relies.
   */
  readonly #interactables = new Map<string, Interactable>();
  /**
   * Holds walls only, so furniture never makes a seat count as walled off.
   */
  readonly #walls = new CollisionWorld();
  readonly #taps: Observer<PointerInfo>;
  /**
   * An entity's id, or a door's id behind DOOR_FOCUS_PREFIX, or null when nothing is near.
   */
  #focused: string | null = null;

  constructor(
    scene: Scene,
    player: Player,
    doors: Doors,
    world: WorldDocument,
    teleportToSpawnPoint: (spawnId: string) => void,
    shared: SharedInteraction = () => false,
    hasSitter: (seat: WorldEntity) => boolean = () => false,
  ) {
    this.#player = player;
    this.#doors = doors;
    this.#world = world;
    this.#teleportToSpawnPoint = teleportToSpawnPoint;
    this.#shared = shared;
    this.#hasSitter = hasSitter;
    for (const entity of world.entities) {
      // Plain decoration never enters the map, so it costs nothing in the search on each update.
      if (entity.interactions.length === 0) continue;
      this.#interactables.set(entity.id, new Interactable(entity, () => this.#use(entity)));
    }
    for (const collider of builtWalls(world).flatMap(wallColliders)) this.#walls.add(collider);
    this.#taps = scene.onPointerObservable.add(
      (pointer) => this.#tap(pointer),
      PointerEventTypes.POINTERTAP,
    );
  }

  get focused(): string | null {
    return this.#focused;
  }

  update(): void {
    // The seat keeps the focus while it is in use, wherever the player's position is put.
    if (this.#player.seated) return;
    // Any entity in reach goes before a door, even a nearer one.
    const focus = this.#nearestEntityId() ?? this.#doorFocus();
    // Without this the store would be written, and its subscribers woken, on each update.
    if (focus === this.#focused) return;
    // The getter looks up whatever #focused holds, so the old one must leave before the assignment
    // and the new one gain focus after it.
    this.#focusedInteractable?.leave();
    this.#focused = focus;
    this.#focusedInteractable?.focus();
    worldUiStore.setState({ interactionId: focus });
  }

  interact(): void {
    if (this.#player.seated) {
      // Standing up needs no target, so no entity id is sent.
      if (!this.#shared(undefined, 'player.stand')) this.#player.stand();
      return;
    }
    // The player may have moved since the last update, and the action must fit where they are now.
    this.update();
    const interactable = this.#focusedInteractable;
    if (interactable) interactable.interact();
    else if (this.#focused) this.#openDoor(this.#focused.slice(DOOR_FOCUS_PREFIX.length));
  }

  dispose(): void {
    // The scene can outlive this instance, and its taps would otherwise still be answered here.
    this.#taps.remove();
    this.#interactables.clear();
    this.#focused = null;
  }

  get #focusedInteractable(): Interactable | undefined {
    return this.#focused === null ? undefined : this.#interactables.get(this.#focused);
  }

  /** Of two that are equally near, the earlier in the document. */
  #nearestEntityId(): string | undefined {
    let nearestId: string | undefined;
    // Starts at the reach, so one strict comparison covers both limits: a thing at exactly 2.8 m
    // is out, and an equally near later one does not replace the first.
    let least = REACH_M;
    for (const { definition } of this.#interactables.values()) {
      const distance = this.#distanceTo(definition);
      if (distance >= least) continue;
      least = distance;
      nearestId = definition.id;
    }
    return nearestId;
  }

  #distanceTo(entity: WorldEntity): number {
    const { position, floorId } = this.#player;
    // Infinity is never below the limit, so it rules an entity out without a separate case.
    if (!entity.visible || entity.floorId !== floorId) return Infinity;
    if (!entity.interactions.includes('sit')) {
      return planarDistance(position, entity.transform.position);
    }
    // To the seat's edge rather than its centre, so a wide sofa is in reach from either end.
    const distance = distanceToFootprint(position, entity, assetRegistry.get(entity.assetId));
    const isOffered =
      distance <= SEAT_REACH_M && !this.#hasSitter(entity) && !this.#isBehindWall(entity);
    return isOffered ? distance : Infinity;
  }

  #isBehindWall(seat: WorldEntity): boolean {
    const floor = this.#world.floors.find(({ id }) => id === seat.floorId);
    const { position } = seatAnchor(seat, assetRegistry.get(seat.assetId));
    // Checks the way to the point where the player would sit. A seat whose floor is not in the
    // document counts as blocked.
    return !floor || !isWayClear(this.#walls, floor, this.#player.position, position);
  }

  #doorFocus(): string | null {
    const door = this.#doors.nearest(this.#player.position, this.#player.floorId);
    return door ? DOOR_FOCUS_PREFIX + door.id : null;
  }

  /**
   * One use does one thing, by this order of preference: an entity with both a seat and a screen
   * is sat on.
   */
  #use(entity: WorldEntity): void {
    const { id, interactions } = entity;
    if (interactions.includes('sit')) this.#sitOn(entity);
    else if (interactions.includes('profile')) worldUiStore.getState().setModal('profile', id);
    else if (interactions.includes('screen')) this.#openScreen(id);
    else if (interactions.includes('portal')) this.#enterPortal(id);
  }

  #sitOn(seat: WorldEntity): void {
    // When the live world takes over, its answer seats the player, so nothing may move here yet.
    if (this.#shared(seat.id, 'player.sit')) return;
    const asset = assetRegistry.get(seat.assetId);
    const { position, yaw } = seatAnchor(seat, asset);
    this.#player.sit(position, yaw, seatHeight(seat, asset));
  }

  #openScreen(id: string): void {
    if (!this.#shared(id, 'screen.activate')) worldUiStore.getState().setModal('screen', id);
  }

  #enterPortal(id: string): void {
    if (this.#shared(id, 'portal.use')) return;
    const portal = this.#world.portals.find(({ entityId }) => entityId === id);
    // A portal entity without an entry in the document does nothing.
    if (portal) this.#teleportToSpawnPoint(portal.targetSpawnId);
  }

  #openDoor(id: string): void {
    if (!this.#shared(id, 'door.open')) this.#doors.open(id);
  }

  /**
   * Taps are ignored while building or while a modal is open. Tapping the focused seat while
   * sitting on it stands the player up, since the focus stays there.
   */
  #tap(pointer: PointerInfo): void {
    const { builder, modal } = worldUiStore.getState();
    if (builder || modal || pointer.event.button !== PRIMARY_BUTTON) return;
    if (tagsOf(pointer.pickInfo?.pickedMesh).entityId === this.#focused) this.interact();
  }
}
