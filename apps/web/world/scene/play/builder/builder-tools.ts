/*
 * Joins the mouse in build mode to the office's commands and keeps the gizmo, the outline and the
 * preview in step with them. Tool, grid and selection live in `builderToolStore`, so a change to
 * them reaches `#follow` whoever made it. A selection passes through `select`, which writes the
 * store, outlines the meshes, places the gizmo and gives the UI a copy. A finished drag comes back
 * as a moved scene node and becomes a transform command, or is undone by a sync. `refresh` belongs
 * after the scene's own update, because meshes and roots are looked up there by id.
 */
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { usePreferences } from '#core/preferences/preferences.ts';
import { findById, isWallMounted } from '#rules/office/editing/entities.ts';
import type { OfficeCommands, OfficeSelection } from '#rules/office/editing/office-commands.ts';
import { planarDistance, snapRightAngle, snapToGrid } from '#rules/office/geometry/plane.ts';
import { deepCopy } from '#rules/office/plain-data.ts';
import type { Vec3, WorldEntity } from '#rules/office/world-document.ts';
import {
  type BuilderTool,
  type BuilderToolState,
  builderToolStore,
} from '#world/builder/tool-settings.ts';
import type { EntityManager } from '#world/scene/office/entity-manager.ts';
import { FloorPicker } from '#world/scene/play/floor-picker.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { BuilderGestures, isDrawingTool } from './builder-gestures.ts';
import { MoveGizmo } from './move-gizmo.ts';
import { PlacementPreview } from './placement-preview.ts';
import { refusalText } from './refusal-text.ts';
import { SelectionOutline } from './selection-outline.ts';
import { ToolActions } from './tool-actions.ts';

export type GizmoMode = 'position' | 'rotation';

type Entities = Pick<EntityManager, 'entities' | 'sync'>;

/**
 * Settings that change the ghost while the pointer stands still, so `#follow` has the preview
 * redrawn when one differs.
 */
const PREVIEW_SETTINGS = ['placementRotation', 'wallAxis', 'floorMode'] as const;
/**
 * A drag that ends closer to its start than this, say 0.0004 m, sends no command.
 */
const LEAST_MOVE_M = 0.001;

/** The mouse side of build mode. Every change goes through the office's commands. */
export class BuilderTools {
  readonly #entities: Entities;
  readonly #commands: OfficeCommands;
  readonly #preview: PlacementPreview;
  readonly #gestures: BuilderGestures;
  readonly #gizmo: MoveGizmo;
  readonly #outline = new SelectionOutline();
  readonly #unsubscribe: () => void;
  #enabled = false;
  #gizmoMode: GizmoMode = 'position';

  constructor(
    scene: Scene,
    canvas: HTMLCanvasElement,
    entities: Entities,
    commands: OfficeCommands,
  ) {
    this.#entities = entities;
    this.#commands = commands;
    this.#preview = new PlacementPreview(scene);
    this.#gizmo = new MoveGizmo(scene, (root) => this.#finishMove(root));
    const picker = new FloorPicker(scene, canvas);
    const actions = new ToolActions(picker, commands, (selection) => this.select(selection));
    // The scene hears the canvas first, so the gizmo has taken a press before the gestures see it.
    this.#gestures = new BuilderGestures(canvas, actions, this.#preview, {
      isListening: () => this.#isListening,
      refuse: (failure) => this.error(failure),
    });
    // The subscription reports later changes only, so the snap setting of this moment is handed
    // over once by hand.
    this.#snapGizmo(builderToolStore.getState());
    this.#unsubscribe = builderToolStore.subscribe((next, last) => this.#follow(next, last));
  }

  setEnabled(on: boolean): void {
    // Set before the rest, because `#placeGizmo` reads it. On switching off, `select(null)`
    // reaches `#placeGizmo` too, which then detaches the gizmo.
    this.#enabled = on;
    this.#gestures.cancel();
    if (on) this.#placeGizmo();
    else this.select(null);
  }

  select(selection: OfficeSelection | null): void {
    // Written first: `#selectedEntity` and `#placeGizmo` read the selection back from the store. A
    // wall or a room stays selected there, but yields no entity, so it gets no outline and no
    // gizmo, and `selected` becomes null.
    builderToolStore.setState({ selection });
    const entity = this.#selectedEntity;
    this.#outline.show((entity && this.#entities.entities.get(entity.id)?.meshes) ?? []);
    this.#placeGizmo();
    // A copy, so that changes to the UI's object do not write into the document.
    worldUiStore.setState({ selected: entity ? deepCopy(entity) : null });
  }

  /** After the scene has followed the document: what is selected may have new meshes, or be gone. */
  refresh(): void {
    const { selection } = builderToolStore.getState();
    // An unchanged selection goes through `select` again on purpose: that is what moves the
    // outline and the gizmo to the new meshes.
    this.select(selection && this.#isInOffice(selection) ? selection : null);
  }

  setTool(tool: BuilderTool, assetId: string | null = null): void {
    // The reason is emptied so that the last tool's refusal does not linger. Without an `assetId`
    // the former asset is dropped as well.
    builderToolStore.setState({ tool, assetId, placementReason: '' });
  }

  /** Objects turn in right angles, by command: there is no gizmo for "rotation". */
  setGizmo(mode: GizmoMode): void {
    this.#gizmoMode = mode;
    this.#placeGizmo();
  }

  transform(id: string, position: Vec3, rotation: Vec3, scale: Vec3): void {
    // A refusal is not caught here. `#finishMove` catches its own, and any other caller has to do
    // the same.
    this.#commands.transform(id, { position, rotation, scale });
  }

  setAccent(colour: string): void {
    this.#outline.setColour(colour);
  }

  /** Whether a drag with the left button is left to the camera. */
  canPan(): boolean {
    const { tool } = builderToolStore.getState();
    // Over the gizmo's handles a press is meant for the gizmo, and with a drawing tool it starts a
    // shape.
    return this.#isListening && !this.#gizmo.isHovered && !isDrawingTool(tool);
  }

  error(failure: unknown): void {
    worldUiStore.getState().notify(refusalText(failure, usePreferences.getState().language));
  }

  dispose(): void {
    this.#enabled = false;
    // Unsubscribed before the parts go, or a later change in the store would reach a disposed
    // gizmo.
    this.#unsubscribe();
    this.#gestures.dispose();
    this.#gizmo.dispose();
    this.#outline.clear();
    this.#preview.dispose();
  }

  get #isListening(): boolean {
    // While the gizmo is dragged, the same pointer must neither draw nor pan; both the gestures
    // and `canPan` ask here.
    return this.#enabled && !this.#gizmo.isDragging;
  }

  get #selectedEntity(): WorldEntity | undefined {
    const { selection } = builderToolStore.getState();
    if (selection?.kind !== 'entity') return undefined;
    // Looked up afresh at each call, so it reflects the latest edit, and an id that has left the
    // document gives undefined.
    return findById(this.#commands.document.current.entities, selection.id);
  }

  #isInOffice({ kind, id }: OfficeSelection): boolean {
    const { entities, walls, rooms } = this.#commands.document.current;
    // The kind chooses the list, so a wall's id is sought among the walls alone.
    return { entity: entities, wall: walls, room: rooms }[kind].some((piece) => piece.id === id);
  }

  #follow(next: BuilderToolState, last: BuilderToolState): void {
    // This runs at every change of the store, even when the preview writes its verdict, so each
    // step first compares the fields it depends on.
    if (next.tool !== last.tool) {
      this.#gestures.cancel();
      this.#placeGizmo();
    }
    if (next.gridSize !== last.gridSize || next.snap !== last.snap) this.#snapGizmo(next);
    // A redraw may write a verdict and so call this method again; none of these keys differs then,
    // and it ends there.
    if (PREVIEW_SETTINGS.some((key) => next[key] !== last[key])) this.#gestures.refreshPreview();
  }

  #snapGizmo({ snap, gridSize }: BuilderToolState): void {
    // Babylon counts these steps from where the drag began. A piece that started off the grid
    // stays off it until `#finishMove` snaps the result.
    this.#gizmo.setSnapDistance(snap ? gridSize : 0);
  }

  #placeGizmo(): void {
    const { tool } = builderToolStore.getState();
    const isWanted = this.#enabled && tool === 'select' && this.#gizmoMode === 'position';
    const entity = isWanted ? this.#selectedEntity : undefined;
    // Undefined detaches the gizmo. Attaching the same root again changes nothing, so this may be
    // called freely.
    this.#gizmo.attach(entity && this.#entities.entities.get(entity.id)?.root);
  }

  /** During the drag only the scene's copy has moved: the document still has where it began. */
  #finishMove({ position: { x, z } }: TransformNode): void {
    const entity = this.#selectedEntity;
    if (!entity) return;
    // Height, turn and scale come from the document, so that a drag changes only x and z, apart
    // from the yaw being squared below.
    const { position, rotation, scale } = entity.transform;
    if (planarDistance(position, { x, z }) < LEAST_MOVE_M) return;
    const { gridSize, snap } = builderToolStore.getState();
    // Walls stand on the grid: a hung piece would be drawn into its own, or through it.
    const place = snapToGrid({ x, y: position.y, z }, gridSize, snap && !isWallMounted(entity));
    try {
      this.transform(entity.id, place, { ...rotation, y: snapRightAngle(rotation.y) }, scale);
    } catch (failure) {
      // The refused command leaves the dragged node where it was dropped, so the entity is synced
      // with the document before the user is told why.
      this.#entities.sync(entity.id);
      this.error(failure);
    }
  }
}
