/*
 * Opens and closes the microphone, camera and shared screen, with one opening at a time. toggle
 * closes a kind that is open or else asks the browser for it, while pending turns further toggles
 * away. stop cancels the running attempt and closes all three kinds.
 */
import { create } from 'zustand';
import { stopStream } from '#communications/media/devices/capture.ts';
import { mediaError } from '#communications/media/meeting/media-error.ts';
import { Latest } from '#core/async/latest.ts';

const KINDS = ['microphone', 'camera', 'share'] as const;
type Kind = (typeof KINDS)[number];

interface LocalMedia extends Record<Kind, MediaStream | null> {
  pending: Kind | null;
  error: string | null;
  toggle(kind: Kind): Promise<void>;
  stop(): void;
}

const CLOSED = { microphone: null, camera: null, share: null, pending: null };
const attempts = new Latest();

/** Streams that are open outside a meeting's room, as in the preview before joining. */
export const localMediaStore = create<LocalMedia>((set, get) => {
  function close(kind: Kind): void {
    const stream = get()[kind];
    if (stream) stopStream(stream);
    set({ [kind]: null });
  }

  return {
    ...CLOSED,
    error: null,

    async toggle(kind) {
      if (get().pending) return;
      if (get()[kind]) return close(kind);
      set({ pending: kind, error: null });
      const signal = attempts.begin();
      try {
        const stream = await openStream(kind);
        // stop() may run while the browser is still asking; a stream that arrives afterwards has
        // no owner and would keep the device on.
        if (signal.aborted) return stopStream(stream);
        for (const track of stream.getTracks()) {
          // Tracks also end from outside, as when sharing is stopped in the browser's own
          // controls. The comparison keeps a late event from closing a newer stream.
          track.addEventListener('ended', () => get()[kind] === stream && close(kind));
        }
        set({ [kind]: stream, pending: null });
      } catch (failure) {
        if (!signal.aborted) set({ error: messageOf(failure), pending: null });
      }
    },

    stop() {
      attempts.cancel();
      for (const kind of KINDS) close(kind);
      set({ ...CLOSED, error: null });
    },
  };
});

function openStream(kind: Kind): Promise<MediaStream> {
  const devices: MediaDevices | undefined = navigator.mediaDevices;
  // Thrown synchronously, yet inside toggle's try, so it ends up in error like a refused request.
  if (!devices) throw new Error('Media devices require a secure browser connection.');
  if (kind === 'share') return devices.getDisplayMedia({ video: true, audio: false });
  return devices.getUserMedia({ audio: kind === 'microphone', video: kind === 'camera' });
}

/** In the words that the notices recognise: a browser's own would read as a failed connection. */
function messageOf(failure: unknown): string {
  return (
    (failure instanceof Error && mediaError(failure)) || 'The media device could not be opened.'
  );
}
