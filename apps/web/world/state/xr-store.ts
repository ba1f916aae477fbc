/*
 * Keeps the state of the VR session in one store, next to the preferences, measurements and notice
 * that go with it. Preferences are read from device storage and sanitized as the store is created.
 * Later changes go through setPreferences, which sanitizes the merged result, publishes it and
 * writes it back; setComfort takes the same path. Session changes go through dispatch and its
 * reducer, and are not written to storage.
 */
import { create } from 'zustand';
import { deviceStorage } from '#core/browser/web-storage.ts';
import type { XrAvailability } from '#xr/rules/availability.ts';
import {
  XR_SESSION_INITIAL,
  type XrSessionAction,
  type XrSessionState,
  xrSessionReducer,
} from '#xr/rules/session-rules.ts';
import {
  sanitizeXrPreferences,
  type XrComfort,
  type XrPreferences,
} from '#xr/rules/xr-preferences.ts';

export interface XrMetrics {
  fps: number;
  frameMs: number;
  p95Ms: number;
  drawCalls: number;
  meshes: number;
  triangles: number;
  textureMB: number;
  avatars: number;
  mediaStreams: number;
  rttMs: number | null;
  memoryMB: number | null;
  refreshRate: number;
  foveation: number | null;
  viewportScale: number;
  referenceSpace: string;
  input: string;
  handTracking: boolean;
}

/** What the headset offers. */
export interface XrRuntime {
  supportedRates: readonly number[];
  foveation: boolean;
  viewportScale: boolean;
}

interface XrState extends XrSessionState {
  /** Null until probed. */
  availability: XrAvailability | null;
  preferences: XrPreferences;
  metrics: XrMetrics | null;
  runtime: XrRuntime | null;
  notice: { text: string; at: number } | null;
  dispatch(action: XrSessionAction): void;
  /**
   * Merges the top level alone: a comfort given here replaces the whole record, so single comfort
   * values belong in setComfort.
   */
  setPreferences(patch: Partial<XrPreferences>): void;
  setComfort(patch: Partial<XrComfort>): void;
}

const PREFERENCES_KEY = 'velkari:xr-preferences';

/** The immersive session and this device's preferences for it. Only the preferences are stored. */
export const xrStore = create<XrState>((set, get) => ({
  ...XR_SESSION_INITIAL,
  availability: null,
  preferences: sanitizeXrPreferences(deviceStorage.getJson(PREFERENCES_KEY)),
  metrics: null,
  runtime: null,
  notice: null,
  dispatch: (action) => set((state) => xrSessionReducer(state, action)),
  setPreferences(patch) {
    // The merged whole is sanitized, so state and storage get the same corrected values: a
    // moveSpeed of 99 becomes 3 in both.
    const preferences = sanitizeXrPreferences({ ...get().preferences, ...patch });
    set({ preferences });
    deviceStorage.setItem(PREFERENCES_KEY, JSON.stringify(preferences));
  },
  setComfort(patch) {
    const { preferences, setPreferences } = get();
    // The current comfort is spread first, so that changing turnMode does not drop moveSpeed.
    setPreferences({ comfort: { ...preferences.comfort, ...patch } });
  },
}));

/** A new record every time, so that the same text shown twice is noticed twice. */
export function showXrNotice(text: string): void {
  xrStore.setState({ notice: { text, at: Date.now() } });
}
