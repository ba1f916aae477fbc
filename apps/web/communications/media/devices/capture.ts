import { classifyCaptureFailure } from './capture-failure.ts';

export const DEFAULT_DEVICE = 'default';
export const INSECURE_PAGE_MESSAGE = 'Devices require HTTPS or localhost.';

const SPEECH = { echoCancellation: true, noiseSuppression: true, autoGainControl: true };
const CAMERA_PICTURE = { width: 640, height: 360, frameRate: 24 };
const SCREEN_PICTURE = { width: 1920, height: 1080, frameRate: 15 };

export type InputSource = 'microphone' | 'camera';

/** Browsers leave the interface out of pages that are not secure. */
export function mediaDevices(): MediaDevices {
  if (!navigator.mediaDevices) throw new DOMException(INSECURE_PAGE_MESSAGE, 'SecurityError');
  return navigator.mediaDevices;
}

/** Exactly this device, or the system's default when none is named. */
export async function captureDevice(source: InputSource, id?: string): Promise<MediaStreamTrack> {
  // Browsers take a device id that is not "exact" as a hint, and prefer their own choice.
  const device = id && id !== DEFAULT_DEVICE ? { deviceId: { exact: id } } : {};
  const stream = await mediaDevices().getUserMedia(
    source === 'microphone'
      ? { audio: { ...SPEECH, ...device } }
      : { video: { ...CAMERA_PICTURE, ...device } },
  );
  const [track] = stream.getTracks();
  if (!track) throw new DOMException('The device gave no track.', 'NotFoundError');
  return track;
}

/** This device or, when it has gone away, the system's default. */
export async function capturePreferred(source: InputSource, id?: string) {
  try {
    return await captureDevice(source, id);
  } catch (failure) {
    if (!id || classifyCaptureFailure(failure) !== 'missing') throw failure;
    return captureDevice(source);
  }
}

/** Sound comes only when it is asked for and the person shares it. */
export async function captureScreen({ withSound }: { withSound: boolean }) {
  const stream = await mediaDevices().getDisplayMedia({ video: SCREEN_PICTURE, audio: withSound });
  return { picture: stream.getVideoTracks()[0], sound: stream.getAudioTracks()[0] };
}

export function stopStream(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}
