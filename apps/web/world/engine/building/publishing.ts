import type { OfficeCheckAnswer, OfficeConflict, PublishAnswer } from '#contracts/worlds.ts';
import type { LiveConnection } from '#core/live/live-connection.ts';
import { encoded } from '#core/service/api-paths.ts';
import { apiRequest } from '#core/service/product-api.ts';
import { builderToolStore } from '#world/builder/tool-stores.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { notify, notifyFailure } from '#world/engine/notices.ts';
import { fetchLiveSnapshot } from '#world/engine/people/live-entry.ts';
import type { JoinedOffice, Presence } from '#world/engine/people/presence.ts';
import type { OfficeDocument } from '#world/model/editing/office-document.ts';
import type { OfficeRepository } from '#world/model/storage/office-repository.ts';
import type { WorldDocument } from '#world/model/world-document.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';
import type { StudioHost } from './drafts.ts';
import type { SyncQueue } from './sync-queue.ts';

interface Parts {
  lifetime: Lifetime;
  document: Pick<
    OfficeDocument,
    'current' | 'snapshot' | 'inBuildMode' | 'open' | 'publish' | 'replaceDraft'
  >;
  sync: Pick<SyncQueue, 'settled'>;
  repository: Pick<OfficeRepository, 'publishWorld'>;
  live: Pick<LiveConnection, 'version'>;
  presence: Pick<Presence, 'lastJoined' | 'attachedTo' | 'isRejoining' | 'moveOnTo'>;
  studio: StudioHost | undefined;
}

/** Making a draft the office, and following when somebody else does. */
export class Publishing {
  readonly #parts: Parts;
  /** The newest publication heard of in the joined office. */
  #announced: { worldId: string; version: number } | undefined;
  #following: Promise<void> = Promise.resolve();

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** False when the company uses places that would go, unless that is confirmed. */
  async publish(confirm: boolean): Promise<boolean> {
    const { sync, studio, document, presence } = this.#parts;
    await sync.settled();
    if (studio) throw new Error(worldText('templatePublishInStudio'));
    const office = presence.lastJoined?.version ? presence.lastJoined : undefined;

    // What is checked is published, against this version, whatever happens while the service answers.
    const checked = document.current;
    const conflicts = office && !confirm ? await fetchConflicts(office, checked) : [];
    builderToolStore.setState({ officeConflicts: conflicts.length > 0 ? conflicts : null });
    if (conflicts.length > 0) return false;

    const published = await this.#publishLocally(checked);
    if (office) {
      const { version } = await sendToCompany(office, published, confirm);
      if (presence.lastJoined === office) presence.moveOnTo(version);
      notify('officePublishedCompany', { version });
    } else {
      notify('officePublishedLocal', { version: published.version });
    }
    return true;
  }

  /** The service has announced a version. While building or rejoining it waits for `catchUp`. */
  follow(version: number): void {
    const worldId = this.#parts.presence.attachedTo?.worldId;
    if (worldId) this.#announced = { worldId, version };
    this.catchUp();
  }

  /** One at a time, so that an older snapshot cannot arrive after a newer one. */
  catchUp(): void {
    this.#following = this.#following.then(() => this.#loadAnnounced()).catch(notifyFailure);
  }

  async #publishLocally(draft: WorldDocument): Promise<WorldDocument> {
    const { document, repository, sync } = this.#parts;
    const published = await repository.publishWorld(draft);
    const editedSince = document.inBuildMode && document.current !== draft && document.current;
    document.publish(published);
    if (editedSince) document.replaceDraft(editedSince);
    await sync.settled();
    builderToolStore.setState({ dirty: !!editedSince, publishedVersion: published.version });
    return published;
  }

  async #loadAnnounced(): Promise<void> {
    const { lifetime, document, sync, presence } = this.#parts;
    const office = this.#officeToFollow();
    if (!office) return;
    const { snapshot, version } = await lifetime.unlessOver(fetchLiveSnapshot(office));
    if (this.#officeToFollow() !== office) return;
    document.open(snapshot);
    // The version counts from here on: a draft begun during the sync starts from it.
    presence.moveOnTo(version);
    await sync.settled();
  }

  #officeToFollow(): JoinedOffice | undefined {
    const { presence, live, document } = this.#parts;
    const office = presence.attachedTo;
    if (!office || presence.isRejoining || document.inBuildMode) return undefined;
    const announced = this.#announced;
    const isBehind =
      announced?.worldId === office.worldId && announced.version > (live.version ?? 0);
    return isBehind ? office : undefined;
  }
}

function pathOf({ org, worldId }: JoinedOffice): string {
  return encoded`organizations/${org}/worlds/${worldId}`;
}

async function fetchConflicts(
  office: JoinedOffice,
  snapshot: WorldDocument,
): Promise<OfficeConflict[]> {
  const path = `${pathOf(office)}/office-check`;
  return (await apiRequest<OfficeCheckAnswer>(path, { snapshot })).conflicts;
}

function sendToCompany(office: JoinedOffice, snapshot: WorldDocument, confirm: boolean) {
  const body = {
    version: office.version,
    snapshot,
    ...(confirm && { confirmOfficeChanges: true }),
  };
  return apiRequest<PublishAnswer>(`${pathOf(office)}/snapshot`, body, 'PUT');
}
