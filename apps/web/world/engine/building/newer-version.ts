import { logger } from '#core/kit/logger.ts';
import type { LiveConnection } from '#core/live/live-connection.ts';
import type { OfficeDocument } from '#rules/office/editing/office-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { notifyFailure } from '#world/engine/notices.ts';
import { fetchLiveSnapshot } from '#world/engine/people/live-entry.ts';
import type { Presence } from '#world/engine/people/presence.ts';
import type { CompanyOffice } from '#world/state/office-stay.ts';
import type { SyncQueue } from './sync-queue.ts';

interface Parts {
  lifetime: Lifetime;
  document: Pick<OfficeDocument, 'inBuildMode' | 'open'>;
  sync: Pick<SyncQueue, 'settled'>;
  live: Pick<LiveConnection, 'version'>;
  presence: Pick<Presence, 'joinedOffice' | 'isRejoining' | 'moveOnTo'>;
}

const RETRY_MS = { first: 1000, longest: 30_000 };

/** Moving on to the version of the office that somebody else has published. */
export class Following {
  readonly #parts: Parts;
  /** The newest publication heard of in the joined office. */
  #announced: { worldId: string; version: number } | undefined;
  #tail: Promise<void> = Promise.resolve();
  #failures = 0;
  #isRetryPlanned = false;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** The service has announced a version. While building or rejoining it waits for `catchUp`. */
  follow(version: number): void {
    const worldId = this.#parts.presence.joinedOffice?.worldId;
    if (worldId) this.#announced = { worldId, version };
    // Whoever builds on an older one should hear of it before they publish.
    builderToolStore.setState({ announcedVersion: version });
    this.catchUp();
  }

  /** One at a time, so that an older snapshot cannot arrive after a newer one. */
  catchUp(): void {
    this.#tail = this.#tail
      .then(() => this.#loadAnnounced())
      .catch((failure) => this.#tryAgainLater(failure));
  }

  async #loadAnnounced(): Promise<void> {
    const { lifetime, document, sync, presence } = this.#parts;
    const office = this.#officeToFollow();
    if (!office) return;
    const { snapshot, version } = await lifetime.unlessOver(fetchLiveSnapshot(office));
    this.#failures = 0;
    if (this.#officeToFollow() !== office) return;
    document.open(snapshot);
    // The version counts from here on: a draft begun during the sync starts from it.
    presence.moveOnTo(version, snapshot.name);
    await sync.settled();
  }

  /** A version is announced only once, and until it is loaded one is cut off from the others. */
  #tryAgainLater(failure: unknown): void {
    if (this.#failures === 0) notifyFailure(failure);
    else logger.warn('The published office is still out of reach.', failure);
    const pauseMs = Math.min(RETRY_MS.longest, RETRY_MS.first * 2 ** this.#failures++);
    if (this.#isRetryPlanned) return;
    this.#isRetryPlanned = true;
    this.#parts.lifetime.delay(() => {
      this.#isRetryPlanned = false;
      this.catchUp();
    }, pauseMs);
  }

  #officeToFollow(): CompanyOffice | undefined {
    const { presence, live, document } = this.#parts;
    const office = presence.joinedOffice;
    if (!office || presence.isRejoining || document.inBuildMode) return undefined;
    const announced = this.#announced;
    const isBehind =
      announced?.worldId === office.worldId && announced.version > (live.version ?? 0);
    return isBehind ? office : undefined;
  }
}
