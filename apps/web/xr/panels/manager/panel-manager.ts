import { Quaternion, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { Vec3 } from '#rules/office/world-document.ts';
import { xrStore } from '#world/state/xr-store.ts';
import type { PanelPlacement } from '#xr/panels/default-placement.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { setPanelTheme } from '#xr/panels/theme.ts';
import type { HeadPose, PointerRay } from '#xr/panels/wearer.ts';
import { nextToPaint } from './next-to-paint.ts';
import { PanelDrag } from './panel-drag.ts';
import { PanelPointers } from './panel-pointers.ts';
import { pitchTowards, poseFacing, poseFromHead } from './panel-poses.ts';
import { type PanelPose, StandingPanel } from './standing-panel.ts';

interface OpenOptions {
  /** Leans back so far that its face turns to the eyes. */
  pitch?: boolean;
  /** An open panel glides there, if the wearer likes motion. */
  glide?: boolean;
}

const TICK_S = 0.1;
const BAR_GAP_M = 0.024;

/** Owns all panels inside the headset: where they stand, who points at them, which is painted. */
export class PanelManager {
  /** For the hand to feel; the intensity goes from 0 to 1. */
  onPress: (intensity: number, pointerId: number) => void = () => {};
  /** Somebody pressed on a panel, or on what moves it. */
  onPanelDown: ((id: string) => void) | undefined;
  onDragEnd: ((id: string) => void) | undefined;
  /** Checks the layout of all that is painted from now on. */
  audit = false;

  readonly #scene: Scene;
  readonly #context: PanelContext;
  readonly #rayOf: (pointerId: number) => PointerRay | undefined;
  readonly #views = new Map<string, XrPanel>();
  readonly #panels = new Map<string, StandingPanel>();
  readonly #farthestFirst: StandingPanel[] = [];
  readonly #attached = new Map<string, { parent: string; gapM: number }>();
  readonly #pointers: PanelPointers;
  readonly #endings: Array<() => void>;
  #drag: PanelDrag | undefined;
  #clock = 0;
  #sinceTick = 0;

  constructor(
    scene: Scene,
    context: PanelContext,
    rayOf: (pointerId: number) => PointerRay | undefined,
  ) {
    this.#scene = scene;
    this.#context = context;
    this.#rayOf = rayOf;
    this.#pointers = new PanelPointers({
      panelOf: (id) => this.#openPanel(id),
      isDragging: () => this.dragging,
      beginDrag: (pointerId) => this.beginDrag(pointerId),
      endDrag: (pointerId) => this.endDrag(pointerId),
      felt: (intensity, pointerId) => this.onPress(intensity, pointerId),
      pressedDown: ({ view }) => this.onPanelDown?.(view.dragTarget ?? view.id),
    });
    const observer = scene.onPointerObservable.add((info) => this.#pointers.handle(info));
    this.#endings = [() => observer.remove(), xrStore.subscribe(() => this.#followTheme())];
    this.#followTheme();
  }

  /** The first panel under an id stays. */
  register(view: XrPanel): XrPanel {
    const known = this.#views.get(view.id);
    if (!known) this.#views.set(view.id, view);
    return known ?? view;
  }

  view(id: string): XrPanel | undefined {
    return this.#views.get(id);
  }

  mesh(id: string): StandingPanel | undefined {
    const view = this.#views.get(id);
    const known = this.#panels.get(id);
    if (!view || known) return known;
    const panel = new StandingPanel(this.#scene, view);
    this.#panels.set(id, panel);
    this.#farthestFirst.push(panel);
    return panel;
  }

  rootOf(id: string): TransformNode | undefined {
    return this.#panels.get(id)?.root;
  }

  isOpen(id: string): boolean {
    return this.#openPanel(id) !== undefined;
  }

  get openIds(): string[] {
    return this.#open.map(({ view }) => view.id);
  }

  open(id: string, head: HeadPose, placement?: Partial<PanelPlacement>, argument?: unknown): void {
    this.#show(id, poseFromHead(head, placement), argument);
  }

  openAt(
    id: string,
    position: Vec3,
    lookFrom: Vec3,
    argument?: unknown,
    { pitch = false, glide = false }: OpenOptions = {},
  ): void {
    const lean = pitch ? pitchTowards(position, lookFrom) : 0;
    this.#show(id, poseFacing(position, lookFrom, lean), argument, glide);
  }

  /** Has the child follow below the parent while both are there. */
  attach(child: string, parent: string, gapM = BAR_GAP_M): void {
    this.#attached.set(child, { parent, gapM });
  }

  detach(child: string): void {
    this.#attached.delete(child);
  }

  /** Where an open panel stands or is going. */
  positionOf(id: string): Vector3 | undefined {
    return this.#openPanel(id)?.destination.clone();
  }

  /** For what follows something else in every frame. */
  moveTo(id: string, position: Vec3, lookFrom: Vec3): void {
    this.mesh(id)?.standAt(poseFacing(position, lookFrom));
  }

  /** To where it stands after the whole room has turned by so many radians: it leans as before. */
  carry(id: string, { x, y, z }: Vec3, turn: number): void {
    const panel = this.#openPanel(id);
    const rotation = panel && Quaternion.FromEulerAngles(0, turn, 0).multiply(panel.rotation);
    if (rotation) panel.standAt({ position: new Vector3(x, y, z), rotation });
  }

  setScale(id: string, scale: number): void {
    this.mesh(id)?.resize(scale);
  }

  scaleOf(id: string): number {
    return this.#panels.get(id)?.scale ?? 1;
  }

  close(id: string): void {
    const panel = this.#openPanel(id);
    if (!panel) return;
    panel.startClosing();
    this.#pointers.forget(panel);
    if (this.#drag?.panel === panel) this.#drag = undefined;
    if (!this.#hasMotion) panel.hide();
    panel.view.onClose();
  }

  closeAll(except: readonly string[] = []): void {
    for (const id of this.openIds) if (!except.includes(id)) this.close(id);
  }

  invalidateAll(): void {
    for (const view of this.#views.values()) view.dirty = true;
  }

  /** Once a frame, seen from the wearer's eyes. */
  update(dt: number, eyes: Vec3): void {
    this.#clock += dt;
    this.#sinceTick += dt;
    if (this.#sinceTick >= TICK_S) {
      const elapsed = this.#sinceTick;
      this.#sinceTick = 0;
      for (const { view } of this.#open) view.tick(this.#context, elapsed);
    }
    this.#drag?.follow(this.#rayOf(this.#drag.pointerId));
    for (const panel of this.#panels.values()) {
      if (panel.state !== 'closed') panel.advance(dt, this.#hasMotion);
    }
    this.#followParents();
    this.#coverByDistance(eyes);

    const panel = nextToPaint(this.#panels.values(), this.#clock);
    panel?.paint(this.#context, this.#clock, this.audit);
    panel?.refreshHover();
  }

  /** Carries the panel under that pointer, or the one that it moves. */
  beginDrag(pointerId: number): boolean {
    const under = this.#pointers.panelUnder(pointerId)?.view;
    const panel = under && this.#openPanel(under.dragTarget ?? under.id);
    const ray = this.#rayOf(pointerId);
    if (!panel || !ray) return false;
    if (this.#drag) this.endDrag(this.#drag.pointerId);
    this.#drag = new PanelDrag(panel, pointerId, ray);
    return true;
  }

  endDrag(pointerId: number): void {
    const drag = this.#drag;
    if (drag?.pointerId !== pointerId) return;
    this.#drag = undefined;
    this.onDragEnd?.(drag.panel.view.id);
  }

  get dragging(): boolean {
    return this.#drag !== undefined;
  }

  /** For a controller that was lost: whatever it held down is not pressed. */
  dropPointer(pointerId: number): void {
    this.#pointers.drop(pointerId);
  }

  /** Whether that pointer rests on a panel at all. */
  isUnder(pointerId: number | undefined): boolean {
    return pointerId !== undefined && this.#pointers.panelUnder(pointerId) !== undefined;
  }

  /** Whether that pointer rests on something that can be pressed or dragged. */
  hovering(pointerId: number): boolean {
    return this.#pointers.panelUnder(pointerId)?.hoverIds.get(pointerId) !== undefined;
  }

  /** Whether the panel under that pointer scrolls at all: at its end it still keeps the stick. */
  scroll(pointerId: number, dy: number): boolean {
    const view = this.#pointers.panelUnder(pointerId)?.view;
    if (!view || view.maxScroll === 0) return false;
    view.scrollBy(dy);
    return true;
  }

  /** For whoever has to aim at something, such as a test. */
  hitCenter(id: string, regionId: string): { u: number; v: number } | undefined {
    return this.#panels.get(id)?.hitCenter(regionId);
  }

  surfacePoint(id: string, u: number, v: number): Vector3 | undefined {
    return this.#panels.get(id)?.surfacePoint(u, v);
  }

  /** What the last audited painting of each open panel showed. */
  layoutProblems(): Record<string, readonly string[]> {
    return Object.fromEntries(this.#open.map(({ view, problems }) => [view.id, problems]));
  }

  dispose(): void {
    for (const end of this.#endings.splice(0)) end();
    for (const { view } of this.#open) view.onClose();
    for (const panel of this.#panels.values()) panel.dispose();
    this.#panels.clear();
    this.#farthestFirst.length = 0;
    this.#views.clear();
    this.#attached.clear();
    this.#drag = undefined;
  }

  get #open(): StandingPanel[] {
    return [...this.#panels.values()].filter(({ state }) => state === 'open');
  }

  get #hasMotion(): boolean {
    return !xrStore.getState().preferences.reduceMotion;
  }

  #openPanel(id: string): StandingPanel | undefined {
    const panel = this.#panels.get(id);
    return panel?.state === 'open' ? panel : undefined;
  }

  #show(id: string, pose: PanelPose, argument?: unknown, glide = false): void {
    const panel = this.mesh(id);
    if (!panel) return;
    const wasOpen = panel.state === 'open';
    if (wasOpen && glide && this.#hasMotion) panel.glideTo(pose);
    else panel.standAt(pose);
    panel.show();
    if (!wasOpen || argument !== undefined) panel.view.onOpen(this.#context, argument);
  }

  #followParents(): void {
    for (const [id, { parent: parentId, gapM }] of this.#attached) {
      const child = this.#panels.get(id);
      const parent = this.#panels.get(parentId);
      if (!child || !parent || child.state === 'closed' || parent.state === 'closed') continue;
      child.hangFrom(parent, gapM);
    }
  }

  /**
   * Rays meet the nearer of two panels, so that one has to cover the other. What is see-through
   * leaves no depth behind: only the order of drawing decides.
   */
  #coverByDistance({ x, y, z }: Vec3): void {
    for (const panel of this.#farthestFirst) {
      const { position } = panel.root;
      panel.distance = Math.hypot(position.x - x, position.y - y, position.z - z);
    }
    this.#farthestFirst.sort((a, b) => b.distance - a.distance);
    this.#farthestFirst.forEach((panel, layer) => {
      panel.layer = layer;
    });
  }

  #followTheme(): void {
    if (!setPanelTheme(xrStore.getState().preferences.theme)) return;
    this.invalidateAll();
    for (const { hover } of this.#panels.values()) hover.colour();
  }
}
