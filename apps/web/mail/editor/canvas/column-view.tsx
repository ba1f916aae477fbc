/*
 * Draws one column with its blocks and takes the drops that concern blocks. While something
 * fitting is dragged over it, the handlers write the nearest gap to the shared canvas state, and
 * the column reads that gap back to show a mark there. The drop itself is carried out from the
 * same state, so it lands where the last drag-over aimed. A press or focus on the column selects
 * it in the design store.
 */
import { type DragEvent, Fragment, type MouseEvent, memo, type ReactNode } from 'react';
import type { EmailColumn } from '#contracts/mail/design/email-document.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { useDefaultCopy } from '#mail/editor/use-default-copy.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import type { MailDevice } from '#rules/mail/design/block-rules.ts';
import { BlockView } from './block-view.tsx';
import { aimAt, canvasState } from './canvas-state.ts';
import { DropMark } from './drop-mark.tsx';
import { finishDrop, gapAt } from './dropping.ts';
import { paddingOf } from './mail-styles.ts';

interface ColumnViewProps {
  /**
   * Its width is a percentage of the row.
   */
  column: EmailColumn;
  /** Both count from 0. */
  sectionIndex: number;
  columnIndex: number;
  /**
   * A column that stands alone fills the row and is left out of the tab order.
   */
  isOnly: boolean;
  settings: EmailDocumentSettings;
  device: MailDevice;
  /**
   * The memo below compares props by identity, so this set has to stay the same object for as long
   * as its content does, or the column is drawn again with its section each time.
   */
  protectedBlocks: ReadonlySet<string>;
}

export const ColumnView = memo(function ColumnView(props: ColumnViewProps) {
  const { column, settings, device, protectedBlocks } = props;
  const { id, blocks } = column;
  const { t } = useEditorText();
  const { dropIndex, dropHandlers } = useBlockDrop(id);
  const isSelected = mailBuilderStore(({ selection }) => selection?.id === id);

  const markAt = (index: number): ReactNode => {
    // While the drag aims elsewhere the index is null, which equals no gap, so nothing is drawn.
    if (index !== dropIndex) return null;
    // Gaps count from 0 but are spoken from 1: gap 0 in the second column of the first section
    // reads as section 1, column 2, position 1.
    const label = t('stDropInto', {
      section: props.sectionIndex + 1,
      column: props.columnIndex + 1,
      position: index + 1,
    });
    return <DropMark kind="block" label={label} />;
  };

  const select = () => mailBuilderStore.getState().select({ kind: 'column', id });

  function press(event: MouseEvent) {
    // The section around it selects itself on a press as well and would take the selection from
    // the column.
    event.stopPropagation();
    select();
  }

  // On the phone columns stand one below the other, so the stored share applies only on the wider
  // device and beside other columns.
  const width = device === 'mobile' || props.isOnly ? '100%' : `${column.width}%`;
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
    <div
      ref={keepFocusInList}
      className="mail-column"
      role="group"
      aria-label={t('bColumn')}
      // Else a press in it would focus the section around it.
      tabIndex={props.isOnly ? -1 : 0}
      data-column-id={id}
      data-selected={isSelected || undefined}
      data-valign={column.valign}
      style={{ width, background: column.background, padding: paddingOf(column.padding) }}
      onMouseDown={press}
      onFocus={(event) => event.target === event.currentTarget && select()}
      {...dropHandlers}
    >
      {blocks.length === 0 && dropIndex === null && (
        <p className="mail-column-empty">{t('bEmptyColumn')}</p>
      )}
      {blocks.map((block, index) => (
        <Fragment key={block.id}>
          {markAt(index)}
          <BlockView
            block={block}
            settings={settings}
            device={device}
            isProtected={protectedBlocks.has(block.id)}
            isFirst={index === 0}
            isLast={index === blocks.length - 1}
          />
        </Fragment>
      ))}
      {markAt(blocks.length)}
    </div>
  );
});

function useBlockDrop(columnId: string) {
  const readOnly = useReadOnly();
  const copy = useDefaultCopy();
  // Reduced to a number or null, so that a column is not drawn again while the drag moves about in
  // another one.
  const dropIndex = canvasState(({ target }) =>
    target?.kind === 'block' && target.columnId === columnId ? target.index : null,
  );

  /** Layouts and sections pass on to the page, and so do files. */
  const takes = () => {
    // Read when the event comes, not subscribed to: a drag that starts or ends need not redraw the
    // columns.
    const kind = canvasState.getState().payload?.kind;
    return !readOnly && (kind === 'palette' || kind === 'block');
  };

  const dropHandlers = {
    onDragOver(event: DragEvent) {
      if (!takes()) return;
      // A browser allows a drop only where the drag-over was prevented.
      event.preventDefault();
      event.stopPropagation();
      const isMove = canvasState.getState().payload?.kind === 'block';
      event.dataTransfer.dropEffect = isMove ? 'move' : 'copy';
      // Only direct children that carry the attribute are counted. The drop mark lies among them
      // without it and so does not shift the index.
      const blocks = event.currentTarget.querySelectorAll(':scope > [data-block-id]');
      aimAt({ kind: 'block', columnId, index: gapAt([...blocks], event.clientY) });
    },
    onDrop(event: DragEvent) {
      if (!takes()) return;
      event.preventDefault();
      event.stopPropagation();
      // Takes no position from this event. What counts is the target that the last drag-over left
      // in the canvas state.
      finishDrop(copy);
    },
  };
  return { dropIndex, dropHandlers };
}
