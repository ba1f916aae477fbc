import { tolerate } from '#communications/media/tolerate.ts';

/** Gives the way to take the picture out again, which leaves a later picture alone. */
export function showVideo(
  track: MediaStreamTrack | null | undefined,
  element: HTMLVideoElement,
): () => void {
  const stream = track && new MediaStream([track]);
  if (stream) {
    Object.assign(element, { muted: true, playsInline: true, srcObject: stream });
    void tolerate('Playing a video', element.play());
  }
  return () => {
    if (stream && element.srcObject === stream) element.srcObject = null;
  };
}
