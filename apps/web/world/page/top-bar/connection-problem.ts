/*
 * Reduces the state of network, live connection, meeting and voice to the one problem worth
 * showing, or null. The order of the tests is the order of precedence: each return hides what
 * comes after it.
 */
import type { ConnectionState } from '#core/live/live-store.ts';
import type { MeetingConnection } from '#world/state/communications-panel-store.ts';

export type ConnectionProblem = 'offline' | 'live' | 'voice';

export interface Connections {
  isOnline: boolean;
  live: ConnectionState;
  meeting: MeetingConnection;
  voice: { enabled: boolean; context: string; connection: string; needsAudioGesture: boolean };
}

/** The first thing that is broken. What is merely off, muted or still connecting is no problem. */
export function findConnectionProblem(now: Connections): ConnectionProblem | null {
  const { isOnline, live, meeting, voice } = now;
  if (!isOnline) return 'offline';
  if (live === 'failed') return 'live';
  // While the live connection is still being made, failed voice is not reported either.
  if (live === 'connecting' || live === 'reconnecting') return null;
  if (meeting === 'connected' || meeting === 'connecting' || voice.context === 'private')
    return null;
  return voice.enabled && !voice.needsAudioGesture && voice.connection === 'failed'
    ? 'voice'
    : null;
}
