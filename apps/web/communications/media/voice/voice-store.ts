import { create } from 'zustand';

export type VideoKind = 'camera' | 'screen';
type ConnectionState = 'idle' | 'connecting' | 'connected' | 'reconnecting' | 'failed';

export interface VoiceVideo {
  /** For `spatialVoice.attachVideo`. */
  id: string;
  actorId: string;
  kind: VideoKind;
  local: boolean;
}

export interface VoiceState {
  enabled: boolean;
  /** "private" while voice pauses for a call. */
  context: 'off' | 'spatial' | 'private';
  /** Of the media room, which is held only while there is somebody to hear. */
  connection: ConnectionState;
  muted: boolean;
  /** Actor ids. */
  hearing: readonly string[];
  /** By actor id, one's own included. */
  speaking: Readonly<Record<string, true>>;
  /** Playback waits for a gesture of the person. */
  needsAudioGesture: boolean;
  /** A code of `voiceErrorCode`. */
  error: string | null;
  consentOpen: boolean;
  /** What may be sent. */
  media: Readonly<Record<VideoKind, boolean>>;
  /** Whether one's own is being sent. */
  camera: boolean;
  screen: boolean;
  videos: readonly VoiceVideo[];
  /** Why the camera or the screen did not start, or was stopped. */
  mediaError: string | null;
}

/** What switching voice off resets. */
export const VOICE_OFF = {
  enabled: false,
  context: 'off',
  connection: 'idle',
  hearing: [],
  speaking: {},
  needsAudioGesture: false,
  media: { camera: false, screen: false },
  camera: false,
  screen: false,
  videos: [],
  mediaError: null,
} as const satisfies Partial<VoiceState>;

export const voiceStore = create<VoiceState>(() => ({
  ...VOICE_OFF,
  muted: false,
  error: null,
  consentOpen: false,
}));

export function openVoiceConsent(): void {
  voiceStore.setState({ consentOpen: true });
}

/** Writes only the lists that differ: rooms report far more often than what is shown changes. */
export function showVoices(lists: Partial<Pick<VoiceState, 'hearing' | 'speaking' | 'videos'>>) {
  for (const field of ['hearing', 'speaking', 'videos'] as const) {
    const isSame = JSON.stringify(lists[field]) === JSON.stringify(voiceStore.getState()[field]);
    if (lists[field] && !isSame) voiceStore.setState({ [field]: lists[field] });
  }
}
