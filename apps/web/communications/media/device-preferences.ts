/*
 * Remembers the chosen microphone, speaker and camera in a persisted store, and tells whether a
 * choice can be used now. Setting, saving, loading and `savedDevices` all pass through the same
 * cleaning, so readers get three strings, each either empty or an acceptable id. Matching a choice
 * with the browser's list leaves the store as it is. The two watchers return the function that
 * ends them.
 */
import { create } from 'zustand';
import { createJSONStorage, persist } from 'zustand/middleware';
import { deviceStorage } from '#core/browser/web-storage.ts';
import { logger } from '#core/kit/logger.ts';

const MAX_ID_LENGTH = 512;
const FIELD_OF = {
  audioinput: 'microphone',
  audiooutput: 'speaker',
  videoinput: 'camera',
} as const;

/** Device ids; the empty text stands for the system's default. */
export interface SavedDevices {
  microphone: string;
  speaker: string;
  camera: string;
}

interface DeviceActions {
  /** An id that cannot be one clears the choice. */
  setDevice(kind: MediaDeviceKind, id: unknown): void;
  clearDevices(): void;
}

export const devicePreferencesStore = create<SavedDevices & DeviceActions>()(
  persist(
    (set) => ({
      ...devicesIn(null),
      setDevice: (kind, id) => set({ [FIELD_OF[kind]]: sanitizeDeviceId(id) }),
      clearDevices: () => set(devicesIn(null)),
    }),
    {
      name: 'velkari:devices',
      version: 1,
      storage: createJSONStorage(() => deviceStorage),
      // The state holds the two actions as well; only the three ids go to storage.
      partialize: (state) => devicesIn(state),
      // `initial` brings the actions, which storage lacks. The ids on top come out whole whatever
      // was stored: `{ camera: 'a' }` loads with an empty microphone and speaker.
      merge: (stored, initial) => ({ ...initial, ...devicesIn(stored) }),
    },
  ),
);

function sanitizeDeviceId(value: unknown): string {
  if (typeof value !== 'string' || value.length > MAX_ID_LENGTH) return '';
  // Refuses control characters below the space: 'a\tb' becomes empty text, while 'a b' is kept.
  return [...value].some((character) => character < ' ') ? '' : value;
}

export function savedDevices(): SavedDevices {
  return devicesIn(devicePreferencesStore.getState());
}

export function preferredMicrophoneId(): string | undefined {
  return savedDevices().microphone || undefined;
}

export function preferredSpeakerId(): string | undefined {
  return savedDevices().speaker || undefined;
}

export function speakerSelectionSupported(): boolean {
  return typeof HTMLMediaElement !== 'undefined' && 'setSinkId' in HTMLMediaElement.prototype;
}

/** Nothing while the saved device is away. The choice stays, and holds again when it returns. */
export async function resolvePreferredDevice(kind: MediaDeviceKind): Promise<string | undefined> {
  const saved = savedDevices()[FIELD_OF[kind]];
  if (!saved) return undefined;
  // Without a list the id cannot be checked, so it is handed on as it is. A listing that fails
  // below gives nothing instead.
  if (!navigator.mediaDevices?.enumerateDevices) return saved;
  try {
    const all = await navigator.mediaDevices.enumerateDevices();
    const devices = all.filter((device) => device.kind === kind);
    // Until the page has permission, the browser hides labels and real ids alike.
    if (!devices.some(({ label }) => label)) return saved;
    return devices.some(({ deviceId }) => deviceId === saved) ? saved : undefined;
  } catch (failure) {
    logger.debug('Devices could not be listed', failure);
    return undefined;
  }
}

export function watchDeviceChanges(callback: () => void): () => void {
  const devices: MediaDevices | undefined = navigator.mediaDevices;
  devices?.addEventListener('devicechange', callback);
  return () => devices?.removeEventListener('devicechange', callback);
}

export function watchDevicePreference(kind: MediaDeviceKind, callback: () => void): () => void {
  const field = FIELD_OF[kind];
  return devicePreferencesStore.subscribe((now, before) => {
    // The store reports each change of its state, including those of other fields, so the one
    // field is compared here.
    if (now[field] !== before[field]) callback();
  });
}

function devicesIn(record: unknown): SavedDevices {
  // `Object` turns null and undefined into an empty object, so a missing record yields three empty
  // ids and does not throw.
  const { microphone, speaker, camera }: Record<string, unknown> = Object(record);
  return {
    microphone: sanitizeDeviceId(microphone),
    speaker: sanitizeDeviceId(speaker),
    camera: sanitizeDeviceId(camera),
  };
}
