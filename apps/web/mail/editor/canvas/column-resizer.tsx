/*
 * Draws a separator on the boundary after one column of a section and turns a horizontal drag of
 * it into a new width for that column. A press captures the pointer, each later move measures it
 * against the row around the separator, and the result goes to the design store as a percentage.
 * The separator keeps no width of its own: its place is computed from the section it is given.
 */
import type { PointerEvent } from 'react';
import type { EmailSection } from '#contracts/mail/design/email-document.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';

interface ColumnResizerProps {
  section: EmailSection;
  /** Of the column before it. */
  at: number;
  direction: EmailDocumentSettings['direction'];
}

/** Stands between two columns. While it is held, the pointer belongs to it. */
export function ColumnResizer({ section, at, direction }: ColumnResizerProps) {
  const { t } = useEditorText();
  const column = section.columns[at];
  if (!column) return null;

  function move(event: PointerEvent) {
    const row = event.currentTarget.parentElement;
    // Moves also arrive when the pointer merely passes over, and without the capture they would
    // resize the column.
    if (!row || !column || !event.currentTarget.hasPointerCapture(event.pointerId)) return;
    const { left, right, width } = row.getBoundingClientRect();
    // In a right-to-left mail the first column starts at the right edge, so the distance counts
    // from there.
    const distance = direction === 'rtl' ? right - event.clientX : event.clientX - left;
    const before = section.columns.slice(0, at).reduce((sum, one) => sum + one.width, 0);
    const reached = Math.round((distance * 100) / Math.max(1, width));
    // The pointer gives the end of the column, not its width. In a row 600 wide, a pointer 390
    // from the start has reached 65; with 30 taken by the columns before, the column gets 35.
    mailBuilderStore.getState().setColumnWidth(column.id, reached - before);
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule cannot be dragged
    <div
      className="mail-column-resizer"
      role="separator"
      aria-orientation="vertical"
      aria-label={t('stResizeColumns')}
      data-tip={t('stResizeColumns')}
      style={{ insetInlineStart: `${widthUpTo(section, at)}%` }}
      onMouseDown={(event) => event.stopPropagation()}
      onPointerDown={(event) => {
        event.preventDefault();
        event.stopPropagation();
        event.currentTarget.setPointerCapture(event.pointerId);
      }}
      onPointerMove={move}
    />
  );
}

function widthUpTo({ columns }: EmailSection, at: number): number {
  // The column itself is counted too: widths of 30, 40 and 30 put the separator after the second
  // at 70.
  return columns.slice(0, at + 1).reduce((sum, { width }) => sum + width, 0);
}
