/*
 * Holds the operations on the design as a whole: loading, marking as saved, settings, selection,
 * and the way between builder and code. Ordinary edits go through `editing.commit`, while loading
 * and the mode changes write the document and both undo lists directly. Direction and language
 * stand in the meta as well as in the document settings, so operations that may change them in the
 * design bring the meta into line. `changes` counts upwards from the last load or save.
 */
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import type { MailBrand } from '#contracts/mail/settings/brand.ts';
import { applyBrandToDocument } from '#rules/mail/design/brand-rules.ts';
import { normalizeEmailDocument } from '#rules/mail/design/document-rules.ts';
import {
  type Editing,
  type EditorMeta,
  type EditorSelection,
  mergeKeyOf,
  metaFollowing,
  patched,
  withStep,
} from './editing-and-undo.ts';

/** What a return from code mode replaced, so that it can be put back. */
export interface CodeSnapshot {
  html: string;
  document: EmailDocument | null;
  /**
   * Both lists are kept whole, because returning from code adds to the first and empties the
   * second.
   */
  past: readonly EmailDocument[];
  future: readonly EmailDocument[];
}

export type DocumentOperations = ReturnType<typeof documentOperations>;

/** Loading, saving, the modes, and what concerns the whole design. */
export function documentOperations(editing: Editing) {
  const { get, set } = editing;
  // Cleared whenever another document takes the place of the current one: a selection or a run of
  // typing from before would refer to blocks that may be gone.
  const swapped = { mergeKey: null, selection: null, place: null, refusal: null };

  return {
    /** Loads a template. One that cannot be read fails: an empty design would be saved over it. */
    reset(document: EmailDocument | null | undefined, meta: EditorMeta): void {
      set({
        document: document ? normalizeEmailDocument(document) : null,
        meta,
        past: [],
        future: [],
        savedAt: null,
        changes: 0,
        ...swapped,
      });
    },

    markSaved(at = Date.now()): void {
      set({ changes: 0, savedAt: at });
    },

    setMeta(patch: Partial<EditorMeta>): void {
      const { document, meta, changes } = get();
      const direction = patch.direction ?? document?.settings.direction;
      // Only a real turn builds a new document. It is written without a commit, so it adds no step
      // of undo here.
      const turns = document && direction && direction !== document.settings.direction;
      set({
        ...(turns && { document: { ...document, settings: { ...document.settings, direction } } }),
        meta: { ...meta, ...patch },
        mergeKey: null,
        changes: changes + 1,
      });
    },

    replaceDocument(document: EmailDocument): void {
      // Read before the commit, since `metaFollowing` needs the document that was replaced.
      const { document: before, meta, changes } = get();
      if (before) editing.commit(document);
      else set({ document, changes: changes + 1, mergeKey: null });
      set({ selection: null, meta: metaFollowing(meta, before, document) });
    },

    returnFromCode(document: EmailDocument): CodeSnapshot {
      // These values are taken before `set` and make up the snapshot. An earlier design also goes
      // onto the undo list; without one the list stays as it was.
      const { document: before, meta, past, future, changes } = get();
      const { direction, language } = document.settings;
      set({
        document,
        past: before ? withStep(past, before) : past,
        future: [],
        changes: changes + 1,
        meta: { ...meta, mode: 'builder', direction, language },
        ...swapped,
      });
      return { html: meta.html, document: before, past, future };
    },

    // Puts the undo lists back instead of extending them, so steps made since the return are
    // dropped. `mode` and `html` are spread last and win over the meta that follows the document.
    restoreCode({ html, document, past, future }: CodeSnapshot): void {
      const { document: before, meta, changes } = get();
      set({
        document,
        past,
        future,
        changes: changes + 1,
        meta: { ...metaFollowing(meta, before, document), mode: 'code', html },
        ...swapped,
      });
    },

    commit(document: EmailDocument, mergeKey?: string): void {
      editing.commit(document, mergeKey ?? null);
    },

    clearRefusal(): void {
      set({ refusal: null });
    },

    select(selection: EditorSelection | null): void {
      set({ selection, place: null, mergeKey: null });
    },

    /** For a palette: nothing is selected, but what it adds goes where the selection was. */
    leaveSelection(): void {
      const { selection, place } = get();
      // Called again with nothing selected, this keeps the place remembered before.
      set({ selection: null, place: selection ?? place, mergeKey: null });
    },

    // Merges unless told otherwise, unlike `updateBlock`.
    updateSettings(patch: Partial<EmailDocumentSettings>, merge = true): void {
      const { document, meta } = get();
      if (!document) return;
      const settings = patched(document.settings, patch);
      // Unchanged settings keep the same document object, so no new one is made for an edit that
      // changes nothing.
      const next = settings === document.settings ? document : { ...document, settings };
      editing.commit(next, merge ? mergeKeyOf('settings', patch) : null);
      // What the patch leaves out falls back on the meta, so a patch for other settings does not
      // touch it.
      const { direction = meta.direction, language = meta.language } = patch;
      if (direction !== meta.direction || language !== meta.language)
        set({ meta: { ...meta, direction, language } });
    },

    /** One step of undo takes all of it back. */
    applyBrand(brand: MailBrand): void {
      const { document } = get();
      if (document) editing.commit(applyBrandToDocument(document, brand));
    },
  };
}
