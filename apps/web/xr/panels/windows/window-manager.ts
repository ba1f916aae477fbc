import type { PanelManager } from '#xr/panels/manager/panel-manager.ts';
import { PIXELS_PER_METRE } from '#xr/panels/surface/panel-curve.ts';
import type { HeadPose } from '#xr/panels/wearer.ts';
import {
  anchorMoved,
  type WindowAnchor,
  windowSlotAngles,
  windowSlotPosition,
} from './where-windows-stand.ts';
import { type ResizeStep, WindowBar } from './window-bar.ts';
import { stepWindowScale, windowScaleSteps } from './window-scale.ts';
import { chooseWindowSlot, emptyWindowSlots } from './window-slots.ts';

/** Keeps up to three windows in an arc around the wearer, each with its bar. */
export class WindowManager {
  /** After a change of the open windows or of the focus. */
  onChange: () => void = () => {};
  readonly #panels: PanelManager;
  readonly #isRtl: () => boolean;
  readonly #titleOf: (id: string) => string;
  readonly #bars = new Map<string, WindowBar>();
  #state = emptyWindowSlots();
  /** Where the wearer was when the windows were laid out. */
  #anchor: WindowAnchor | undefined;
  #clock = 0;
  #focused: string | undefined;

  constructor(panels: PanelManager, isRtl: () => boolean, titleOf: (id: string) => string) {
    this.#panels = panels;
    this.#isRtl = isRtl;
    this.#titleOf = titleOf;
    panels.onDragEnd = (id) => this.touch(id);
  }

  /** In the order of their places, not of their opening. */
  get openIds(): string[] {
    return this.#state.slots.filter((id) => id !== null);
  }

  get focused(): string | undefined {
    return this.#focused;
  }

  isOpen(id: string): boolean {
    return this.#state.slots.includes(id);
  }

  /**
   * A fourth window takes the place of the one that was used longest ago. The others stay where
   * they are, unless the wearer has gone elsewhere since.
   */
  open(id: string, head: HeadPose, argument?: unknown): void {
    const view = this.#panels.view(id);
    if (!view) return;
    const here = anchorAt(head);
    const isNewPlace = anchorMoved(this.#anchor, here);
    if (isNewPlace) this.#anchor = here;

    const slot = chooseWindowSlot(this.#state, id);
    const before = this.#state.slots[slot];
    if (before !== id) {
      if (before) this.close(before);
      // A window that is closing keeps its size, or it would jump while it fades.
      this.#panels.setScale(id, 1);
      view.windowed = true;
      this.#state.slots[slot] = id;
    }
    this.touch(id);
    for (const window of isNewPlace ? this.openIds : [id]) {
      this.#place(window, window === id ? argument : undefined);
    }
    this.onChange();
  }

  /** Brings all windows around the head. */
  regroup(head: HeadPose): void {
    if (this.openIds.length === 0) return;
    this.#anchor = anchorAt(head);
    for (const id of this.openIds) this.#place(id, undefined, true);
  }

  resize(id: string, step: ResizeStep): void {
    if (!this.canResize(id, step)) return;
    this.#panels.setScale(id, this.#nextScale(id, step));
    this.touch(id);
    const bar = this.#bars.get(id);
    if (bar) bar.dirty = true;
  }

  canResize(id: string, step: ResizeStep): boolean {
    return this.isOpen(id) && this.#nextScale(id, step) !== this.#panels.scaleOf(id);
  }

  /** The wearer uses this window now. */
  touch(id: string): void {
    if (!this.isOpen(id)) return;
    this.#clock += 1;
    this.#state.used.set(id, this.#clock);
    if (this.#focused === id) return;
    this.#focus(id);
    this.onChange();
  }

  close(id: string): void {
    if (!this.isOpen(id)) return;
    this.#state.slots[this.#state.slots.indexOf(id)] = null;
    this.#state.used.delete(id);
    this.#panels.close(id);
    this.#panels.close(barId(id));
    this.#panels.detach(barId(id));
    if (this.#focused === id) this.#focus(undefined);
    this.onChange();
  }

  /** The next window opens around the head, wherever that is then. */
  closeAll(): void {
    for (const id of this.openIds) this.close(id);
    this.#anchor = undefined;
  }

  /** After a change of language, which also changes the sides on which windows stand. */
  retitle(): void {
    for (const [id, bar] of this.#bars) {
      bar.title = this.#titleOf(id);
      bar.dirty = true;
    }
    for (const id of this.openIds) this.#place(id, undefined, true);
  }

  dispose(): void {
    this.#panels.onDragEnd = undefined;
    this.#state = emptyWindowSlots();
    this.#anchor = undefined;
    this.#focused = undefined;
    this.#bars.clear();
  }

  #place(id: string, argument?: unknown, glide = false): void {
    const view = this.#panels.view(id);
    const anchor = this.#anchor;
    if (!view || !anchor) return;
    const widths = this.#state.slots.map((window) =>
      window === null ? null : this.#widthOf(window),
    );
    const angle = windowSlotAngles(widths, this.#isRtl())[this.#state.slots.indexOf(id)] ?? 0;
    const heightM = view.height / PIXELS_PER_METRE;
    const position = windowSlotPosition(anchor, angle, heightM, this.#panels.scaleOf(id));
    this.#panels.openAt(id, position, anchor, argument, { pitch: true, glide });
    this.#showBar(id, anchor);
  }

  #showBar(id: string, anchor: WindowAnchor): void {
    const bar = this.#bars.get(id) ?? new WindowBar(id, this);
    this.#bars.set(id, bar);
    this.#panels.register(bar);
    bar.title = this.#titleOf(id);
    bar.focused = this.#focused === id;
    const position = this.#panels.positionOf(id);
    if (position) this.#panels.openAt(bar.id, position, anchor);
    this.#panels.attach(bar.id, id);
  }

  #focus(id: string | undefined): void {
    this.#focused = id;
    for (const bar of this.#bars.values()) {
      const isFocused = bar.windowId === id;
      if (bar.focused === isFocused) continue;
      bar.focused = isFocused;
      bar.dirty = true;
    }
  }

  #nextScale(id: string, step: ResizeStep): number {
    const { width = 0, height = 0 } = this.#panels.view(id) ?? {};
    const steps = windowScaleSteps(width / PIXELS_PER_METRE, height / PIXELS_PER_METRE);
    return stepWindowScale(this.#panels.scaleOf(id), steps, step);
  }

  #widthOf(id: string): number {
    const { width = 0 } = this.#panels.view(id) ?? {};
    return (width / PIXELS_PER_METRE) * this.#panels.scaleOf(id);
  }
}

function anchorAt({ position: { x, y, z }, forward }: HeadPose): WindowAnchor {
  return { x, y, z, yaw: Math.atan2(forward.x, forward.z) };
}

function barId(windowId: string): string {
  return `bar:${windowId}`;
}
