import type { OfficeDocument } from '#rules/office/editing/office-document.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { notify, notifyFailure } from '#world/engine/notices.ts';
import type { Presence } from '#world/engine/people/presence.ts';
import { draftLiveBase, isSameOffice, withLiveBase } from '#world/storage/live-base.ts';
import type { OfficeRepository } from '#world/storage/offices-on-this-device.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';
import type { SyncQueue } from './sync-queue.ts';

/** The template studio keeps the draft itself; the message of its refusal is shown as it is. */
export interface StudioHost {
  saveDraft(snapshot: WorldDocument, autosave: boolean): Promise<void>;
}

interface Parts {
  lifetime: Pick<Lifetime, 'isOver'>;
  document: Pick<OfficeDocument, 'current' | 'published' | 'snapshot' | 'inBuildMode'>;
  sync: Pick<SyncQueue, 'settled'>;
  repository: Pick<
    OfficeRepository,
    'loadDraft' | 'loadSaved' | 'takeUpDraft' | 'saveDraft' | 'backUpDraft'
  >;
  presence: Pick<Presence, 'shownOffice'>;
  studio: StudioHost | undefined;
}

/** Where unpublished work is kept: on this device, or with the template studio. */
export class Drafts {
  readonly #parts: Parts;
  /** By office, as long as the device has no room for them. */
  readonly #unkept = new Map<string, WorldDocument>();

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** A draft of an older live version would undo what colleagues have published since. */
  async findResumable(): Promise<WorldDocument | undefined> {
    const { document, repository, studio } = this.#parts;
    if (studio) return undefined;
    const { worldId, companyId, companyTheme } = document.published;
    const unkept = this.#unkept.get(worldId);
    const stored = unkept ?? (await repository.takeUpDraft(worldId));
    // It may have begun as a template, with another's name and logo on its walls.
    const draft = stored && { ...stored, companyId, companyTheme };
    if (!draft || isSameOffice(draft, document.published)) return undefined;
    if (!this.#isOutdated(draft)) return draft;
    try {
      if (unkept) await repository.saveDraft(unkept);
      // Now, so that the builder finds the backup in the library.
      await this.#store();
    } catch (failure) {
      notifyFailure(failure);
    }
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
    if (document.inBuildMode && !studio) await this.#keep();
  }

  /** The page is being left, by the browser's Back perhaps, before the hand has rested. */
  keepLastEdits(): void {
    const { document, studio } = this.#parts;
    if (document.inBuildMode && !studio) this.#store().catch(notifyFailure);
  }

  /** Before another office takes the place of this one. */
  async preserveCurrentWorld(): Promise<void> {
    const { document, sync, repository } = this.#parts;
    await sync.settled();
    if (document.inBuildMode || !(await repository.loadDraft(document.current.worldId))) {
      await this.#keep();
    }
  }

  async loadSaved(worldId: string): Promise<WorldDocument | undefined> {
    return this.#unkept.get(worldId) ?? this.#parts.repository.loadSaved(worldId);
  }

  async #keep(): Promise<void> {
    const { worldId } = this.#parts.document.current;
    this.#unkept.set(worldId, withLiveBase(this.#parts.document.snapshot(), this.#liveBase));
    try {
      await this.#store();
    } catch (failure) {
      // What the company has is safe there.
      if (!this.#isUnedited) throw failure;
    }
    this.#unkept.delete(worldId);
  }

  /** An office has one draft. An outdated one makes way, and is kept as a backup. */
  async #store(): Promise<void> {
    const { lifetime, document, repository } = this.#parts;
    const liveBase = this.#liveBase;
    const draft = withLiveBase(document.snapshot(), liveBase);
    const isUnedited = this.#isUnedited;
    const stored = liveBase && (await repository.loadDraft(draft.worldId));
    try {
      const backup =
        stored && this.#isOutdated(stored) ? await repository.backUpDraft(stored) : undefined;
      await repository.saveDraft(draft, { isUnedited });
      if (backup && !lifetime.isOver) builderToolStore.setState({ overtakenDraft: backup.worldId });
    } catch (cause) {
      // The browser would say it in its own language.
      throw cause instanceof DOMException ? new Error(worldText('draftNotKept'), { cause }) : cause;
    }
  }

  get #isUnedited(): boolean {
    const { current, published } = this.#parts.document;
    return this.#liveBase !== undefined && isSameOffice(current, published);
  }

  /** It may hold what the present version lacks. One's own publication, whose answer was lost, is in it. */
  #isOutdated(draft: WorldDocument): boolean {
    const liveBase = this.#liveBase;
    if (liveBase === undefined || draftLiveBase(draft) === liveBase) return false;
    return !isSameOffice(draft, this.#parts.document.published);
  }

  /** Names the version of the company's office that a draft starts from. */
  get #liveBase(): string | undefined {
    const office = this.#parts.presence.shownOffice;
    return office?.version ? `${office.worldId}:${office.version}` : undefined;
  }
}
