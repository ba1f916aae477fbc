/*
 * Keeps at most one video plane in the scene, matching what the panel says is shared. Each update
 * compares the wanted identity and the revision of the tracks with what is bound, and on a
 * difference throws the old plane away and builds a new one. Nothing is altered in place, so
 * update can be called as often as one likes and costs little while nothing changes.
 */
import { CreatePlane } from '@babylonjs/core/Meshes/Builders/planeBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { ScreenShareTexture } from '#world/scene/office/screen-share-texture.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import { PIXELS_PER_METRE } from '#xr/panels/surface/panel-curve.ts';
import { PANEL_RENDERING_GROUP, panelMaterial } from '#xr/panels/surface/panel-material.ts';

/** The panel that leaves a window free for the video. */
export interface ScreenPanel extends Pick<XrPanel, 'id' | 'width' | 'height'> {
  /** Whose screen it shows, by their identity in the meeting. */
  readonly identity: string | null;
  /** They are still sharing it. */
  readonly live: boolean;
  readonly window: Rect;
}

interface Panels {
  isOpen(id: string): boolean;
  rootOf(id: string): TransformNode | null | undefined;
}

interface Binding {
  identity: string;
  /** Of the meeting's tracks: a share is announced before its picture arrives. */
  revision: number;
  texture: ScreenShareTexture;
  plane: Mesh;
}

/**
 * In metres, towards the viewer. In the same plane as the panel, the two surfaces would flicker
 * through each other.
 */
const IN_FRONT_M = 0.004;

/** Lays the shared screen of a meeting over the big screen's window. */
export class ScreenVideo {
  readonly #scene: Scene;
  readonly #panels: Panels;
  readonly #panel: ScreenPanel;
  #bound: Binding | undefined;

  constructor(scene: Scene, panels: Panels, panel: ScreenPanel) {
    this.#scene = scene;
    this.#panels = panels;
    this.#panel = panel;
  }

  get state() {
    if (!this.#bound) return null;
    const { identity, texture } = this.#bound;
    const { videoWidth: width, videoHeight: height, readyState } = texture.video;
    return { identity, width, height, readyState };
  }

  update(): void {
    const { id, live, identity } = this.#panel;
    // Null covers three cases alike: nobody is named, the share has ended, or the panel is closed.
    const wanted = live && this.#panels.isOpen(id) ? identity : null;
    const { revision } = communicationsPanelStore.getState();
    // With nothing bound this is false even if nothing is wanted, and the steps below then do
    // nothing.
    const isCurrent = this.#bound?.identity === wanted && this.#bound.revision === revision;
    if (isCurrent) return;
    this.dispose();
    // A panel without a root yet leaves nothing bound, so the next update tries again.
    const root = this.#panels.rootOf(id);
    if (wanted && root) this.#bound = { ...this.#show(wanted, root), revision };
  }

  /** Until the next update. */
  dispose(): void {
    // The second argument takes the material and its texture along; without it they would stay in
    // the scene after every change of sharer.
    this.#bound?.plane.dispose(false, true);
    this.#bound = undefined;
  }

  #show(identity: string, root: TransformNode): Pick<Binding, 'identity' | 'texture' | 'plane'> {
    const { width, height, window } = this.#panel;
    const share = { shares: meetingMedia, identity, invertY: true };
    const texture = new ScreenShareTexture('xr:screen-video', this.#scene, share);
    const material = panelMaterial('xr:screen-video-material', this.#scene);
    material.emissiveTexture = texture;
    const size = { width: window.w / PIXELS_PER_METRE, height: window.h / PIXELS_PER_METRE };
    const plane = CreatePlane('xr:screen-video', size, this.#scene);
    plane.parent = root;
    plane.material = material;
    // Pointer rays go through the video to whatever lies behind it.
    plane.isPickable = false;
    plane.renderingGroupId = PANEL_RENDERING_GROUP;
    // Panel pixels count from the top left corner, the plane's place from the panel's middle with
    // y upwards. A window at y 110 and 956 high on a panel of 1100 gives 550 - 110 - 478 = -38
    // pixels, a little below the middle.
    plane.position.set(
      (window.x + window.w / 2 - width / 2) / PIXELS_PER_METRE,
      (height / 2 - window.y - window.h / 2) / PIXELS_PER_METRE,
      -IN_FRONT_M,
    );
    return { identity, texture, plane };
  }
}
