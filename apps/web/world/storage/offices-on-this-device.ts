import type { KeyValueStore } from '#core/browser/key-value-store.ts';
import { logger } from '#core/kit/logger.ts';
import { DEFAULT_TEMPLATE_ID, templateUrl } from '#rules/office/catalogue/templates.ts';
import { requireReadableSize, WorldSerializer } from '#rules/office/format/world-codec.ts';
import { deepCopy } from '#rules/office/plain-data.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import {
  CURRENT_POINTER,
  DEMO_KEY,
  DRAFT_POINTER,
  officeKey,
  PUBLISHED_POINTER,
} from './office-keys.ts';
import { openOwnStore } from './own-store.ts';
import { listSavedWorlds, type SavedWorldSummary } from './saved-worlds.ts';

export interface VersionRecord {
  version: number;
  savedAt: string;
  json: string;
}

export type ResetMode = 'initial' | 'empty';

const KEPT_VERSIONS = 12;
const TRIAL_HOST_TAG = 'demo';
const NO_CONNECTION = 'Office download failed. Check your connection and try again.';

/**
 * The offices on this device: drafts, local publications with their history, and baselines.
 * What belongs together is written in one batch, so a save that is cut off leaves the old state.
 */
export class OfficeRepository {
  readonly #store: KeyValueStore;
  /** Each office's draft as this tab last took it up or wrote it. Any other is another tab's work. */
  readonly #ownDrafts = new Map<string, string | undefined>();

  constructor(store = openOwnStore()) {
    this.#store = store;
  }

  /** Where the person left off, else the default template. */
  async loadWorld(): Promise<WorldDocument> {
    const saved = await this.#loadLastUsed().catch((failure) => {
      logger.warn('Saved office unavailable; loading bundled office.', failure);
    });
    return saved ?? this.loadTemplate(DEFAULT_TEMPLATE_ID);
  }

  async getWorldVersion(): Promise<number> {
    return (await this.loadWorld()).version;
  }

  async loadTemplate(id: string): Promise<WorldDocument> {
    const response = await fetch(templateUrl(id)).catch((cause) => {
      throw new Error(NO_CONNECTION, { cause });
    });
    if (!response.ok) throw new Error(`Office download failed (${response.status})`);
    return WorldSerializer.deserialize(await response.text());
  }

  /** The office's draft, else its publication. */
  async loadSaved(worldId: string): Promise<WorldDocument | undefined> {
    const saved =
      (await this.takeUpDraft(worldId)) ?? (await this.#read(officeKey('published', worldId)));
    if (saved) return saved;
    const demo = await this.#read(DEMO_KEY);
    return demo?.worldId === worldId ? demo : undefined;
  }

  /** Without an id, the draft that was saved last. */
  async loadDraft(worldId?: string): Promise<WorldDocument | undefined> {
    const id = worldId ?? (await this.#text(DRAFT_POINTER));
    return id ? this.#read(officeKey('draft', id)) : undefined;
  }

  /** To build on it: saving may then replace it. */
  async takeUpDraft(worldId: string): Promise<WorldDocument | undefined> {
    const text = await this.#text(officeKey('draft', worldId));
    this.#ownDrafts.set(worldId, text);
    return text ? WorldSerializer.deserialize(text) : undefined;
  }

  listWorlds(): Promise<SavedWorldSummary[]> {
    return listSavedWorlds(this.#store);
  }

  activate(worldId: string): Promise<void> {
    return this.#store.write({ [CURRENT_POINTER]: worldId });
  }

  /** `isUnedited`: it holds nothing that its publication does not. */
  saveDraft(document: WorldDocument, { isUnedited = false } = {}): Promise<void> {
    return this.#writeDraft(document, document.worldId, isUnedited);
  }

  /** Of an office's stored draft, before it is replaced; not where it holds nobody's work. */
  async backUpDraft(draft: WorldDocument): Promise<WorldDocument | undefined> {
    if (await this.#store.get(officeKey('unedited', draft.worldId))) return undefined;
    const copy = await this.saveCopy(draft, `${draft.name} · Unpublished draft`, true);
    this.#ownDrafts.delete(draft.worldId);
    return copy;
  }

  saveWorld(document: WorldDocument): Promise<void> {
    return this.saveDraft(document);
  }

  /** The first version ever saved here, which a reset returns to. */
  async ensureBaseline(document: WorldDocument): Promise<void> {
    const key = officeKey('baseline', document.worldId);
    if (!(await this.#text(key))) await this.#store.write({ [key]: storableText(document) });
  }

  /** The source stays the active office. */
  async saveCopy(document: WorldDocument, name: string, backup = false): Promise<WorldDocument> {
    const copy = deepCopy(document);
    copy.worldId = `office-${crypto.randomUUID()}`;
    copy.name = name.trim() || `${document.name} · Copy`;
    copy.metadata.createdAt = new Date().toISOString();
    if (backup) copy.metadata.backupOf = document.worldId;
    else delete copy.metadata.backupOf;
    await this.#writeDraft(copy, document.worldId);
    return copy;
  }

  /** Rebuilds the office under its own identity, after saving a backup of it. */
  async resetWorld(document: WorldDocument, mode: ResetMode): Promise<WorldDocument> {
    const start = await (mode === 'empty'
      ? this.loadTemplate('empty')
      : this.#loadInitial(document));
    await this.saveCopy(document, `${document.name} · Before reset`, true);
    const { worldId, name, version, metadata } = document;
    const rebuilt = { ...start, worldId, name, version, metadata: { ...metadata } };
    await this.saveDraft(rebuilt);
    return rebuilt;
  }

  /** `companyVersion`: the number that the service gave it, which colleagues raise too. */
  async publishWorld(document: WorldDocument, companyVersion?: number): Promise<WorldDocument> {
    const { worldId } = document;
    const version = companyVersion ?? (await this.#nextVersion(document));
    const published = { ...deepCopy(document), version };
    const record = recordOf(published);
    const earlier = (await this.versions(worldId)).filter((kept) => kept.version !== version);
    const history = [record, ...earlier].slice(0, KEPT_VERSIONS);
    await this.#backUpOtherTabsDraft(worldId, await this.#text(officeKey('draft', worldId)));
    await this.#store.write({
      [officeKey('versions', worldId)]: history,
      [officeKey('published', worldId)]: record.json,
      [officeKey('draft', worldId)]: record.json,
      [officeKey('unedited', worldId)]: true,
      [officeKey('saved-at', worldId)]: record.savedAt,
      [DRAFT_POINTER]: worldId,
      [PUBLISHED_POINTER]: worldId,
      [CURRENT_POINTER]: worldId,
    });
    this.#ownDrafts.set(worldId, record.json);
    return published;
  }

  /** Among those of its office, unless it is there already. */
  async keepVersion(document: Readonly<WorldDocument>): Promise<void> {
    const { worldId, version } = document;
    const kept = await this.versions(worldId);
    if (kept.some((other) => other.version === version)) return;
    const history = [recordOf(document), ...kept].slice(0, KEPT_VERSIONS);
    await this.#store.write({ [officeKey('versions', worldId)]: history });
  }

  /** Newest first. */
  async versions(worldId: string): Promise<VersionRecord[]> {
    const stored = await this.#store.get(officeKey('versions', worldId));
    return Array.isArray(stored) ? stored : [];
  }

  /** Versions count on from the last publication here, whatever number the draft carries. */
  async #nextVersion(document: WorldDocument): Promise<number> {
    const last = await this.#read(officeKey('published', document.worldId));
    return (last ?? document).version + 1;
  }

  async #loadLastUsed(): Promise<WorldDocument | undefined> {
    const currentId = await this.#text(CURRENT_POINTER);
    const current = currentId && (await this.loadSaved(currentId));
    if (current) return current;
    const publishedId = await this.#text(PUBLISHED_POINTER);
    const published = publishedId && (await this.#read(officeKey('published', publishedId)));
    return published || this.#read(DEMO_KEY);
  }

  async #loadInitial({ worldId, metadata }: WorldDocument): Promise<WorldDocument> {
    const baseline = await this.#read(officeKey('baseline', worldId));
    const { templateId } = metadata;
    return (
      baseline ??
      this.loadTemplate(typeof templateId === 'string' ? templateId : DEFAULT_TEMPLATE_ID)
    );
  }

  async #writeDraft(document: WorldDocument, currentId: string, isUnedited = false): Promise<void> {
    const { worldId } = document;
    const text = storableText(document);
    await this.ensureBaseline(document);
    const stored = await this.#text(officeKey('draft', worldId));
    const isNew = stored !== text;
    if (isNew) await this.#backUpOtherTabsDraft(worldId, stored);
    await this.#store.write({
      [officeKey('draft', worldId)]: text,
      ...(isNew && { [officeKey('unedited', worldId)]: isUnedited }),
      [officeKey('saved-at', worldId)]: new Date().toISOString(),
      [DRAFT_POINTER]: worldId,
      [CURRENT_POINTER]: currentId,
    });
    this.#ownDrafts.set(worldId, text);
  }

  async #backUpOtherTabsDraft(worldId: string, stored: string | undefined): Promise<void> {
    if (!stored || !this.#ownDrafts.has(worldId) || stored === this.#ownDrafts.get(worldId)) return;
    await this.backUpDraft(WorldSerializer.deserialize(stored));
  }

  async #text(key: string): Promise<string | undefined> {
    const value = await this.#store.get(key);
    return typeof value === 'string' && value ? value : undefined;
  }

  async #read(key: string): Promise<WorldDocument | undefined> {
    const text = await this.#text(key);
    return text ? WorldSerializer.deserialize(text) : undefined;
  }
}

function recordOf(document: Readonly<WorldDocument>): VersionRecord {
  const { version } = document;
  return { version, savedAt: new Date().toISOString(), json: storableText(document) };
}

/** A text too long to be read back must not replace one that can be. */
function storableText(document: WorldDocument): string {
  // The trial's hosts stay in the trial: what is built there may become a company's office.
  const entities = document.entities.filter(({ tags }) => !tags.includes(TRIAL_HOST_TAG));
  const text = WorldSerializer.serialize({ ...document, entities });
  requireReadableSize(text);
  return text;
}
