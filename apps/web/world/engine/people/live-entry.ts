import type { AvatarAppearance } from '#contracts/appearance.ts';
import type { PlayerState } from '#contracts/live.ts';
import type { PublishedWorld } from '#contracts/worlds.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { expectSuccess } from '#core/service/api-error.ts';
import { encoded } from '#core/service/api-paths.ts';
import { bearerFetch } from '#core/service/guest-requests.ts';
import { productApi } from '#core/service/product-api.ts';
import { describeIssues, migrateWorld } from '#world/model/format/world-codec.ts';
import { validateWorld } from '#world/model/format/world-validation.ts';
import type { WorldDocument } from '#world/model/world-document.ts';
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

const SNAPSHOT_LIMIT_MS = 30_000;

export async function fetchLiveSnapshot(
  office: LiveOffice,
): Promise<PublishedWorld<WorldDocument>> {
  const { snapshot, version } = await downloadSnapshot(office);
  const result = validateWorld(migrateWorld(snapshot));
  if (!result.ok) throw new Error(describeIssues(result.issues));
  return { snapshot: result.document, version };
}

async function downloadSnapshot({ org, worldId, guestToken }: LiveOffice): Promise<PublishedWorld> {
  const signal = AbortSignal.timeout(SNAPSHOT_LIMIT_MS);
  const path = encoded`live/organizations/${org}/worlds/${worldId}/snapshot`;
  try {
    const answer = await (guestToken
      ? bearerFetch('live/guest/world', { bearer: guestToken, signal }).then(expectSuccess)
      : productApi.http.response(path, { signal }));
    return await answer.json();
  } catch (cause) {
    throw signal.aborted ? new Error(worldText('officeTooSlow'), { cause }) : cause;
  }
}

/** Null when the connection failed, the time ran out or the signal fired; it never rejects. */
export function awaitJoin(signal: AbortSignal): Promise<PlayerState | null> {
  return new Promise((resolve) => {
    const giveUp = () => settle(null);
    const timer = setTimeout(giveUp, JOIN_TIMEOUT_MS);
    const unsubscribe = useLiveStore.subscribe(check);
    signal.addEventListener('abort', giveUp);
    check();

    function check(): void {
      const { connection, session } = useLiveStore.getState();
      if (connection === 'connected' && session) settle(session);
      else if (connection === 'failed' || signal.aborted) giveUp();
    }

    function settle(session: PlayerState | null): void {
      clearTimeout(timer);
      unsubscribe();
      signal.removeEventListener('abort', giveUp);
      resolve(session);
    }
  });
}
