import type { Node } from '@babylonjs/core/node.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import { logger } from '#core/kit/logger.ts';
import { LiveConnection } from '#core/live/live-connection.ts';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import type { OfficeSelection } from '#rules/office/editing/office-commands.ts';
import type {
  FloorEdge,
  Vec3,
  WorldDocument,
  WorldEntity,
  WorldRoom,
  WorldWall,
} from '#rules/office/world-document.ts';
import type { BuilderTool } from '#world/builder/tool-settings.ts';
import type { GizmoMode } from '#world/scene/play/builder/builder-tools.ts';
import type { CameraMode } from '#world/scene/play/camera/workplace-camera.ts';
import { type UserStatus, worldUiStore } from '#world/state/world-ui-store.ts';
import { OfficeRepository, type ResetMode } from '#world/storage/offices-on-this-device.ts';
import type { SavedWorldSummary } from '#world/storage/saved-worlds.ts';
import type { BuildSurface } from './building/build-mode.ts';
import type { StoredVersion, WorldLibrary } from './building/world-library.ts';
import { Lifetime } from './lifetime.ts';
import { changeCamera } from './movement/camera-modes.ts';
import { messageOf, notifyFailure, safe } from './notices.ts';
import type { AiState, WorldAgent } from './people/agent-records.ts';
import { AiAgents } from './people/ai-agents.ts';
import { decideKnock } from './people/live-requests.ts';
import { setUserStatus } from './people/own-status.ts';
import { Stage } from './stage.ts';
import { unlessStalled } from './start/arrivals.ts';
import { announceStart, chooseOffice, type StartOptions } from './start/choose-office.ts';
import { type OpenOffice, openOffice } from './start/open-office.ts';
import type { StillCapture } from './views/stills.ts';
import type { WorldPiece } from './views/world-piece.ts';
import { createXrAccess, type XrWorldAccess } from './views/xr-access.ts';
import { type XrExperience, XrLink } from './views/xr-link.ts';

/**
 * The 3D office on one canvas: created, started once, disposed. It tells the interface what it
 * sees through `worldUiStore`, `worldAnchorStore` and `builderToolStore`.
 *
 * Until an office is open, commands do nothing and operations with an answer fail.
 */
export class WorldEngine {
  /** For the requests that concern no scene, such as "room.knock". */
  readonly live = new LiveConnection();
  readonly #stage: Stage;
  readonly #lifetime = new Lifetime();
  readonly #repository = new OfficeRepository();
  readonly #agents = new AiAgents();
  readonly #xr = new XrLink();
  #office: OpenOffice | undefined;

  /** Throws where there is no WebGL. */
  constructor(canvas: HTMLCanvasElement) {
    this.#stage = new Stage(canvas);
  }

  /** Never rejects: a failure ends in the store's `error`. */
  async start(world?: WorldDocument, options: StartOptions = {}): Promise<void> {
    const lifetime = this.#lifetime;
    if (lifetime.isOver) return;
    announceStart(options);
    try {
      const chosen = await lifetime.unlessOver(
        unlessStalled(chooseOffice(world, options, this.#repository)),
      );
      this.#office = openOffice(chosen.world, {
        lifetime,
        stage: this.#stage,
        live: this.live,
        repository: this.#repository,
        agents: this.#agents,
        xr: this.#xr,
        studio: options.studio,
      });
      await this.#office.load(chosen);
    } catch (failure) {
      if (lifetime.isOver) return;
      logger.error('World could not start', failure);
      // The others would see somebody who never moves.
      this.leaveLive();
      worldUiStore.setState({
        error: messageOf(failure, 'World could not load.'),
        errorCause: failure,
      });
    }
  }

  /** At any moment, and more than once. */
  dispose(): void {
    if (this.#lifetime.isOver) return;
    this.#xr.dispose();
    this.#lifetime.end();
    this.#office = undefined;
    this.#stage.dispose();
  }

  getWorld(): WorldDocument | undefined {
    return this.#office?.systems.world;
  }

  /** Runs the operation; what it throws becomes a notice. */
  safe(operation: () => void): void {
    safe(operation);
  }

  // Moving and looking. A refusal becomes a notice.

  /** At once, beside the position. */
  goTo(position: Vec3, floorId: string): void {
    this.#office?.movement.goTo(position, floorId);
  }

  /** Walks to a spot beside the position; false when that is on another floor. */
  walkTo(position: Vec3, floorId: string): boolean {
    return this.#office?.movement.walkTo(position, floorId) ?? false;
  }

  navigateToPoint(point: Vec3): void {
    this.#office?.movement.navigateToPoint(point);
  }

  navigateToRoom(roomId: string): void {
    this.#office?.movement.navigateToRoom(roomId);
  }

  navigateToSpawnPoint(spawnPointId: string): void {
    this.#office?.movement.navigateToSpawnPoint(spawnPointId);
  }

  teleportToRoom(roomId: string): void {
    this.#office?.movement.teleportToRoom(roomId);
  }

  teleportToSpawnPoint(spawnPointId: string): void {
    this.#office?.movement.teleportToSpawnPoint(spawnPointId);
  }

  clearPath(): void {
    this.#office?.movement.clearPath();
  }

  /** Uses what the player faces, or stands up. */
  interact(): void {
    this.#office?.interactions.current.interact();
  }

  /** Without a mode, the next one. */
  changeCamera(mode?: CameraMode): void {
    changeCamera(mode);
  }

  centerCamera(): void {
    this.#office?.systems.camera.center();
  }

  resetCamera(): void {
    this.#office?.systems.camera.reset();
  }

  // The live office

  async joinLive(
    org: string,
    worldId: string,
    appearance: AvatarAppearance = { presetId: 'business' },
    guestToken?: string,
  ): Promise<void> {
    await this.#opened.joinLive({ org, worldId, appearance, guestToken });
  }

  leaveLive(): void {
    this.#office?.presence.leave();
  }

  /** From a layout of one's own, back to the others. A failure becomes a notice. */
  returnToCompany(): void {
    this.#opened.returnToCompany().catch(notifyFailure);
  }

  retryLive(): void {
    this.live.retry();
  }

  decideKnock(knockId: string, accept: boolean): void {
    decideKnock(this.live, knockId, accept);
  }

  setUserStatus(status: UserStatus): void {
    setUserStatus(this.live, status);
  }

  /** May come before the office or the join; the agents appear as soon as they can. */
  setAiAgents(roster: readonly WorldAgent[]): void {
    this.#agents.setRoster(roster);
  }

  setAiState(agentId: string, state: AiState): void {
    this.#agents.setState(agentId, state);
  }

  // The own look

  getAppearance(): CharacterRecipe {
    return this.#opened.appearance.current();
  }

  /** Tries it on; nothing is stored and nobody else sees it. */
  async setLocalAppearance(recipe: CharacterRecipe): Promise<void> {
    await this.#opened.appearance.wear(recipe);
  }

  async saveAppearance(recipe: CharacterRecipe): Promise<void> {
    await this.#opened.saveAppearance(recipe);
  }

  // Build mode, saving and publishing

  /** A failure becomes a notice. */
  setBuilder(on: boolean): void {
    this.#switchBuilder(on).catch(notifyFailure);
  }

  /** False while an earlier switch or an edit is still under way. */
  async buildMode(on: boolean, surface: BuildSurface): Promise<boolean> {
    return this.#opened.buildMode.switch(on, surface);
  }

  async setXrBuilding(on: boolean): Promise<boolean> {
    return this.#opened.buildMode.setXrBuilding(on);
  }

  /** Until every edit has reached the scene; rejects when the last one could not. */
  async awaitSync(): Promise<void> {
    await this.#opened.sync.settled();
  }

  async save(autosave = false): Promise<void> {
    await this.#opened.drafts.save(autosave);
  }

  /** Stores the draft on the device without a notice; it still counts as unsaved. */
  async keepDraft(): Promise<void> {
    await this.#opened.drafts.putAside();
  }

  /** False when the company still uses places that would go: see the store's `officeConflicts`. */
  async publish(confirm = false): Promise<boolean> {
    return this.#opened.publishing.publish(confirm);
  }

  // Editing. A refusal becomes a notice.

  setBuildTool(tool: BuilderTool, assetId?: string): void {
    this.#edit(({ systems }) => systems.builder.setTool(tool, assetId));
  }

  selectObject(selection: OfficeSelection | null): void {
    this.#edit(({ systems }) => systems.builder.select(selection));
  }

  /** Selects a piece of furniture and brings it into view, from another floor too. */
  showObject(entityId: string): void {
    this.#edit(({ selection }) => selection.show(entityId));
  }

  setGizmo(mode: GizmoMode): void {
    this.#office?.systems.builder.setGizmo(mode);
  }

  /** The one edit whose refusal reaches the caller. */
  async placeAsset(assetId: string, position: Vec3, rotation = 0): Promise<void> {
    await this.#opened.selection.place(assetId, position, rotation);
  }

  deleteSelection(): void {
    this.#edit(({ selection }) => selection.remove());
  }

  duplicateSelection(): void {
    this.#edit(({ selection }) => selection.duplicate());
  }

  rotateSelection(): void {
    this.#edit(({ selection }) => selection.rotate());
  }

  setSelectionDirection(degrees: number): void {
    this.#edit(({ selection }) => selection.setDirection(degrees));
  }

  transformEntity(entityId: string, position: Vec3, rotation: Vec3, scale: Vec3): void {
    this.#edit(({ systems }) => systems.builder.transform(entityId, position, rotation, scale));
  }

  updateEntity(entityId: string, fields: Partial<WorldEntity>): void {
    this.#edit(({ selection }) => selection.updateEntity(entityId, fields));
  }

  updateWall(wallId: string, fields: Partial<WorldWall>): void {
    this.#edit(({ commands }) => commands.updateWall(wallId, fields));
  }

  updateRoom(roomId: string, fields: Partial<WorldRoom>): void {
    this.#edit(({ commands }) => commands.updateRoom(roomId, fields));
  }

  setFloorEdge(edge: FloorEdge): void {
    this.#edit(({ edits }) => edits.setFloorEdge(edge));
  }

  resetFloorShape(): void {
    this.#edit(({ edits }) => edits.resetFloorShape());
  }

  updateLighting(light: { ambient?: number; sun?: number }): void {
    this.#edit(({ edits }) => edits.updateLighting(light));
  }

  /** Fields of the document's `metadata`; an empty value removes its field. */
  updateWorldLook(fields: Record<string, unknown>): void {
    this.#edit(({ edits }) => edits.updateLook(fields));
  }

  /** Where the camera looks becomes the place at which people arrive, facing `yaw` degrees. */
  setEntryPoint(yaw: number): void {
    this.#edit(({ edits }) => edits.setEntryPoint(yaw));
  }

  showEntryPoint(): void {
    this.#edit(({ movement }) => movement.showEntrance());
  }

  restoreDraft(draft: WorldDocument): void {
    this.#edit(({ edits }) => edits.restoreDraft(draft));
  }

  undo(): void {
    this.#office?.commands.document.history.undo();
  }

  redo(): void {
    this.#office?.commands.document.history.redo();
  }

  // The offices kept on this device

  listWorlds(): Promise<SavedWorldSummary[]> {
    return this.#repository.listWorlds();
  }

  listVersions(): Promise<StoredVersion[]> {
    return this.#inLibrary((library) => library.listVersions());
  }

  restoreVersion(version: number): Promise<void> {
    return this.#inLibrary((library) => library.restoreVersion(version));
  }

  /** Downloads the shown office; a failure becomes a notice. */
  exportWorld(): void {
    this.#inLibrary(async (library) => library.exportWorld()).catch(notifyFailure);
  }

  importWorld(text: string): Promise<void> {
    return this.#inLibrary((library) => library.importWorld(text));
  }

  openSavedWorld(worldId: string, build = false): Promise<void> {
    return this.#inLibrary((library) => library.openSavedWorld(worldId, build));
  }

  saveWorldCopy(name: string): Promise<void> {
    return this.#inLibrary((library) => library.saveWorldCopy(name));
  }

  resetWorld(mode: ResetMode = 'initial'): Promise<void> {
    return this.#inLibrary((library) => library.resetWorld(mode));
  }

  loadDraft(): Promise<void> {
    return this.#inLibrary((library) => library.loadDraft());
  }

  createOffice(templateId: string, name: string): Promise<void> {
    return this.#inLibrary((library) => library.createOffice(templateId, name));
  }

  // Stills and the headset

  /** "current", "front", "top", or any other name for the three-quarter view. */
  async captureStill(preset: string, width: number): Promise<StillCapture> {
    return this.#opened.captureStill(preset, width);
  }

  /** Shows the whole first floor without the player, for the rest of the engine's life. */
  previewFrame(): void {
    this.#office?.framing.preview();
  }

  get presentingXr(): boolean {
    return this.#xr.presenting !== undefined;
  }

  prepareScene(): Scene {
    return this.#stage.prepareScene().scene;
  }

  /** May come before `start`. An experience attached earlier is disposed. */
  attachXr(experience: XrExperience): XrWorldAccess {
    this.#xr.attach(experience);
    return createXrAccess({
      stage: this.#stage,
      live: this.live,
      agents: this.#agents,
      xr: this.#xr,
      office: () => this.#office,
    });
  }

  detachXr(experience: XrExperience): void {
    if (!this.#xr.detach(experience)) return;
    this.#office?.quality.apply();
    this.#office?.framing.returnToDesktop();
  }

  pieceOf(mesh: Node): WorldPiece | null {
    return this.#office?.pieceOf(mesh) ?? null;
  }

  /** What was typed last may still be on its way into the scene. */
  async #switchBuilder(on: boolean): Promise<void> {
    await Promise.allSettled([this.#opened.sync.settled()]);
    await this.buildMode(on, 'desktop');
  }

  get #opened(): OpenOffice {
    if (!this.#office) throw new Error('The office is not open.');
    return this.#office;
  }

  #edit(change: (office: OpenOffice) => void): void {
    const office = this.#office;
    if (office) safe(() => change(office));
  }

  async #inLibrary<Answer>(use: (library: WorldLibrary) => Promise<Answer>): Promise<Answer> {
    return use(await this.#opened.loadLibrary());
  }
}
