import { meetingMedia } from '#communications/media/meeting-media.ts';
import { spatialVoice, voiceStore } from '#communications/media/spatial-voice.ts';
import { describeCommunicationsError } from '#communications/notices/notices.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { showXrNotice } from '#world/state/xr-store.ts';
import { type XrTextKey, xrText } from '#xr/rules/xr-texts.ts';
import { queryMicPermission } from './mic-permission.ts';
import { isMicProblem, micStatus } from './mic-status.ts';

/** Switches whichever microphone is in use, and says so where it did not turn on. */
export async function toggleMicrophone(): Promise<void> {
  const { target, on } = micStatus();
  await (target === 'meeting' ? toggleInMeeting(on) : toggleInOffice(on));
}

async function toggleInMeeting(on: boolean): Promise<void> {
  await meetingMedia.microphone(!on);
  const { error } = communicationsPanelStore.getState();
  // With the microphone on, the error is an earlier one of the camera or the screen.
  if (on || error === null || micStatus().on) return;
  const { language } = usePreferences.getState();
  showXrNotice(describeCommunicationsError(error, 'member', language).text);
}

async function toggleInOffice(on: boolean): Promise<void> {
  if (!on) {
    // Unmuting now would show nothing, and leave the microphone open to the office afterwards.
    if (voiceStore.getState().context === 'private') return notice('micPrivate');
    if ((await queryMicPermission())?.state === 'prompt') notice('micAsking');
  }

  if (voiceStore.getState().enabled) await spatialVoice.setMuted(on);
  else if (spatialVoice.available) await spatialVoice.enable({ publish: true });
  else return notice('voiceUnavailable');

  if (on) return;
  const result = micStatus();
  if (isMicProblem(result) && result.text) notice(result.text);
}

function notice(key: XrTextKey): void {
  showXrNotice(xrText(usePreferences.getState().language, key));
}
