import type { OfficeDocument } from '#rules/office/editing/office-document.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-stores.ts';
import { notify } from '#world/engine/notices.ts';
import type { Presence } from '#world/engine/people/presence.ts';
import { draftLiveBase, isSameOffice, withLiveBase } from '#world/storage/live-base.ts';
import type { OfficeRepository } from '#world/storage/office-repository.ts';
import type { SyncQueue } from './sync-queue.ts';

/** The template studio keeps the draft itself; the message of its refusal is shown as it is. */
export interface StudioHost {
  saveDraft(snapshot: WorldDocument, autosave: boolean): Promise<void>;
}

interface Parts {
  document: Pick<OfficeDocument, 'current' | 'published' | 'snapshot' | 'inBuildMode'>;
  sync: Pick<SyncQueue, 'settled'>;
  repository: Pick<OfficeRepository, 'loadDraft' | 'takeUpDraft' | 'saveDraft' | 'backUpDraft'>;
  presence: Pick<Presence, 'liveBase'>;
  studio: StudioHost | undefined;
}

/** Where unpublished work is kept: on this device, or with the template studio. */
export class Drafts {
  readonly #parts: Parts;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** A draft of an older live version would undo what colleagues have published since. */
  async findResumable(): Promise<WorldDocument | undefined> {
    const { document, repository, studio } = this.#parts;
    if (studio) return undefined;
    const draft = await repository.takeUpDraft(document.current.worldId);
    if (!draft || !this.#isOutdated(draft)) return draft;
    // Now, so that the builder finds the backup in the library.
    await this.#store();
    return undefined;
  }

  async save(autosave: boolean): Promise<void> {
    const { document, sync, studio } = this.#parts;
    await sync.settled();
    const saved = document.current;
    await (studio ? studio.saveDraft(document.snapshot(), autosave) : this.#store());
    // An edit made while the save was under way is not in it.
    if (document.current === saved) builderToolStore.setState({ dirty: false });
    if (!studio) notify('draftSavedLocal');
    else if (!autosave) notify('templateDraftSaved');
  }

  /** Without a notice: between edits, and as build mode ends. */
  async putAside(): Promise<void> {
    const { document, sync, studio } = this.#parts;
    await sync.settled();
    if (document.inBuildMode && !studio) await this.#store();
  }

  /** Before another office takes the place of this one. */
  async preserveCurrentWorld(): Promise<void> {
    const { document, sync, repository } = this.#parts;
    await sync.settled();
    if (document.inBuildMode || !(await repository.loadDraft(document.current.worldId))) {
      await this.#store();
    }
  }

  /** An office has one draft. An outdated one makes way, and is kept as a backup. */
  async #store(): Promise<void> {
    const { document, repository, presence } = this.#parts;
    const { liveBase } = presence;
    const draft = withLiveBase(document.snapshot(), liveBase);
    const isUnedited = liveBase !== undefined && isSameOffice(draft, document.published);
    const stored = liveBase && (await repository.loadDraft(draft.worldId));
    if (stored && this.#isOutdated(stored)) await repository.backUpDraft(stored);
    await repository.saveDraft(draft, { isUnedited });
  }

  #isOutdated(draft: WorldDocument): boolean {
    const { liveBase } = this.#parts.presence;
    return liveBase !== undefined && draftLiveBase(draft) !== liveBase;
  }
}
