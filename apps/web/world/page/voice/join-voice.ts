import { devicePreferencesStore } from '#communications/media/device-preferences.ts';
import { followMeetings } from '#communications/media/meeting/meetings-in-tabs.ts';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import {
  spatialVoice,
  type VoiceTokenSource,
  voiceStore,
} from '#communications/media/spatial-voice.ts';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { VoiceGrant } from '#contracts/communications/media.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { visitRequest } from '#core/service/guest-requests.ts';
import { apiRequest } from '#core/service/product-api.ts';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

export interface VoiceOffice {
  organizationId: string;
  worldId: string;
  /** Only for a visitor, who is never joined without being asked. */
  visitToken?: string;
  /** Whether a member's joining begins with the browser's question for the microphone. */
  askOnEntry?: boolean;
}

/** Ties proximity voice to an office until the returned function is called. */
export function joinVoice(office: VoiceOffice): () => void {
  spatialVoice.configure(grantSourceOf(office));
  const endings = [
    relayLiveEvents(),
    followSpeaker(),
    yieldToMeetings(),
    yieldToOtherTabs(),
    followLive(office),
    muteAtTheEnd(),
  ];
  return () => {
    for (const end of endings) end();
    spatialVoice.configure(null);
  };
}

function grantSourceOf({ organizationId, worldId, visitToken }: VoiceOffice): VoiceTokenSource {
  if (!visitToken) {
    const path = encoded`organizations/${organizationId}/communications/voice/token`;
    return () => apiRequest<VoiceGrant>(path, { worldId });
  }
  return async () => {
    const grant = await visitRequest<VoiceGrant>(visitToken, 'voice/token', {});
    if (!grant) throw new Error('The service gave no voice grant.');
    return grant;
  };
}

function relayLiveEvents(): () => void {
  const relaying = new AbortController();
  const { signal } = relaying;
  window.addEventListener(
    'velkari:voice-hearing',
    ({ detail }) => spatialVoice.applyHearing(detail.people, detail.media),
    { signal },
  );
  window.addEventListener('velkari:live-joined', () => spatialVoice.announce(), { signal });
  return () => relaying.abort();
}

function followSpeaker(): () => void {
  return devicePreferencesStore.subscribe(({ speaker }, before) => {
    if (speaker === before.speaker) return;
    spatialVoice.setSpeaker(speaker);
    meetingMedia.setSpeaker(speaker);
  });
}

/** Also a meeting that began before the office was entered. */
function yieldToMeetings(): () => void {
  const follow = () =>
    void spatialVoice.setPrivate(isInMeeting(communicationsPanelStore.getState()));
  follow();
  return communicationsPanelStore.subscribe(({ connection }, before) => {
    if (connection !== before.connection) follow();
  });
}

/** A call that is answered there is not overheard here, also when the office is entered during it. */
function yieldToOtherTabs(): () => void {
  const stay = new AbortController();
  const follow = (isInMeeting: boolean) => void spatialVoice.setPrivate(isInMeeting, 'other-tab');
  void followMeetings(stay.signal, follow, { alsoCurrent: true });
  return () => stay.abort();
}

/** Nobody is heard while the office is offline. A member is joined once, muted: leaving stays. */
function followLive({ visitToken, askOnEntry = true }: VoiceOffice): () => void {
  let awaitsJoin = !visitToken;
  function follow() {
    if (useLiveStore.getState().connection !== 'connected') {
      spatialVoice.applyHearing([], false);
    } else if (awaitsJoin && !voiceStore.getState().enabled) {
      awaitsJoin = false;
      void spatialVoice.enable({ publish: true, startMuted: true, ask: askOnEntry });
    }
  }
  follow();
  return useLiveStore.subscribe(({ connection }, before) => {
    if (connection !== before.connection) follow();
  });
}

/** In an office that was deleted, or that another tab took over, nobody hears what would show as on. */
function muteAtTheEnd(): () => void {
  return worldUiStore.subscribe(({ stay }, before) => {
    const hasEnded = stay?.in === 'ended' && before.stay?.in !== 'ended';
    if (!hasEnded || !voiceStore.getState().enabled) return;
    void spatialVoice.setMuted(true);
    void spatialVoice.setCamera(false);
    void spatialVoice.setScreen(false);
  });
}
