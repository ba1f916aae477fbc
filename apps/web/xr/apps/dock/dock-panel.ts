/*
 * Draws the dock: a status strip above a row of tiles for apps, the launcher, the microphone and
 * leaving VR. Its content comes from several stores and from the surroundings, none of which it
 * subscribes to. Instead tick compares a snapshot of them all with the last one and marks the
 * panel dirty when they differ. tick also keeps the time for counting alerts, and the exit tile
 * needs a second press while it is armed.
 */
import { voiceStore } from '#communications/media/spatial-voice.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { XR_APPS } from '#xr/apps/app-list.ts';
import { micBadge } from '#xr/panels/microphone/mic-badge.ts';
import { micStatus } from '#xr/panels/microphone/mic-status.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { drawDockStatus } from './dock-status.ts';
import { type DockTile, drawDockTile } from './dock-tile.ts';

/** What the dock shows of the other panels. */
export interface DockSurroundings {
  openWindows(): readonly string[];
  focusedWindow(): string | undefined;
  libraryOpen(): boolean;
}

/**
 * The order of XR_APPS decides which apps stand in the dock: its first five.
 */
const DOCK_APPS = XR_APPS.slice(0, 5);
const STATUS_HEIGHT = 40;
const TILE = { w: 106, h: 152 };
const GAP = 2;
/** Sets the two switches apart from the apps. */
const SWITCH_GAP = 26;
/**
 * How many tiles at the end of the row stand behind the line; it must match the order in which
 * draw builds the tiles.
 */
const SWITCHES = 2;
const EXIT_ARMED_MS = 4000;
const ALERTS_EVERY_S = 20;

/** The strip with the most used apps, the microphone and the way out. */
export class DockPanel extends XrPanel {
  readonly id = 'menu';
  override width = 940;
  override height = 204;
  override viewDistance = 1.05;
  notificationsUnread = 0;
  /**
   * A moment in milliseconds as given by Date.now(); 0 means never armed.
   */
  exitArmedUntil = 0;
  /** All that was shown at the last look. */
  seen = '';
  /** Has `notificationsUnread` counted anew: a missed call leaves no other trace before the wearer. */
  countAlerts: (ctx: PanelContext) => void = () => undefined;
  #sinceCountS = 0;
  readonly #surroundings: DockSurroundings;

  constructor(surroundings: DockSurroundings) {
    super();
    this.#surroundings = surroundings;
  }

  override onOpen(ctx: PanelContext): void {
    // Set back before the count is asked for, so a slow or failed answer does not make every
    // following tick ask again.
    this.#sinceCountS = 0;
    this.countAlerts(ctx);
  }

  /**
   * Whatever draw shows must also be in the snapshot, or a change to it stays unseen until
   * something else causes a redraw.
   */
  override tick(ctx: PanelContext, elapsedS: number): void {
    this.#sinceCountS += elapsedS;
    if (this.#sinceCountS > ALERTS_EVERY_S) this.onOpen(ctx);
    // Taken off the object and called bare here, so the functions given as surroundings must not
    // rely on `this`.
    const { openWindows, focusedWindow, libraryOpen } = this.#surroundings;
    const { on, status, text, speaking } = micStatus();
    // Compared as text because openWindows may return a new array on each call, which would never
    // be equal by identity. The armed state is in it so that the exit tile goes back to normal by
    // itself once the time is up.
    const shown = JSON.stringify([
      this.#isExitArmed,
      libraryOpen(),
      focusedWindow(),
      openWindows(),
      [on, status, text, speaking],
      useLiveStore.getState().connection,
      voiceStore.getState().needsAudioGesture,
      communicationsPanelStore.getState().chatUnread,
      this.notificationsUnread,
    ]);
    if (shown === this.seen) return;
    this.seen = shown;
    this.dirty = true;
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    painter.background();
    drawDockStatus(painter, ctx, STATUS_HEIGHT);
    const tiles = [...this.#apps(ctx), this.#more(ctx), this.#microphone(ctx), this.#exit(ctx)];
    // With eight tiles: 8 × 108 − 2 + 26 = 888, which leaves 26 on each side of the 940.
    const row = tiles.length * (TILE.w + GAP) - GAP + SWITCH_GAP;
    let x = (this.width - row) / 2;
    for (const [index, tile] of tiles.entries()) {
      if (index === tiles.length - SWITCHES) {
        // The seventh tile would start at 674 and moves to 700. The sixth ends at 672, so a line
        // from 685 to 687 stands midway in the gap.
        const line = { x: x + SWITCH_GAP / 2 - 2, y: STATUS_HEIGHT + 28, w: 2, h: TILE.h - 56 };
        painter.box(line, panelColours.line, 1);
        x += SWITCH_GAP;
      }
      drawDockTile(painter, tile, { x, y: STATUS_HEIGHT, ...TILE });
      x += TILE.w + GAP;
    }
  }

  #apps({ t, actions }: PanelContext): DockTile[] {
    const { openWindows, focusedWindow } = this.#surroundings;
    const counts = new Map([
      ['messages', communicationsPanelStore.getState().chatUnread],
      ['notifications', this.notificationsUnread],
    ]);
    return DOCK_APPS.map(({ id, glyph, dockLabel }) => ({
      id: `open:${id}`,
      glyph,
      label: t(dockLabel),
      press: () => actions.openPanel(id),
      fill: focusedWindow() === id ? panelColours.accentSoft : undefined,
      hasDot: openWindows().includes(id),
      count: counts.get(id) ?? 0,
    }));
  }

  /**
   * Gets a dot when a window is open that has no tile of its own in the dock; otherwise nothing
   * here would show it.
   */
  #more({ t, actions }: PanelContext): DockTile {
    const { openWindows, libraryOpen } = this.#surroundings;
    return {
      id: 'open:more',
      glyph: 'more',
      label: t('more'),
      press: () => actions.openPanel('launcher'),
      fill: libraryOpen() ? panelColours.accentSoft : undefined,
      hasDot: openWindows().some((window) => DOCK_APPS.every(({ id }) => id !== window)),
    };
  }

  #microphone(ctx: PanelContext): DockTile {
    const { glyph, short, color, fill, speaking } = micBadge(ctx);
    return {
      id: 'quick:mic',
      glyph,
      label: short || ctx.t('micLive'),
      press: () => ctx.actions.toggleMicrophone(),
      fill,
      color,
      ring: speaking ? panelColours.accent : undefined,
    };
  }

  #exit({ t, actions }: PanelContext): DockTile {
    const isArmed = this.#isExitArmed;
    return {
      id: 'quick:exit',
      glyph: 'exit',
      label: t(isArmed ? 'exitConfirm' : 'exitShort'),
      press: () => this.#pressExit(actions),
      fill: isArmed ? panelColours.dangerSoft : undefined,
      color: isArmed ? panelColours.danger : undefined,
    };
  }

  get #isExitArmed(): boolean {
    return Date.now() < this.exitArmedUntil;
  }

  /** A single press may be a slip. */
  #pressExit(actions: PanelContext['actions']): void {
    // Armed at 1000, the tile leaves VR on a press up to 4999; a press at 5000 only arms it again.
    if (this.#isExitArmed) {
      actions.exitVr();
      return;
    }
    this.exitArmedUntil = Date.now() + EXIT_ARMED_MS;
    this.dirty = true;
  }
}
