/*
 * Downloads the published world of a live office, and separately waits until a join has succeeded
 * or failed. The download chooses its request by the guest token and gives a timeout a readable
 * message. The wait follows the shared live store, bounded by a timer and by the caller's signal.
 * Connecting is left to the caller, between the two.
 */
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import type { PlayerState } from '#contracts/office/live.ts';
import type { PublishedWorld } from '#contracts/office/worlds.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { expectSuccess } from '#core/service/api-error.ts';
import { takeEarly } from '#core/service/early-answers.ts';
import { bearerFetch } from '#core/service/guest-requests.ts';
import { readWorld } from '#rules/office/format/world-codec.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import {
  requestSnapshot,
  SNAPSHOT_LIMIT_MS,
  snapshotPath,
} from '#world/engine/start/opening-requests.ts';
import { JOIN_TIMEOUT_MS } from '#world/state/live-limits.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';

export interface LiveOffice {
  /** The company's id. */
  org: string;
  worldId: string;
  guestToken?: string;
}

export interface LiveEntry extends LiveOffice {
  appearance: AvatarAppearance;
}

export async function fetchLiveSnapshot(
  office: LiveOffice,
): Promise<PublishedWorld<WorldDocument>> {
  const { snapshot, version } = await downloadSnapshot(office);
  return { snapshot: readWorld(snapshot), version };
}

async function downloadSnapshot({ org, worldId, guestToken }: LiveOffice): Promise<PublishedWorld> {
  const path = snapshotPath(org, worldId);
  try {
    // Only a request without a guest token can use an answer that was asked for early.
    const answer = guestToken
      ? requestAsGuest(guestToken)
      : (takeEarly(path) ?? requestSnapshot(path));
    // Awaited inside the `try`, so a timeout while the body is being read gets the readable
    // message, too.
    return await (await answer).json();
  } catch (cause) {
    // `AbortSignal.timeout` aborts with a `DOMException` of this name; other failures pass through
    // unchanged.
    const isLate = cause instanceof DOMException && cause.name === 'TimeoutError';
    throw isLate ? new Error(worldText('officeTooSlow'), { cause }) : cause;
  }
}

function requestAsGuest(bearer: string): Promise<Response> {
  const signal = AbortSignal.timeout(SNAPSHOT_LIMIT_MS);
  return bearerFetch('live/guest/world', { bearer, signal }).then(expectSuccess);
}

/** Null when the connection failed, the time ran out or the signal fired; it never rejects. */
export function awaitJoin(signal: AbortSignal): Promise<PlayerState | null> {
  return new Promise((resolve) => {
    const giveUp = () => settle(null);
    const timer = setTimeout(giveUp, JOIN_TIMEOUT_MS);
    const unsubscribe = useLiveStore.subscribe(check);
    signal.addEventListener('abort', giveUp);
    // The store may already hold the outcome, and subscribing reports only later changes. This has
    // to stay below the timer and the subscription, because settling at once uses both.
    check();

    function check(): void {
      const { connection, session } = useLiveStore.getState();
      // Connected without a session is not yet a join, so the wait goes on.
      if (connection === 'connected' && session) settle(session);
      else if (connection === 'failed' || signal.aborted) giveUp();
    }

    // Whichever outcome comes first releases the timer, the subscription and the listener.
    function settle(session: PlayerState | null): void {
      clearTimeout(timer);
      unsubscribe();
      signal.removeEventListener('abort', giveUp);
      resolve(session);
    }
  });
}
