/*
 * Keeps settings, window bounds, the last route and an installation id in one JSON file. The file
 * is read once, in the constructor, where each value is checked by itself, so that a bad one does
 * not cost the others. Later reads come from memory, and a change replaces the state there before
 * the whole file is written again.
 */
import { randomBytes } from 'node:crypto';
import { join } from 'node:path';
import { sanitizeRoute } from '#contracts/desktop/deep-link.ts';
import { type DesktopSettings, sanitizeDesktopSettings } from '#contracts/desktop/desktop.ts';
import { attempt, readRecord, writeAtomically } from './files.ts';
import type { Log } from './log.ts';
import { sanitizeBounds, type WindowBounds } from './window/bounds.ts';

interface DesktopState {
  settings: DesktopSettings;
  window: WindowBounds | null;
  lastRoute: string | null;
  installId: string;
}

/** The only writer of the state file. When a write fails, memory holds for the rest of the run. */
export class StateStore {
  readonly #file: string;
  #state: DesktopState;

  constructor(userData: string, log: Log) {
    this.#file = join(userData, 'desktop-state.json');
    const { settings, window, lastRoute, installId } = readRecord(this.#file, () =>
      log.warn('state', 'stored state unreadable; starting with the defaults'),
    );
    // The pattern matches what is generated below: 16 random bytes give 32 hex digits. A new id
    // reaches the file with the first change.
    const isKnown = typeof installId === 'string' && /^[0-9a-f]{32}$/.test(installId);
    this.#state = {
      settings: sanitizeDesktopSettings(settings),
      window: sanitizeBounds(window),
      lastRoute: sanitizeRoute(lastRoute),
      installId: isKnown ? installId : randomBytes(16).toString('hex'),
    };
  }

  settings(): DesktopSettings {
    return this.#state.settings;
  }

  setSettings(patch: object): DesktopSettings {
    // The patch needs only the keys that change; the merged whole is checked again.
    this.#change({ settings: sanitizeDesktopSettings({ ...this.settings(), ...patch }) });
    return this.settings();
  }

  window(): WindowBounds | null {
    return this.#state.window;
  }

  setWindow(bounds: WindowBounds): void {
    this.#change({ window: sanitizeBounds(bounds) });
  }

  lastRoute(): string | null {
    return this.#state.lastRoute;
  }

  /** Null clears it; a route that is refused leaves the stored one. */
  setLastRoute(route: string | null): void {
    const isRefused = route !== null && sanitizeRoute(route) === null;
    // An unchanged route causes no write. With "/sample/hq" stored, "/with blank" changes nothing,
    // whereas null removes it.
    if (!isRefused && route !== this.lastRoute()) this.#change({ lastRoute: route });
  }

  #change(change: Partial<DesktopState>): void {
    this.#state = { ...this.#state, ...change };
    attempt(() => writeAtomically(this.#file, JSON.stringify(this.#state, null, 2)));
  }
}
