import { meetingMedia } from '#communications/media/meeting-media.ts';
import { tolerate } from '#communications/media/tolerate.ts';

/** What the device check chose. It lasts as long as the page, and is saved nowhere. */
export const chosenDevices = new Map<MediaDeviceKind, string>();

/** Connecting starts from the saved devices, which would undo a check made at the door. */
export async function applyChosenDevices(): Promise<void> {
  for (const [kind, id] of chosenDevices) {
    await tolerate('Taking the chosen device', meetingMedia.selectDevice(kind, id));
  }
}
