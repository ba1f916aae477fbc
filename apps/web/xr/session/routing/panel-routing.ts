import { usePreferences } from '#core/preferences/preferences.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { KeyboardRequest } from '#xr/panels/panel-context.ts';
import type { HeadPose } from '#xr/panels/wearer.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';
import type { BuildMode, Keyboard, PanelHost, WindowHost } from './hosts.ts';
import { KEYBOARD_PLACEMENT, launcherPlacement, PLACEMENTS } from './where-panels-open.ts';
import { WINDOW_TITLES } from './window-titles.ts';

interface Parts {
  panels: PanelHost;
  windows: WindowHost;
  keyboard: Keyboard;
  build: BuildMode;
  head(): HeadPose;
  canBuild(): boolean;
  notify(key: XrTextKey): void;
}

/** The cosine of 30 degrees: a window further aside leaves the middle free. */
const LEAST_AHEAD = 0.87;
/** These follow something in the office, or come and go by themselves. */
const NEVER_BROUGHT = ['hint', 'toast', 'wrist'];

/** Opens and closes panels and windows by their ids. */
export class PanelRouting {
  readonly #parts: Parts;
  /** Windows in the order of their opening, also closed ones. */
  #opened: string[] = [];
  #typing: Promise<string | null> | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  open(id: string, argument?: unknown): void {
    const { panels, windows, build, head } = this.#parts;
    if (id === 'build' && !build.active) {
      this.#startBuilding();
      return;
    }
    if (id in WINDOW_TITLES) {
      this.#opened = [...this.#opened.filter((known) => known !== id), id];
      windows.open(id, head(), argument);
      return;
    }
    if (id === 'screen') {
      windows.closeAll();
      panels.close('menu');
    }
    const placement =
      id === 'launcher' ? launcherPlacement(this.#distanceToWindowAhead()) : PLACEMENTS[id];
    panels.open(id, head(), placement, argument);
  }

  close(id: string): void {
    const { panels, windows, build } = this.#parts;
    // Leaving build mode closes its window.
    if (id === 'build' && build.active) void build.exit();
    else if (windows.isOpen(id)) windows.close(id);
    else panels.close(id);
  }

  /** Null when the wearer thought better of it. */
  async type(request: KeyboardRequest): Promise<string | null> {
    const { panels, keyboard, head } = this.#parts;
    const { language } = usePreferences.getState();
    const typing = keyboard.begin({ ...request, language });
    this.#typing = typing;
    panels.open('keyboard', head(), KEYBOARD_PLACEMENT);
    try {
      return await typing;
    } finally {
      // A newer request has taken the keyboard over.
      if (typing === this.#typing) panels.close('keyboard');
    }
  }

  toggleMenu(): void {
    const { panels, keyboard } = this.#parts;
    if (panels.isOpen('keyboard') && keyboard.keepsText) {
      // It would hide the dock. What was typed is there again when it opens.
      keyboard.finish(false);
      this.open('menu');
    } else if (panels.isOpen('menu')) this.close('menu');
    else this.open('menu');
  }

  /** Closes one thing: what lies nearest. */
  back(): void {
    const { panels, windows, keyboard } = this.#parts;
    const { focused } = windows;
    const newest = this.#opened.findLast((id) => windows.isOpen(id));
    if (panels.isOpen('keyboard')) keyboard.finish(false);
    else if (panels.isOpen('launcher')) this.close('launcher');
    else if (focused && windows.isOpen(focused)) this.close(focused);
    else if (newest) this.close(newest);
    else if (panels.isOpen('menu')) this.close('menu');
  }

  /** Everything that is open comes to where the wearer looks. */
  bringHere(openIds: readonly string[]): void {
    const { panels, windows, head } = this.#parts;
    windows.regroup(head());
    for (const id of openIds) {
      if (NEVER_BROUGHT.includes(id) || id.startsWith('bar:') || windows.isOpen(id)) continue;
      const placement = id === 'keyboard' || id === 'menu' ? PLACEMENTS[id] : undefined;
      panels.open(id, head(), placement);
    }
  }

  #distanceToWindowAhead(): number {
    const { panels, windows, head } = this.#parts;
    const { position, forward } = head();
    const distances = windows.openIds.map((id) => {
      const { x, z } = panels.positionOf(id) ?? position;
      const distance = planarDistance({ x, z }, position);
      const ahead = (x - position.x) * forward.x + (z - position.z) * forward.z;
      return ahead > distance * LEAST_AHEAD ? distance : Number.POSITIVE_INFINITY;
    });
    return Math.min(...distances);
  }

  #startBuilding(): void {
    const { build, canBuild, notify } = this.#parts;
    if (canBuild()) void build.enter();
    else notify('buildNotAllowed');
  }
}
