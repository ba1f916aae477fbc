/*
 * Adds, moves, copies, changes and removes the sections of the design, and changes their columns.
 * Each operation reads the current document, has a rule build the next one, and hands it to the
 * commit, which takes an unchanged reference as "nothing happened". New sections pass through one
 * helper that also selects them. Losses that marketing mail does not allow are refused before a
 * new document is built.
 */
import type { EmailColumn, EmailSection } from '#contracts/mail/design/email-document.ts';
import {
  changeColumn,
  changeSection,
  endOfContent,
  insertSectionAt,
  moveSectionTo,
  withoutSection,
} from '#rules/mail/design/arranging-rules.ts';
import { newSection, resizeColumn } from '#rules/mail/design/column-rules.ts';
import { cloneSection, withoutNulls } from '#rules/mail/design/document-rules.ts';
import {
  type Editing,
  type EditingState,
  hidesItem,
  mergeKeyOf,
  patched,
  selectionIn,
} from './editing-and-undo.ts';

export type SectionOperations = ReturnType<typeof sectionOperations>;

/** An index is a gap in the list of sections. */
export function sectionOperations(editing: Editing) {
  const { get, set } = editing;

  /** False when the design is full. */
  const place = (section: EmailSection, index: number): boolean => {
    // Without a document this ends quietly. The check has to come first, as the failed commit
    // below would otherwise be reported as a full design.
    const { document } = get();
    if (!document) return false;
    // A full design comes back from the rule as the same object, which the commit turns down.
    if (!editing.commit(insertSectionAt(document, section, index))) {
      editing.refuse('limit');
      return false;
    }
    // Set only after the commit, so a refused section never becomes the selection.
    set({ selection: { kind: 'section', id: section.id } });
    return true;
  };

  return {
    insertSection(preset: string, index?: number): string {
      const section = newSection(preset);
      place(section, index ?? gapAfterSelection(get()));
      return section.id;
    },

    insertSavedSection(section: EmailSection, index?: number): string | undefined {
      // Cloned, so that the same saved section can be inserted more than once.
      const copy = cloneSection(withoutNulls(section));
      return place(copy, index ?? gapAfterSelection(get())) ? copy.id : undefined;
    },

    moveSection(id: string, index: number): void {
      const { document } = get();
      if (document) editing.commit(moveSectionTo(document, id, index));
    },

    moveSectionBy(id: string, delta: number): void {
      const { document } = get();
      const at = document?.sections.findIndex((section) => section.id === id) ?? -1;
      // A missing section gives -1 and is caught below, as are steps past either end.
      const to = at + delta;
      if (!document || at < 0 || to < 0 || to >= document.sections.length) return;
      // The target is a gap, counted while the section still stands in its old place. Moving
      // section 1 down by one means gap 3, behind section 2; moving it up by one means gap 0.
      editing.commit(moveSectionTo(document, id, delta > 0 ? to + 1 : to));
    },

    duplicateSection(id: string): void {
      const sections = get().document?.sections ?? [];
      const at = sections.findIndex((section) => section.id === id);
      const source = sections[at];
      if (source) place(cloneSection(source), at + 1);
      else if (get().document) editing.refuse('limit');
    },

    deleteSection(id: string): void {
      const { document } = get();
      if (!document || editing.refusesLoss('sections', id)) return;
      const next = withoutSection(document, id);
      // The selection may have been the deleted section or something inside it, so it is checked
      // against the new document.
      if (editing.commit(next)) set({ selection: selectionIn(next, get().selection) });
    },

    updateSection(id: string, patch: Partial<EmailSection>): void {
      const { document } = get();
      if (!document) return;
      // Only a patch that hides is checked, so the other fields of a protected section can still
      // be edited.
      if (hidesItem(patch) && editing.refusesLoss('sections', id)) return;
      const next = changeSection(document, id, (section) => patched(section, patch));
      // The key names the section and the patched fields, so quick edits of one field, such as a
      // dragged value, become one step of undo.
      editing.commit(next, mergeKeyOf(`section:${id}`, patch));
    },

    updateColumn(id: string, patch: Partial<EmailColumn>): void {
      const { document } = get();
      if (!document) return;
      const next = changeColumn(document, id, (column) => patched(column, patch));
      editing.commit(next, mergeKeyOf(`column:${id}`, patch));
    },

    setColumnWidth(id: string, width: number): void {
      const { document } = get();
      if (!document) return;
      // The same key as updateColumn gives for a patch of the width alone, so both ways of
      // resizing join into one step.
      editing.commit(resizeColumn(document, id, width), mergeKeyOf(`column:${id}`, { width }));
    },
  };
}

/** Never below the links to unsubscribe. */
function gapAfterSelection({ document, selection, place }: EditingState): number {
  if (!document) return 0;
  // A live selection wins over the remembered place. With neither, the id is undefined and the
  // section goes to the end of the content.
  const id = (selection ?? place)?.id;
  const at = document.sections.findIndex(
    (section) =>
      section.id === id ||
      section.columns.some(
        (column) => column.id === id || column.blocks.some((one) => one.id === id),
      ),
  );
  const end = endOfContent(document);
  // With the content ending at gap 2, a selection in section 0 gives gap 1, while one in the
  // footer, section 2, gives 2 and not 3.
  return at < 0 ? end : Math.min(at + 1, end);
}
