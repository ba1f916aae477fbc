import { encoded } from '#contracts/calling/api-paths.ts';
import type { OfficeCheckAnswer, OfficeConflict, PublishAnswer } from '#contracts/office/worlds.ts';
import { ApiError } from '#core/service/api-error.ts';
import { apiRequest, productApi } from '#core/service/product-api.ts';
import type { OfficeDocument } from '#rules/office/editing/office-document.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-stores.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { notify, notifyFailure } from '#world/engine/notices.ts';
import type { JoinedOffice, Presence } from '#world/engine/people/presence.ts';
import { withoutLiveBase } from '#world/storage/live-base.ts';
import type { OfficeRepository } from '#world/storage/office-repository.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';
import type { Busy } from './busy.ts';
import type { StudioHost } from './drafts.ts';
import type { SyncQueue } from './sync-queue.ts';

interface Parts {
  lifetime: Lifetime;
  busy: Busy;
  document: Pick<OfficeDocument, 'current' | 'inBuildMode' | 'publish' | 'replaceDraft'>;
  sync: Pick<SyncQueue, 'settled'>;
  repository: Pick<OfficeRepository, 'publishWorld'>;
  presence: Pick<Presence, 'lastJoined' | 'moveOnTo' | 'expectBack'>;
  studio: StudioHost | undefined;
}

/** One request, which can be repeated. */
interface Publication {
  path: string;
  /** The one that it follows. */
  version: number | null;
  body: string;
  key: string;
}

/** Making a draft the office: the company's, or else the one on this device. */
export class Publishing {
  readonly #parts: Parts;
  #running: Promise<boolean> | undefined;
  /** Sent again under its key, a publication whose answer was lost is no conflict with itself. */
  #unanswered: Publication | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /**
   * False when the company uses places that would go, unless that is confirmed.
   * A second press meanwhile shares the answer of the first.
   */
  publish(confirm: boolean): Promise<boolean> {
    this.#running ??= this.#parts.busy
      .during(() => this.#publish(confirm))
      .finally(() => {
        this.#running = undefined;
      });
    return this.#running;
  }

  async #publish(confirm: boolean): Promise<boolean> {
    const { lifetime, sync, studio, document, presence } = this.#parts;
    await sync.settled();
    if (studio) throw new Error(worldText('templatePublishInStudio'));
    const office = presence.lastJoined?.version ? presence.lastJoined : undefined;

    // What is checked is published, against this version, whatever happens while the service answers.
    const draft = document.current;
    const conflicts =
      office && !confirm ? await lifetime.unlessOver(fetchConflicts(office, draft)) : [];
    builderToolStore.setState({ officeConflicts: conflicts.length > 0 ? conflicts : null });
    if (conflicts.length > 0) return false;

    await (office ? this.#publishForCompany(draft, office, confirm) : this.#publishLocally(draft));
    return true;
  }

  async #publishLocally(draft: WorldDocument): Promise<void> {
    const published = await this.#parts.repository.publishWorld(draft);
    await this.#adopt(published, draft);
    notify('officePublishedLocal', { version: published.version });
  }

  /** The service first: what it refuses stays a draft, or one would walk in an office of one's own. */
  async #publishForCompany(draft: WorldDocument, office: JoinedOffice, confirm: boolean) {
    const { repository, presence } = this.#parts;
    const unmarked = withoutLiveBase(draft);
    const { version } = await this.#send(office, unmarked, confirm).catch((refusal) => {
      // Only by going back does one get the colleague's version, and can publish after it.
      if (refusal instanceof ApiError && refusal.code === 'VERSION_CONFLICT') presence.expectBack();
      throw refusal;
    });
    presence.expectBack();
    if (presence.lastJoined === office) presence.moveOnTo(version);
    await this.#adopt({ ...unmarked, version }, draft);
    notify('officePublishedCompany', { version });
    // The company has it, even where this device has no room for its own copy.
    await repository.publishWorld(unmarked, version).catch(notifyFailure);
  }

  async #send(office: JoinedOffice, snapshot: WorldDocument, confirm: boolean) {
    const path = `${pathOf(office)}/snapshot`;
    const confirmed = confirm && { confirmOfficeChanges: true };
    const bodyOver = (version: number | null) =>
      JSON.stringify({ version, snapshot, ...confirmed });
    const earlier = this.#unanswered;
    let version = office.version;
    if (earlier?.path === path && earlier.version === version) {
      const isSame = earlier.body === bodyOver(version);
      // It may have arrived, and then what was built since comes after it.
      const answer = await this.#sendOnce(earlier);
      if (isSame) return answer;
      version = answer.version;
    }
    return this.#sendOnce({ path, version, body: bodyOver(version), key: crypto.randomUUID() });
  }

  async #sendOnce(publication: Publication): Promise<PublishAnswer> {
    const { path, body, key } = publication;
    this.#unanswered = publication;
    try {
      const init = { method: 'PUT', headers: { 'Idempotency-Key': key }, body };
      const answer = await productApi.http.request<PublishAnswer>(path, init);
      this.#unanswered = undefined;
      return answer;
    } catch (failure) {
      if (failure instanceof ApiError && failure.status < 500) this.#unanswered = undefined;
      throw failure;
    }
  }

  async #adopt(published: WorldDocument, draft: WorldDocument): Promise<void> {
    const { lifetime, document, sync } = this.#parts;
    const { current, inBuildMode } = document;
    // Another office was opened meanwhile.
    if (current.worldId !== draft.worldId) return;
    const isEditedSince = inBuildMode && current !== draft;
    document.publish(published);
    if (isEditedSince) document.replaceDraft(current);
    await lifetime.unlessOver(sync.settled());
    builderToolStore.setState({ dirty: isEditedSince, publishedVersion: published.version });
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
