import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import type { MailKind } from '#contracts/mail/design/templates.ts';
import { protectedItems, walkBlocks } from '#rules/mail/design/document-rules.ts';

/** The facts of the template that are edited beside its design. */
export interface EditorMeta {
  kind: MailKind;
  mode: 'builder' | 'code';
  /** What is edited in code mode. */
  html: string;
  name: string;
  subject: string;
  preheader: string;
  direction: 'ltr' | 'rtl';
  language: string;
}

export interface EditorSelection {
  kind: 'section' | 'column' | 'block';
  id: string;
}

export interface EditorRefusal {
  code: 'limit' | 'invalid_target' | 'protected';
  /** Milliseconds since the epoch. */
  at: number;
}

export interface EditingState {
  /** None for a template that was only ever written as code. */
  document: EmailDocument | null;
  meta: EditorMeta;
  /** Oldest first. */
  past: readonly EmailDocument[];
  /** Next first. */
  future: readonly EmailDocument[];
  /** The next commit with this key joins the last undo step. */
  mergeKey: string | null;
  selection: EditorSelection | null;
  /** What was selected when a palette took the inspector's place: new content goes there. */
  place: EditorSelection | null;
  /** Edits since the last save. */
  changes: number;
  savedAt: number | null;
  refusal: EditorRefusal | null;
}

const MOST_STEPS = 100;
/** After a pause, typing begins a new step of undo. */
const PAUSE_MS = 3000;

/** What the store's operations are written with. */
export class Editing {
  readonly get: () => EditingState;
  readonly set: (changed: Partial<EditingState>) => void;
  #committedAt = 0;

  constructor(get: () => EditingState, set: (changed: Partial<EditingState>) => void) {
    this.get = get;
    this.set = set;
  }

  /** The rule of the history: an edit that changes nothing leaves no trace in it. */
  commit(document: EmailDocument, mergeKey: string | null = null): boolean {
    const { document: current, past, mergeKey: lastKey, changes } = this.get();
    if (!current || document === current) return false;
    const isRun = Date.now() - this.#committedAt < PAUSE_MS;
    const joins = isRun && mergeKey !== null && mergeKey === lastKey;
    this.#committedAt = Date.now();
    this.set({
      document,
      past: joins ? past : withStep(past, current),
      future: [],
      mergeKey,
      changes: changes + 1,
      refusal: null,
    });
    return true;
  }

  refuse(code: EditorRefusal['code']): void {
    this.set({ refusal: { code, at: Date.now() } });
  }

  /** Refuses to delete or hide what marketing mail must keep, and says whether it did. */
  refusesLoss(kind: 'sections' | 'blocks', id: string): boolean {
    const { document, meta } = this.get();
    if (!document || meta.kind !== 'marketing') return false;
    if (!protectedItems(document)[kind].has(id)) return false;
    this.refuse('protected');
    return true;
  }
}

export type UndoOperations = ReturnType<typeof undoOperations>;

export function undoOperations({ get, set }: Editing) {
  /** One step back or forth. */
  const step = (document: EmailDocument, history: Pick<EditingState, 'past' | 'future'>) => {
    const { document: before, meta, selection, changes } = get();
    set({
      document,
      ...history,
      meta: metaFollowing(meta, before, document),
      selection: selectionIn(document, selection),
      mergeKey: null,
      changes: changes + 1,
    });
  };

  return {
    undo(): void {
      const { document, past, future } = get();
      const previous = past.at(-1);
      if (!document || !previous) return;
      step(previous, { past: past.slice(0, -1), future: withNextStep(future, document) });
    },

    redo(): void {
      const { document, past, future } = get();
      const next = future[0];
      if (!document || !next) return;
      step(next, { past: withStep(past, document), future: future.slice(1) });
    },
  };
}

export function withStep(past: readonly EmailDocument[], document: EmailDocument) {
  return [...past, document].slice(-MOST_STEPS);
}

function withNextStep(future: readonly EmailDocument[], document: EmailDocument) {
  return [document, ...future].slice(0, MOST_STEPS);
}

/** Previews and saves read the direction from the facts, so these follow a swapped design. */
export function metaFollowing(
  meta: EditorMeta,
  before: EmailDocument | null,
  after: EmailDocument | null,
): EditorMeta {
  if (!after) return meta;
  const { direction, language } = after.settings;
  return {
    ...meta,
    ...(direction !== before?.settings.direction && { direction }),
    ...(language !== before?.settings.language && { language }),
  };
}

/** Nothing when its item is no longer there. */
export function selectionIn(
  document: EmailDocument,
  selection: EditorSelection | null,
): EditorSelection | null {
  if (!selection) return null;
  const { kind, id } = selection;
  const exists =
    kind === 'block'
      ? [...walkBlocks(document)].some(({ block }) => block.id === id)
      : document.sections.some((section) =>
          kind === 'section' ? section.id === id : section.columns.some((one) => one.id === id),
        );
  return exists ? selection : null;
}

/** Edits of the same fields of one item are one step of undo. */
export function mergeKeyOf(item: string, patch: object): string {
  return `${item}:${Object.keys(patch).join(',')}`;
}

/** On every device or on phones alone. */
export function hidesItem(patch: { hidden?: unknown; mobile?: { hidden?: unknown } }): boolean {
  return patch.hidden === true || patch.mobile?.hidden === true;
}

/** A field that is given as undefined is removed. Gives back the item itself when nothing differs. */
export function patched<Item extends object>(item: Item, patch: Partial<Item>): Item {
  const names = Object.keys(patch) as (keyof Item)[];
  if (names.every((name) => isSame(item[name], patch[name]))) return item;
  const entries = Object.entries({ ...item, ...patch });
  return Object.fromEntries(entries.filter(([, value]) => value !== undefined)) as Item;
}

function isSame(a: unknown, b: unknown): boolean {
  if (typeof a !== 'object' || typeof b !== 'object') return a === b;
  return JSON.stringify(a) === JSON.stringify(b);
}
