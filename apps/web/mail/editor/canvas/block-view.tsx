/*
 * Wraps a drawn block in what makes it editable: choosing, dragging, writing and a toolbar.
 * Selection and edits go through the builder store, while the block being written in is kept in
 * the state of the canvas. Pressing the mouse or focusing selects the block, and a double click or
 * Enter starts writing. While it is written in, or when the design is read only, it cannot be
 * dragged and shows no toolbar.
 */
import { type KeyboardEvent, type MouseEvent, memo, useState } from 'react';
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { isFocusLost } from '#core/browser/use-heading-focus.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { BLOCK_NAMES } from '#mail/editor/block-names.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import { applyMobileOverrides, type MailDevice } from '#rules/mail/design/block-rules.ts';
import { BlockContent } from './block-content.tsx';
import { canvasState, endDrag, startDrag } from './canvas-state.ts';
import { NodeToolbar } from './node-toolbar.tsx';
import { usePlaceAnnouncement } from './use-place-announcement.ts';

interface BlockViewProps {
  block: EmailBlock;
  settings: EmailDocumentSettings;
  device: MailDevice;
  isProtected: boolean;
  isFirst: boolean;
  isLast: boolean;
}

export const BlockView = memo(function BlockView(props: BlockViewProps) {
  const { block, settings, device, isProtected } = props;
  const { id, type } = block;
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  const announcePlace = usePlaceAnnouncement();
  // The selector gives a boolean, so a change of selection redraws only the block that loses it
  // and the one that gains it.
  const isSelected = mailBuilderStore(({ selection }) => selection?.id === id);
  const isWriting = canvasState(({ writingId }) => writingId === id);
  const [isHovered, setHovered] = useState(false);
  // Taken for its operations alone. Values read from it would not redraw the block when they
  // change, which is why the selection comes from the hook above.
  const store = mailBuilderStore.getState();
  // Only for display: the toolbar and the drag pass the id, so the overrides for phones are not
  // written back into the block.
  const shown = applyMobileOverrides(block, device);
  const label = t(BLOCK_NAMES[type]);
  const select = () => store.select({ kind: 'block', id });

  function write() {
    // Other types have no text to write on the canvas, so a double click or Enter on them changes
    // nothing.
    const isWritten = type === 'heading' || type === 'text';
    if (isWritten && !readOnly) canvasState.setState({ writingId: id });
  }

  function press(event: MouseEvent) {
    // Keeps the press from elements around the block, whose own handlers could replace this
    // selection.
    event.stopPropagation();
    select();
  }

  function pressKey(event: KeyboardEvent) {
    // Key presses bubble up from the toolbar and from the text being written. Enter there has its
    // own meaning and must not start writing.
    if (event.key !== 'Enter' || event.target !== event.currentTarget) return;
    // The writing field may take the focus at once, and the same key press must not act in it as
    // well.
    event.preventDefault();
    write();
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
    <div
      ref={keepKeyboard}
      className="mail-block"
      role="group"
      aria-label={label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keys of the page act on the chosen block
      tabIndex={0}
      data-block-id={id}
      data-type={type}
      data-selected={isSelected || undefined}
      data-hidden={shown.hidden || undefined}
      data-protected={isProtected || undefined}
      draggable={!readOnly && !isWriting}
      onMouseDown={press}
      onFocus={(event) => event.target === event.currentTarget && select()}
      onDoubleClick={write}
      onKeyDown={pressKey}
      onMouseEnter={() => setHovered(true)}
      onMouseLeave={() => setHovered(false)}
      onDragStart={(event) => {
        // Without this, a draggable element around the block would also handle the start and put
        // itself in place of the block.
        event.stopPropagation();
        startDrag(event.dataTransfer, { kind: 'block', id });
      }}
      onDragEnd={endDrag}
    >
      <BlockContent block={shown} settings={settings} />
      {!readOnly && !isWriting && (isSelected || isHovered) && (
        <NodeToolbar
          label={label}
          isHidden={shown.hidden}
          isProtected={isProtected}
          canUp={!props.isFirst}
          canDown={!props.isLast}
          onMove={(delta) => {
            // The move comes first, so that the announcement can tell the new place.
            store.moveBlockBy(id, delta);
            announcePlace();
          }}
          onDuplicate={() => store.duplicateBlock(id)}
          onDelete={() => store.deleteBlock(id)}
        />
      )}
    </div>
  );
});

/** A block that moves to another column is drawn anew. */
function keepKeyboard(block: HTMLElement | null): void {
  // React calls this with the element when it is mounted and with null when it goes. Null has no
  // id and matches no selection. The function stands outside the component, so its identity stays
  // the same and a plain redraw does not call it again.
  const { selection } = mailBuilderStore.getState();
  const isChosen = selection !== null && selection.id === block?.dataset.blockId;
  // Focus is taken only when it was lost, as when the old element vanished during a move, so a
  // field in use elsewhere keeps it.
  if (isChosen && isFocusLost()) block?.focus({ preventScroll: true });
}
