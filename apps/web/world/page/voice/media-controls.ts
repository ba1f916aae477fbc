import { useSyncExternalStore } from 'react';
import { useShallow } from 'zustand/shallow';
import { setVoiceMuted, voiceSessionStore } from '#assistant/voice-store.ts';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { openVoiceConsent, spatialVoice, voiceStore } from '#communications/media/spatial-voice.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';
import { type MediaState, mediaState } from './microphone-owner.ts';

type Device = 'microphone' | 'camera' | 'share';

interface Presser {
  /** Everybody else is asked first how they want to join voice. */
  isMember: boolean;
  /** Shown when a call elsewhere holds the microphone. */
  pausedNotice: string;
}

const MEETING_DEVICES = { microphone: 'microphone', camera: 'camera', share: 'screen' } as const;
const DEVICES: readonly Device[] = ['microphone', 'camera', 'share'];

function currentMedia(): MediaState {
  return mediaState({
    meeting: communicationsPanelStore.getState(),
    assistant: voiceSessionStore.getState(),
    voice: voiceStore.getState(),
  });
}

function watchMedia(onChange: () => void): () => void {
  const stores = [communicationsPanelStore, voiceSessionStore, voiceStore];
  const endings = stores.map((store) => store.subscribe(onChange));
  return () => {
    for (const end of endings) end();
  };
}

export function useMediaState() {
  const steady = useShallow(currentMedia);
  const media = useSyncExternalStore(watchMedia, () => steady(undefined));
  const isVoiceOn = voiceStore(({ enabled }) => enabled);
  const proximityMarker = isVoiceOn ? 'spatial' : 'off';
  return {
    ...media,
    isSending: DEVICES.some((device) => media[device]),
    isPending: communicationsPanelStore(({ busy }) => busy),
    marker: media.owner === 'meeting' ? 'private' : proximityMarker,
  };
}

export async function toggleMedia(device: Device, presser: Presser): Promise<void> {
  const { owner, [device]: isOn } = currentMedia();
  const { stay, notify } = worldUiStore.getState();
  const reachesNobody = !isOn && stay?.in === 'ended' && owner !== 'assistant';
  if (owner === 'meeting') await meetingMedia.toggle(MEETING_DEVICES[device]);
  else if (reachesNobody) notify(useLiveStore.getState().error ?? worldText('liveInterrupted'));
  else if (device === 'microphone') await toggleMicrophone(presser);
  else await toggleVideo(device, presser);
}

async function toggleMicrophone({ isMember, pausedNotice }: Presser): Promise<void> {
  const { owner, microphone: isOn } = currentMedia();
  if (owner === 'assistant') setVoiceMuted(isOn);
  // Unmuting now would show nothing, and leave the microphone open to the office afterwards.
  else if (owner === 'elsewhere') worldUiStore.getState().notify(pausedNotice);
  else if (owner === 'proximity') await spatialVoice.setMuted(isOn);
  else if (isMember) await spatialVoice.enable({ publish: true });
  else openVoiceConsent();
}

async function toggleVideo(device: 'camera' | 'share', { isMember }: Presser): Promise<void> {
  if (!voiceStore.getState().enabled) {
    if (!isMember) return openVoiceConsent();
    await spatialVoice.enable({ publish: false });
  }
  const { enabled, camera, screen } = voiceStore.getState();
  if (!enabled) return;
  await (device === 'camera' ? spatialVoice.setCamera(!camera) : spatialVoice.setScreen(!screen));
}

/** A call with the assistant goes on. */
export async function stopAllMedia(): Promise<void> {
  const media = currentMedia();
  if (media.owner === 'meeting') {
    const sent = DEVICES.filter((device) => media[device]);
    await Promise.all(sent.map((device) => meetingMedia.toggle(MEETING_DEVICES[device])));
    return;
  }
  const { enabled, muted, camera, screen } = voiceStore.getState();
  await Promise.all([
    enabled && !muted && spatialVoice.setMuted(true),
    camera && spatialVoice.setCamera(false),
    screen && spatialVoice.setScreen(false),
  ]);
}

/**
 * Until the returned function is called nothing is sent, to the assistant neither: also not what
 * was still opening, or what resumes when a call ends. A meeting shows its own controls, and goes on.
 */
export function keepMediaOff(): () => void {
  function stop() {
    const media = currentMedia();
    if (media.owner === 'meeting' || !DEVICES.some((device) => media[device])) return;
    if (media.owner === 'assistant' && media.microphone) setVoiceMuted(true);
    void stopAllMedia();
  }
  stop();
  // Not in the middle of the change that is being reported.
  return watchMedia(() => queueMicrotask(stop));
}
