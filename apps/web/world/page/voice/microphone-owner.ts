import { isAssistantCallActive } from '#assistant/voice-store.ts';
import type { MeetingConnection, MeetingPeer } from '#world/state/communications-panel-store.ts';

/** "elsewhere": a call holds the microphone, but it is none that the office's controls can reach. */
type MicrophoneOwner = 'meeting' | 'assistant' | 'elsewhere' | 'proximity' | 'nobody';

export interface MediaSituation {
  meeting: {
    connection: MeetingConnection;
    peers: readonly Pick<MeetingPeer, 'local' | 'microphone' | 'camera' | 'screen'>[];
  };
  assistant: { phase: string; muted: boolean };
  voice: { enabled: boolean; context: string; muted: boolean; camera: boolean; screen: boolean };
}

export interface MediaState {
  owner: MicrophoneOwner;
  microphone: boolean;
  camera: boolean;
  share: boolean;
}

/** The one place that decides whose the microphone is. Whatever shows or switches it asks here. */
function microphoneOwner({ meeting, assistant, voice }: MediaSituation): MicrophoneOwner {
  if (meeting.connection === 'connected') return 'meeting';
  // While a meeting reconnects, what is switched on may well go on reaching the others.
  if (meeting.connection === 'reconnecting' && Object.values(sentTo(meeting)).includes(true)) {
    return 'meeting';
  }
  if (isAssistantCallActive(assistant)) return 'assistant';
  const isMeetingUnderWay =
    meeting.connection === 'connecting' || meeting.connection === 'reconnecting';
  if (isMeetingUnderWay || voice.context === 'private') return 'elsewhere';
  return voice.enabled ? 'proximity' : 'nobody';
}

/** What is being sent, to whoever owns the devices. */
export function mediaState(situation: MediaSituation): MediaState {
  const { meeting, assistant, voice } = situation;
  const owner = microphoneOwner(situation);
  if (owner === 'meeting') return { owner, ...sentTo(meeting) };
  const microphone =
    (owner === 'assistant' && !assistant.muted) || (owner === 'proximity' && !voice.muted);
  return { owner, microphone, camera: voice.camera, share: voice.screen };
}

function sentTo({ peers }: MediaSituation['meeting']): Omit<MediaState, 'owner'> {
  const own = peers.find(({ local }) => local);
  const { microphone = false, camera = false, screen = false } = own ?? {};
  return { microphone, camera, share: screen };
}
