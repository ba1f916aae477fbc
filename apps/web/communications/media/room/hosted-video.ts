import { type ElementInfo, RemoteVideoTrack, type Track } from 'livekit-client';

/** A screen on a wall, to which one can walk up and read it. */
const TEXTURE_SIZE = { width: 1920, height: 1080 };

/** Shown by the library, which asks for the quality that the element needs. Gives the way back. */
export function showHostedVideo(track: Track | undefined, element: HTMLVideoElement): () => void {
  if (!(track instanceof RemoteVideoTrack)) return () => undefined;
  track.attach(Object.assign(element, { muted: true, playsInline: true }));
  // Outside the document it feeds a texture; the library would take it as unseen and pause it.
  if (!element.isConnected && track.isAdaptiveStream) track.observeElementInfo(asSeen(element));
  return () => void track.detach(element);
}

function asSeen(element: HTMLVideoElement): ElementInfo {
  return {
    element,
    width: () => TEXTURE_SIZE.width,
    height: () => TEXTURE_SIZE.height,
    visible: true,
    pictureInPicture: false,
    visibilityChangedAt: undefined,
    observe() {},
    stopObserving() {},
  };
}
