/*
 * Lists, restores, imports, exports, copies and resets the offices stored on this device.
 * Importing, creating and opening first preserve the shown office through `drafts`; restoring
 * saves a named copy of it instead. Restored, imported and newly created offices then take the
 * same path: stored as a draft, then opened in build mode. Nothing here publishes an office.
 */
import { saveFile } from '#core/browser/files.ts';
import type { OfficeDocument } from '#rules/office/editing/office-document.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { notify } from '#world/engine/notices.ts';
import type {
  OfficeRepository,
  ResetMode,
  VersionRecord,
} from '#world/storage/offices-on-this-device.ts';
import type { BuildMode } from './build-mode.ts';
import type { Drafts } from './drafts.ts';
import type { SyncQueue } from './sync-queue.ts';

/**
 * The serialized office in each record is left out, as a list needs only the number and the time.
 */
export type StoredVersion = Pick<VersionRecord, 'version' | 'savedAt'>;

interface Parts {
  repository: OfficeRepository;
  document: Pick<OfficeDocument, 'current'>;
  sync: Pick<SyncQueue, 'settled'>;
  drafts: Pick<Drafts, 'save' | 'preserveCurrentWorld' | 'loadSaved'>;
  buildMode: Pick<BuildMode, 'openWorldState'>;
}

/** The offices on this device. Whatever replaces the shown one keeps it first. */
export class WorldLibrary {
  readonly #parts: Parts;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  async listVersions(): Promise<StoredVersion[]> {
    const records = await this.#parts.repository.versions(this.#shown.worldId);
    return records.map(({ version, savedAt }) => ({ version, savedAt }));
  }

  async restoreVersion(version: number): Promise<void> {
    const { repository } = this.#parts;
    const records = await repository.versions(this.#shown.worldId);
    const record = records.find((stored) => stored.version === version);
    if (!record) throw new Error('Version not found on this device');
    // Comes after the search, so asking for an unknown version leaves no needless copy behind.
    await repository.saveCopy(this.#shown, `${this.#shown.name} · Before restore`, true);
    await this.#startBuilding(WorldSerializer.deserialize(record.json));
  }

  exportWorld(): void {
    const { worldId, version } = this.#shown;
    const file = new Blob([WorldSerializer.serialize(this.#shown)], { type: 'application/json' });
    saveFile(`${worldId}-v${version}.json`, file);
  }

  async importWorld(text: string): Promise<void> {
    // Parsed before anything else: if the text cannot be read, the shown office has not been
    // touched.
    const imported = WorldSerializer.deserialize(text);
    await this.#parts.drafts.preserveCurrentWorld();
    await this.#startBuilding(asNewOffice(imported));
    notify('worldImported');
  }

  async createOffice(templateId: string, name: string): Promise<void> {
    const { repository, drafts } = this.#parts;
    const template = await repository.loadTemplate(templateId);
    await drafts.preserveCurrentWorld();
    // A name of nothing but spaces becomes empty when trimmed, and the template's own name is
    // used.
    const office = asNewOffice({ ...template, name: name.trim() || template.name });
    // `asNewOffice` has made a new metadata object, so this does not write into the loaded
    // template.
    office.metadata.templateId = templateId;
    await this.#startBuilding(office);
  }

  async openSavedWorld(worldId: string, build: boolean): Promise<void> {
    const { drafts, buildMode } = this.#parts;
    await drafts.preserveCurrentWorld();
    const saved = await drafts.loadSaved(worldId);
    // By now the shown office has been preserved, but it is still the open one.
    if (!saved) throw new Error('Saved world was not found on this browser.');
    await buildMode.openWorldState(saved, { build });
  }

  async loadDraft(): Promise<void> {
    // Only the id of this draft is used; `openSavedWorld` loads the office again by that id.
    const draft = await this.#parts.repository.loadDraft();
    if (!draft) throw new Error('No saved draft found.');
    await this.openSavedWorld(draft.worldId, true);
  }

  async saveWorldCopy(name: string): Promise<void> {
    const { repository, drafts } = this.#parts;
    await drafts.save(false);
    // `#shown` is read after the save, so the copy includes what was edited while the save ran.
    await repository.saveCopy(this.#shown, name);
    notify('copySaved');
  }

  async resetWorld(mode: ResetMode): Promise<void> {
    const { repository, sync, buildMode } = this.#parts;
    // A reset waits for queued scene changes, and does not begin if the last of them failed.
    await sync.settled();
    await buildMode.openWorldState(await repository.resetWorld(this.#shown, mode), { build: true });
    notify('worldResetSaved');
  }

  /**
   * Read anew at each use: after an `await` it may be another document.
   */
  get #shown(): Readonly<WorldDocument> {
    return this.#parts.document.current;
  }

  async #startBuilding(draft: WorldDocument): Promise<void> {
    // Stored before it is opened, so a failure to store leaves the shown office open.
    await this.#parts.repository.saveDraft(draft);
    await this.#parts.buildMode.openWorldState(draft, { build: true });
  }
}

function asNewOffice(world: WorldDocument): WorldDocument {
  // It may have been exported from a backup.
  const { backupOf: _, ...kept } = world.metadata;
  const metadata = { ...kept, createdAt: new Date().toISOString() };
  // The new id keeps an import from taking the place of the office it was exported from.
  return { ...world, worldId: `office-${crypto.randomUUID()}`, metadata };
}
