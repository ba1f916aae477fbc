// The browser's fake devices cannot be unplugged, so this does to the page what a browser then does.
import { liveCaptures } from './census.ts';

const devices = navigator.mediaDevices;
const list = devices.enumerateDevices.bind(devices);
const capture = devices.getUserMedia.bind(devices);
let unplugged: RegExp | null = null;

devices.enumerateDevices = async () =>
  (await list()).filter(({ label }) => !unplugged?.test(label));
devices.getUserMedia = async (constraints) => {
  const stream = await capture(constraints);
  if (!stream.getTracks().some(({ label }) => unplugged?.test(label))) return stream;
  for (const track of stream.getTracks()) track.stop();
  throw new DOMException('Requested device not found', 'NotFoundError');
};

// The browser would blow the small page up to the size that is asked for, and encode all of that.
const share = devices.getDisplayMedia.bind(devices);
devices.getDisplayMedia = (options) =>
  share({ ...options, video: { width: 160, height: 120, frameRate: 4 } });

/** Takes away the devices whose labels match, and plugs all others in. Null plugs in all. */
export function unplug(labels: RegExp | null): void {
  unplugged = labels;
  for (const track of liveCaptures().filter(({ label }) => labels?.test(label))) {
    track.stop();
    track.dispatchEvent(new Event('ended'));
  }
  devices.dispatchEvent(new Event('devicechange'));
}

export async function deviceId(label: string): Promise<string> {
  return (await list()).find((device) => device.label === label)?.deviceId ?? '';
}

export const openDevices = () => liveCaptures().map(({ label }) => label);
