import { encoded } from '#contracts/calling/api-paths.ts';
import type { OfficeCheckAnswer, OfficeConflict, PublishAnswer } from '#contracts/office/worlds.ts';
import { logger } from '#core/kit/logger.ts';
import { hasCode, isRefusal } from '#core/service/api-error.ts';
import { apiRequest, productApi } from '#core/service/product-api.ts';
import type { OfficeDocument } from '#rules/office/editing/office-document.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { notify } from '#world/engine/notices.ts';
import { fetchLiveSnapshot } from '#world/engine/people/live-entry.ts';
import type { Presence } from '#world/engine/people/presence.ts';
import type { CompanyOffice } from '#world/state/office-stay.ts';
import { isSameOffice, withoutLiveBase } from '#world/storage/live-base.ts';
import type { OfficeRepository } from '#world/storage/offices-on-this-device.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';
import type { Busy } from './busy.ts';
import type { StudioHost } from './drafts.ts';
import type { SyncQueue } from './sync-queue.ts';

interface Parts {
  lifetime: Lifetime;
  busy: Busy;
  document: Pick<
    OfficeDocument,
    'current' | 'published' | 'inBuildMode' | 'publish' | 'replaceDraft'
  >;
  sync: Pick<SyncQueue, 'settled'>;
  repository: Pick<OfficeRepository, 'publishWorld' | 'keepVersion' | 'loadDraft' | 'backUpDraft'>;
  presence: Pick<Presence, 'stay' | 'shownOffice' | 'moveOnTo' | 'expectBack'>;
  studio: StudioHost | undefined;
}

/** One publication for the company, by which it can be sent again. */
interface Sending {
  draft: WorldDocument;
  office: CompanyOffice;
  confirm: boolean;
  key: string;
}

/** Making a draft the office: the company's, or else the one on this device. */
export class Publishing {
  readonly #parts: Parts;
  #running: Promise<boolean> | undefined;
  /** Its answer was lost. It may have arrived, and would then be taken for a colleague's. */
  #unanswered: Sending | undefined;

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
    if (await this.#settleUnanswered()) return true;
    const office = presence.stay?.office.version ? presence.stay.office : undefined;

    // What is checked is published, against this version, whatever happens while the service answers.
    const draft = document.current;
    const conflicts =
      office && !confirm ? await lifetime.unlessOver(fetchConflicts(office, draft)) : [];
    builderToolStore.setState({ officeConflicts: conflicts.length > 0 ? conflicts : null });
    if (conflicts.length > 0) return false;

    if (office) {
      await this.#keepReplaced(office);
      await this.#publishForCompany({ draft, office, confirm, key: crypto.randomUUID() });
    } else {
      await this.#publishLocally(draft);
    }
    return true;
  }

  /** The service has only the present version, and somebody may want that one back. */
  async #keepReplaced(office: CompanyOffice): Promise<void> {
    const { lifetime, document, repository, presence } = this.#parts;
    const former = presence.shownOffice
      ? document.published
      : (await lifetime.unlessOver(fetchLiveSnapshot(office))).snapshot;
    await repository.keepVersion(former).catch((failure) => {
      logger.warn('This device keeps no copy of the office that is replaced.', failure);
    });
  }

  /** Sends it once more, under its own key. True when the office has not been edited since. */
  async #settleUnanswered(): Promise<boolean> {
    const { document, presence } = this.#parts;
    const sending = this.#unanswered;
    if (!sending || sending.office !== presence.stay?.office) return false;
    const isAll = isSameOffice(sending.draft, document.current);
    try {
      await this.#publishForCompany(sending);
      return isAll;
    } catch (failure) {
      // It had never arrived, and what the office uses has changed since: the person is asked anew.
      if (isRefusal(failure) && failure.code !== 'VERSION_CONFLICT') return false;
      throw failure;
    }
  }

  async #publishLocally(draft: WorldDocument): Promise<void> {
    const published = await this.#parts.repository.publishWorld(draft);
    await this.#adopt(published, draft);
    notify('officePublishedLocal', { version: published.version });
  }

  /** The service first: what it refuses stays a draft, or one would walk in an office of one's own. */
  async #publishForCompany(sending: Sending): Promise<void> {
    const { presence, document } = this.#parts;
    const { draft, office } = sending;
    const unmarked = asTheOffice(withoutLiveBase(draft), office);
    this.#unanswered = sending;
    const { version } = await send(sending, unmarked).catch((failure) => {
      if (isRefusal(failure)) this.#unanswered = undefined;
      // Only by going back does one get the colleague's version, and can publish after it.
      if (hasCode(failure, 'VERSION_CONFLICT')) presence.expectBack();
      throw failure;
    });
    this.#unanswered = undefined;
    // Unless another office was opened meanwhile.
    if (document.current.worldId === draft.worldId) presence.expectBack({ isPublished: true });
    if (presence.stay?.office === office) presence.moveOnTo(version, unmarked.name);
    const published = { ...unmarked, version };
    await this.#adopt(published, draft);
    notify('officePublishedCompany', { version });
    // Who reads of a full device now would take the office for unpublished.
    await this.#keepPublished(published, draft).catch((failure) => {
      logger.warn('This device keeps no copy of the published office.', failure);
    });
  }

  async #keepPublished(published: WorldDocument, draft: WorldDocument): Promise<void> {
    const { repository } = this.#parts;
    const { worldId, version } = published;
    // Somebody may have begun to change the office that a layout of theirs has replaced.
    const other = worldId !== draft.worldId && (await repository.loadDraft(worldId));
    if (other) await repository.backUpDraft(other);
    await repository.publishWorld(published, version);
  }

  async #adopt(published: WorldDocument, draft: WorldDocument): Promise<void> {
    const { lifetime, document, sync } = this.#parts;
    const { current, inBuildMode } = document;
    // Another office was opened meanwhile.
    if (current.worldId !== draft.worldId) return;
    const isEditedSince = inBuildMode && current !== draft;
    document.publish(published);
    if (isEditedSince) document.replaceDraft({ ...current, worldId: published.worldId });
    await lifetime.unlessOver(sync.settled());
    builderToolStore.setState({ dirty: isEditedSince, publishedVersion: published.version });
  }
}

/** A backup is named on this device, to be found here. The office goes on under the name it has. */
function asTheOffice(draft: WorldDocument, { worldId, name }: CompanyOffice): WorldDocument {
  const { backupOf, ...metadata } = draft.metadata;
  return backupOf ? { ...draft, worldId, name, metadata } : { ...draft, worldId };
}

function send({ office, confirm, key }: Sending, snapshot: WorldDocument): Promise<PublishAnswer> {
  const confirmed = confirm && { confirmOfficeChanges: true };
  const body = JSON.stringify({ version: office.version, snapshot, ...confirmed });
  const init = { method: 'PUT', headers: { 'Idempotency-Key': key }, body };
  return productApi.http.request(`${pathOf(office)}/snapshot`, init);
}

function pathOf({ org, worldId }: CompanyOffice): string {
  return encoded`organizations/${org}/worlds/${worldId}`;
}

async function fetchConflicts(
  office: CompanyOffice,
  snapshot: WorldDocument,
): Promise<OfficeConflict[]> {
  const path = `${pathOf(office)}/office-check`;
  return (await apiRequest<OfficeCheckAnswer>(path, { snapshot })).conflicts;
}
