/*
 * Works out which microphone counts and what state it is in. While the meeting is connected or
 * reconnecting, the wearer's own peer in the communications store decides; otherwise the voice
 * store does, through officeStatus(). Each call reads the stores afresh, and only the time of the
 * last speech and the watched permission outlive it.
 */
import { voiceStore } from '#communications/media/spatial-voice.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';
import { type MicPermission, watchedPermission } from './mic-permission.ts';

export type MicStatusName = 'on' | 'off' | keyof typeof MIC_STATUS_TEXT;

export interface MicStatus {
  /** Whose microphone it is now: the joined meeting's, or that of voice in the office. */
  target: 'meeting' | 'world';
  on: boolean;
  status: MicStatusName;
  text: XrTextKey | null;
  tone: 'green' | 'red' | 'grey' | 'yellow';
  permission: MicPermission;
  speaking: boolean;
}

const MIC_ERROR_STATUS: Readonly<Record<string, MicStatusName>> = {
  mic_denied: 'denied',
  mic_no_answer: 'unanswered',
  mic_missing: 'missing',
  mic_busy: 'busy',
  insecure_context: 'insecure',
  media_quota: 'paused',
};

const MIC_STATUS_TEXT = {
  alone: 'micAlone',
  connecting: 'micConnecting',
  denied: 'micDenied',
  unanswered: 'micNoAnswer',
  missing: 'micMissing',
  busy: 'micBusy',
  insecure: 'micInsecure',
  paused: 'voicePaused',
  unavailable: 'voiceUnavailable',
  private: 'micPrivate',
} as const satisfies Record<string, XrTextKey>;

/**
 * A status left out here turns yellow in micStatus(), and isMicProblem() takes yellow for a
 * problem, so a new harmless status needs an entry.
 */
const TONES: Partial<Record<MicStatusName, MicStatus['tone']>> = {
  on: 'green',
  alone: 'green',
  off: 'red',
  connecting: 'grey',
};

/** Between words people pause: a mark that went out each time would flicker. */
const SPEAKING_LASTS_MS = 300;
let lastSpokeAt = -Infinity;

export function micStatus(): MicStatus {
  const { connection, peers } = communicationsPanelStore.getState();
  const isInMeeting = connection === 'connected' || connection === 'reconnecting';
  const self = isInMeeting ? peers.find(({ local }) => local) : undefined;
  const on = isInMeeting ? (self?.microphone ?? false) : isOfficeMicrophoneOn();
  // A meeting knows only on and off: an office error such as mic_denied has no say here.
  const status = isInMeeting ? (on ? 'on' : 'off') : officeStatus(on);
  const speaks = isInMeeting ? (self?.speaking ?? false) : speaksInOffice();
  return {
    target: isInMeeting ? 'meeting' : 'world',
    on,
    status,
    text: status === 'on' || status === 'off' ? null : MIC_STATUS_TEXT[status],
    tone: TONES[status] ?? 'yellow',
    permission: watchedPermission(),
    speaking: status === 'on' && lasting(speaks),
  };
}

/** One that keeps the wearer from being heard, and is no passing state. */
export function isMicProblem({ tone }: MicStatus): boolean {
  return tone === 'yellow';
}

function isOfficeMicrophoneOn(): boolean {
  const { enabled, muted, context } = voiceStore.getState();
  return enabled && !muted && context === 'spatial';
}

/**
 * The order decides. A known error wins even over a microphone that is on; an unknown one counts
 * only when voice is disabled or its connection failed. Past the errors, a connection that is
 * neither connecting nor connected, such as idle, gives alone.
 */
function officeStatus(on: boolean): MicStatusName {
  const { enabled, context, error, connection } = voiceStore.getState();
  if (enabled && context === 'private') return 'private';
  const known = error === null ? undefined : MIC_ERROR_STATUS[error];
  if (known) return known;
  if (error !== null && (!enabled || connection === 'failed')) return 'unavailable';
  if (!on) return 'off';
  if (connection === 'connecting') return 'connecting';
  return connection === 'connected' ? 'on' : 'alone';
}

function speaksInOffice(): boolean {
  const actorId = useLiveStore.getState().session?.actorId;
  return actorId !== undefined && voiceStore.getState().speaking[actorId] === true;
}

/**
 * Speech at 1000 ms still counts at 1300 and no longer at 1301. micStatus() calls this only while
 * the status is on, so talk into a muted microphone does not renew the time.
 */
function lasting(speaks: boolean): boolean {
  const now = performance.now();
  if (speaks) lastSpokeAt = now;
  return now - lastSpokeAt <= SPEAKING_LASTS_MS;
}
