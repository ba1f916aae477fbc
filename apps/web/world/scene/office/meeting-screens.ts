/*
 * Keeps the wall displays in step with the meeting by polling two stores instead of subscribing to
 * them. Each pass picks the first peer who shares, works out which displays may show it, releases
 * bindings that no longer fit and then binds the displays that lack one. A binding swaps the
 * display's material and keeps the function that puts the old one back, so every change to a
 * display goes through that pair.
 */
import { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { useLiveStore } from '#core/live/live-store.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import type { LoadedEntities } from './entity-instance.ts';
import { showsMeetingScreen } from './meeting-screen-rules.ts';
import { DISPLAY_MESH_SUFFIX, tagsOf } from './mesh-tags.ts';
import { type ScreenShares, ScreenShareTexture } from './screen-share-texture.ts';

interface Binding {
  /**
   * Who shares and at which revision; a binding whose signature differs from the current one is
   * replaced.
   */
  signature: string;
  undo(): void;
}

const PASS_EVERY_S = 0.2;

/** Puts the screen that somebody shares in a meeting on the wall screens of that meeting's room. */
export class MeetingScreens {
  readonly #scene: Scene;
  readonly #objects: { readonly entities: LoadedEntities };
  readonly #world: { readonly worldId: string };
  readonly #shares: ScreenShares;
  readonly #bindings = new Map<AbstractMesh, Binding>();
  #elapsed = 0;

  constructor(
    scene: Scene,
    objects: { readonly entities: LoadedEntities },
    world: { readonly worldId: string },
    shares: ScreenShares,
  ) {
    this.#scene = scene;
    this.#objects = objects;
    this.#world = world;
    this.#shares = shares;
  }

  update(dt: number): void {
    this.#elapsed += dt;
    if (this.#elapsed < PASS_EVERY_S) return;
    // Reset to zero, with any excess dropped, so passes are at least 0.2 s of added-up time apart.
    // With a `dt` of 0.1, every second update does the work.
    this.#elapsed = 0;

    const { peers, revision } = communicationsPanelStore.getState();
    const sharer = peers.find((peer) => peer.screen);
    if (!sharer) {
      this.dispose();
      return;
    }
    // The revision is part of it, so that a restarted share gets a fresh video element.
    const signature = `${sharer.identity}:${revision}`;
    const wanted = this.#wantedDisplays();
    // Releasing comes before binding. An outdated display thereby gets its own material back
    // first, and `#bind` remembers that one, not the old share's picture. Deleting from a map
    // while iterating over it is allowed.
    for (const [mesh, binding] of this.#bindings) {
      if (!wanted.includes(mesh) || binding.signature !== signature) this.release(mesh);
    }
    for (const mesh of wanted) {
      if (this.#bindings.has(mesh)) continue;
      this.#bindings.set(mesh, { signature, undo: this.#bind(mesh, sharer.identity) });
    }
  }

  /**
   * Does nothing for a mesh that isn't bound, so it can be called without checking.
   */
  release(mesh: AbstractMesh): void {
    this.#bindings.get(mesh)?.undo();
    this.#bindings.delete(mesh);
  }

  /**
   * Not final: `update` also calls it when nobody shares, and a later pass can bind the displays
   * again.
   */
  dispose(): void {
    for (const mesh of this.#bindings.keys()) this.release(mesh);
  }

  #wantedDisplays(): AbstractMesh[] {
    const { meeting, connection } = communicationsPanelStore.getState();
    const live = useLiveStore.getState();
    // The same for all displays, so gathered once; only the room is added per display.
    const facts = {
      connected: connection === 'connected' && live.connection === 'connected',
      admitted: meeting?.self?.admission === 'admitted',
      world: this.#world.worldId,
      viewerWorld: live.session?.worldId,
      viewerRoom: live.session?.roomId,
      meetingWorld: meeting?.worldId,
      meetingRoom: meeting?.roomId,
    };
    return [...this.#objects.entities.values()]
      .filter(({ definition, root }) => definition.entityType === 'screen' && root.isEnabled())
      .filter(({ definition }) => showsMeetingScreen({ ...facts, room: definition.roomId }))
      .flatMap(({ meshes }) => meshes)
      .filter((mesh) => mesh.name.endsWith(DISPLAY_MESH_SUFFIX) && !mesh.isDisposed());
  }

  /** Gives the function that restores the display. */
  #bind(mesh: AbstractMesh, identity: string): () => void {
    const entityId = tagsOf(mesh).entityId ?? mesh.name;
    const share = { shares: this.#shares, identity, invertY: false };
    const texture = new ScreenShareTexture(`meeting:${entityId}`, this.#scene, share);
    const material = createScreenMaterial(`meeting-screen:${entityId}`, texture);
    // Has to be read before the next line replaces it, as this is what the returned function
    // restores.
    const ownMaterial = mesh.material;
    mesh.material = material;
    return () => {
      if (!mesh.isDisposed()) mesh.material = ownMaterial;
      // The second argument disposes the textures too, so the share's texture goes along with its
      // material.
      material.dispose(false, true);
    };
  }
}

function createScreenMaterial(name: string, texture: ScreenShareTexture): StandardMaterial {
  const material = new StandardMaterial(name, texture.getScene() ?? undefined);
  material.diffuseTexture = texture;
  material.emissiveTexture = texture;
  // With lighting off, the picture glows by itself and stays readable whatever the sun and dusk
  // do.
  material.emissiveColor = Color3.White();
  material.disableLighting = true;
  material.backFaceCulling = false;
  return material;
}
