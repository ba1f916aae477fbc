/**
 * Decides how long to wait before the next heartbeat, without timers or requests of its own. The
 * caller starts from FIRST_HEARTBEAT and passes in the state it last got back with the newest
 * outcome; once a refusal has stopped that state, no later outcome revives it.
 */
const INTERVAL_MS = 60_000;
const OFFLINE_INTERVAL_MS = 300_000;
const RETRY_DELAYS_MS = [5000, 15_000, 30_000];

export interface HeartbeatState {
  chosenStatus: string | null;
  failures: number;
  stopped: boolean;
}

export type HeartbeatOutcome =
  { kind: 'answered'; chosenStatus: string | null } | { kind: 'failed' } | { kind: 'refused' };

export const FIRST_HEARTBEAT: HeartbeatState = { chosenStatus: null, failures: 0, stopped: false };

/** A delay of null means that there is no next beat. */
export function nextHeartbeat(
  before: HeartbeatState,
  outcome: HeartbeatOutcome,
): { state: HeartbeatState; delayMs: number | null } {
  if (before.stopped || outcome.kind === 'refused') {
    return { state: { ...before, stopped: true }, delayMs: null };
  }
  const state =
    outcome.kind === 'answered'
      ? { chosenStatus: outcome.chosenStatus, failures: 0, stopped: false }
      : { ...before, failures: before.failures + 1 };
  return { state, delayMs: delayAfter(state) };
}

function delayAfter({ chosenStatus, failures }: HeartbeatState): number {
  if (chosenStatus === 'offline') return OFFLINE_INTERVAL_MS;
  // With no failures the index is -1, which reads undefined and gives the normal minute. Failures
  // 1, 2 and 3 wait 5, 15 and 30 seconds; from the fourth on it is a minute again.
  return RETRY_DELAYS_MS[failures - 1] ?? INTERVAL_MS;
}
