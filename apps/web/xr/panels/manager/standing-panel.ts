import { Quaternion, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { easeOutCubic, PANEL_DURATIONS } from '#xr/panels/motion.ts';
import { PIXELS_PER_METRE, surfacePoint } from '#xr/panels/surface/panel-curve.ts';
import { PanelMesh } from '#xr/panels/surface/panel-mesh.ts';

export interface PanelPose {
  position: Vector3;
  rotation: Quaternion;
}

interface Glide {
  from: PanelPose;
  to: PanelPose;
  progress: number;
}

const SMALLEST_WHILE_FADING = 0.96;

/** A panel's mesh in the room: where it stands, how large, and how much of it shows. */
export class StandingPanel extends PanelMesh {
  state: 'closed' | 'open' | 'closing' = 'closed';
  /** From 0 to 1, before easing. */
  shown = 0;
  /** The wearer's own wish. */
  scale = 1;
  /** From the wearer's eyes, in metres. */
  distance = 0;
  #glide: Glide | undefined;

  /** Where it is, or where it is going. */
  get destination(): Vector3 {
    return this.#glide?.to.position ?? this.root.position;
  }

  get rotation(): Quaternion {
    return this.root.rotationQuaternion ?? Quaternion.Identity();
  }

  get up(): Vector3 {
    return Vector3.Up().applyRotationQuaternionInPlace(this.rotation);
  }

  /** The middle of a region as last painted, in shares of the width and of the height from above. */
  hitCenter(regionId: string): { u: number; v: number } | undefined {
    const rect = this.hits.find(({ id }) => id === regionId)?.rect;
    const { width, height } = this.view;
    return rect && { u: (rect.x + rect.w / 2) / width, v: (rect.y + rect.h / 2) / height };
  }

  /** That place of the surface in the room. */
  surfacePoint(u: number, v: number): Vector3 {
    const { x, y, z } = surfacePoint(this.view, u * this.view.width, v * this.view.height);
    return Vector3.TransformCoordinates(new Vector3(x, y, z), this.root.computeWorldMatrix(true));
  }

  /** Below another one, and turned like it. */
  hangFrom(parent: StandingPanel, gapM: number): void {
    const { height } = parent.view;
    const drop = (height * parent.scale + this.view.height) / (2 * PIXELS_PER_METRE) + gapM;
    const position = parent.root.position.subtract(parent.up.scaleInPlace(drop));
    this.standAt({ position, rotation: parent.rotation });
  }

  standAt({ position, rotation }: PanelPose): void {
    this.#glide = undefined;
    this.root.position.copyFrom(position);
    this.rotation.copyFrom(rotation);
  }

  glideTo(to: PanelPose): void {
    const from = { position: this.root.position.clone(), rotation: this.rotation.clone() };
    this.#glide = { from, to, progress: 0 };
  }

  /** Its lower edge stays where it is. */
  resize(scale: number): void {
    const rise = ((scale - this.scale) * this.view.height) / (2 * PIXELS_PER_METRE);
    const lift = this.up.scaleInPlace(rise);
    this.scale = scale;
    this.root.position.addInPlace(lift);
    this.#glide?.from.position.addInPlace(lift);
    this.#glide?.to.position.addInPlace(lift);
  }

  show(): void {
    if (this.state === 'closed') this.shown = 0;
    this.state = 'open';
    this.root.setEnabled(true);
    this.plane.isPickable = this.view.interactive;
    this.view.dirty = true;
  }

  startClosing(): void {
    this.state = 'closing';
    this.plane.isPickable = false;
    this.hoverIds.clear();
    this.pressed.clear();
    this.refreshHover();
  }

  hide(): void {
    this.state = 'closed';
    this.shown = 0;
    this.#glide = undefined;
    this.plane.visibility = 0;
    this.hover.hide();
    this.root.setEnabled(false);
  }

  /** One frame of gliding, fading and the light under a pointer. */
  advance(dt: number, hasMotion: boolean): void {
    this.#advanceGlide(dt);
    this.#fade(dt, hasMotion);
    if (this.state === 'closing' && this.shown === 0) {
      this.hide();
      return;
    }
    const share = easeOutCubic(this.shown);
    this.plane.visibility = share;
    const growth = SMALLEST_WHILE_FADING + (1 - SMALLEST_WHILE_FADING) * share;
    this.root.scaling.setAll(this.scale * growth);
    this.hover.update(dt, hasMotion);
  }

  #advanceGlide(dt: number): void {
    if (!this.#glide) return;
    const { from, to } = this.#glide;
    this.#glide.progress += dt / PANEL_DURATIONS.recenter;
    const share = easeOutCubic(this.#glide.progress);
    Vector3.LerpToRef(from.position, to.position, share, this.root.position);
    Quaternion.SlerpToRef(from.rotation, to.rotation, share, this.rotation);
    if (this.#glide.progress >= 1) this.#glide = undefined;
  }

  /** What was never painted has nothing to show yet. */
  #fade(dt: number, hasMotion: boolean): void {
    if (this.state === 'closing') {
      this.shown = hasMotion ? Math.max(0, this.shown - dt / PANEL_DURATIONS.close) : 0;
    } else if (this.painted) {
      this.shown = hasMotion ? Math.min(1, this.shown + dt / PANEL_DURATIONS.open) : 1;
    }
  }
}
