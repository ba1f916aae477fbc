import '@babylonjs/core/Engines/Extensions/engine.videoTexture.js';
import { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Texture } from '@babylonjs/core/Materials/Textures/texture.js';
import { VideoTexture } from '@babylonjs/core/Materials/Textures/videoTexture.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { useLiveStore } from '#core/live/live-store.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import type { LoadedEntities } from './entity-instance.ts';
import { showsMeetingScreen } from './meeting-screen-rules.ts';
import { DISPLAY_MESH_SUFFIX, tagsOf } from './mesh-tags.ts';

/** What is needed of the meeting's media client. */
export interface ScreenShares {
  /** Plays a participant's shared screen in the element; gives the function that ends it. */
  attach(identity: string, source: 'screen', video: HTMLVideoElement): () => void;
}

interface Binding {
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
    for (const [mesh, binding] of this.#bindings) {
      if (!wanted.includes(mesh) || binding.signature !== signature) this.release(mesh);
    }
    for (const mesh of wanted) {
      if (this.#bindings.has(mesh)) continue;
      this.#bindings.set(mesh, { signature, undo: this.#bind(mesh, sharer.identity) });
    }
  }

  release(mesh: AbstractMesh): void {
    this.#bindings.get(mesh)?.undo();
    this.#bindings.delete(mesh);
  }

  dispose(): void {
    for (const mesh of this.#bindings.keys()) this.release(mesh);
  }

  #wantedDisplays(): AbstractMesh[] {
    const { meeting, connection } = communicationsPanelStore.getState();
    const live = useLiveStore.getState();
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
    const video = document.createElement('video');
    video.muted = true;
    video.autoplay = true;
    video.playsInline = true;
    const detach = this.#shares.attach(identity, 'screen', video);
    const material = createVideoMaterial(this.#scene, tagsOf(mesh).entityId ?? mesh.name, video);
    const ownMaterial = mesh.material;
    mesh.material = material;
    return () => {
      if (!mesh.isDisposed()) mesh.material = ownMaterial;
      detach();
      video.pause();
      video.srcObject = null;
      material.dispose(false, true);
    };
  }
}

function createVideoMaterial(
  scene: Scene,
  entityId: string,
  video: HTMLVideoElement,
): StandardMaterial {
  const playing = { autoPlay: true, muted: true };
  const texture = new VideoTexture(
    `meeting:${entityId}`,
    video,
    scene,
    false,
    false,
    Texture.BILINEAR_SAMPLINGMODE,
    playing,
  );
  const material = new StandardMaterial(`meeting-screen:${entityId}`, scene);
  material.diffuseTexture = texture;
  material.emissiveTexture = texture;
  material.emissiveColor = Color3.White();
  material.disableLighting = true;
  material.backFaceCulling = false;
  return material;
}
