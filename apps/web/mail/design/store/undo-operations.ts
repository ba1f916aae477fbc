/*
 * Moves the design back and forth through the history. A step puts the current design on the
 * opposite list, then shows the one it took. Facts and selection follow, and the change is counted
 * as unsaved.
 */
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import {
  type Editing,
  type EditingState,
  metaFollowing,
  selectionIn,
  withNextStep,
  withStep,
} from './editing.ts';

export type UndoOperations = ReturnType<typeof undoOperations>;

export function undoOperations({ get, set }: Editing) {
  /** One step back or forth. */
  const step = (document: EmailDocument, history: Pick<EditingState, 'past' | 'future'>) => {
    // Read before the set, since the facts follow only what differs between both designs.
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
      // From past [A, B] and design C, this shows B with past [A] and C first in the future.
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
