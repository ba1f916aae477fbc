/*
 * Lists the block types that can be put into the mail, as buttons that work in two ways. A click
 * adds the block through the store at once, along with the default copy; a drag hands its type to
 * the canvas state, which takes it from there until the drag ends. The order and icons come from
 * one table, while the names come from the shared list of block names. In read-only mode both ways
 * are shut.
 */
import {
  AlignLeft,
  Code,
  Heading,
  Image,
  type LucideIcon,
  MailX,
  Menu,
  Minus,
  MousePointerClick,
  MoveVertical,
  PanelBottom,
  Share2,
  Stamp,
} from 'lucide-react';
import type { BlockType } from '#contracts/mail/design/email-blocks.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { BLOCK_NAMES } from '#mail/editor/block-names.ts';
import { endDrag, startDrag } from '#mail/editor/canvas/canvas-state.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { useDefaultCopy } from '#mail/editor/use-default-copy.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';

/** What most mails need comes first. */
const PALETTE_ITEMS: readonly (readonly [BlockType, LucideIcon])[] = [
  ['heading', Heading],
  ['text', AlignLeft],
  ['image', Image],
  ['button', MousePointerClick],
  ['logo', Stamp],
  ['divider', Minus],
  ['spacer', MoveVertical],
  ['social', Share2],
  ['menu', Menu],
  ['html', Code],
  ['footer', PanelBottom],
  ['unsubscribe', MailX],
];

export function BlockPalette() {
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  const copy = useDefaultCopy();
  // Actions are taken from the store without subscribing, so the palette does not rerender with
  // each edit of the mail.
  const { addBlock } = mailBuilderStore.getState();
  return (
    <div className="mail-palette">
      {PALETTE_ITEMS.map(([type, Icon]) => (
        <button
          key={type}
          type="button"
          data-type={type}
          disabled={readOnly}
          draggable={!readOnly}
          onClick={() => addBlock(type, copy)}
          onDragStart={(event) => startDrag(event.dataTransfer, { kind: 'palette', type })}
          onDragEnd={endDrag}
        >
          <Icon />
          {t(BLOCK_NAMES[type])}
        </button>
      ))}
    </div>
  );
}
