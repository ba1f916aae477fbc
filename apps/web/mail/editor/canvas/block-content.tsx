/*
 * Draws one block of the design on the canvas, with the look its own fields and the settings of
 * the document give it. The outer component sets padding, alignment and box, and a switch on the
 * type picks the component for the inside. A field that the block leaves open falls back to the
 * settings or to a shared constant. Empty texts appear as an ellipsis, so that the block can still
 * be seen and chosen.
 */
import { type CSSProperties, memo, type ReactNode } from 'react';
import type { BlockOf, EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { ForeignHtml } from '#mail/design/cleaning/foreign-html.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import {
  LINE_COLOUR,
  NETWORK_NAMES,
  QUIET_COLOUR,
  SMALL_PRINT,
  USUAL_PADDING,
} from '#rules/mail/design/block-looks.ts';
import { boxStyle, paddingOf } from './mail-styles.ts';
import { PictureContent } from './picture-content.tsx';
import { WrittenHeading, WrittenText } from './written-content.tsx';

interface BlockContentProps<Block extends EmailBlock = EmailBlock> {
  /** As the device shows it. */
  block: Block;
  settings: EmailDocumentSettings;
}

/** Nearly as the mail will look; the mail itself is drawn by the service. */
export const BlockContent = memo(function BlockContent({ block, settings }: BlockContentProps) {
  // A spacer is nothing but its height, so it returns before padding and box are worked out. This
  // also narrows the type to what contentOf accepts.
  if (block.type === 'spacer') return <div style={{ height: block.height }} />;
  const align = 'align' in block ? block.align : undefined;
  // The box is spread last, so whatever boxStyle sets wins over the padding and alignment above
  // it. Without an alignment of its own, the block starts at the side where its language begins.
  const inside: CSSProperties = {
    padding: paddingOf(block.padding, USUAL_PADDING[block.type]),
    textAlign: align ?? (settings.direction === 'rtl' ? 'right' : 'left'),
    ...(block.box && boxStyle(block.box)),
  };
  const content = (
    <div className="mail-block-box" style={inside}>
      {contentOf(block, settings)}
    </div>
  );
  // The margin is drawn as padding of an outer element, which keeps it outside the background and
  // border of the box and keeps it from collapsing with that of a neighbour.
  const margin = block.box?.margin;
  return margin ? <div style={{ padding: paddingOf(margin) }}>{content}</div> : content;
});

function contentOf(
  block: Exclude<EmailBlock, { type: 'spacer' }>,
  settings: EmailDocumentSettings,
): ReactNode {
  switch (block.type) {
    case 'heading':
      return <WrittenHeading block={block} settings={settings} />;
    case 'text':
      return <WrittenText block={block} settings={settings} />;
    case 'image':
    case 'logo':
      return <PictureContent block={block} settings={settings} />;
    case 'button':
      return <ButtonContent block={block} settings={settings} />;
    case 'divider':
      return <DividerContent block={block} />;
    case 'social':
      return <SocialContent block={block} settings={settings} />;
    case 'menu':
      return <MenuContent block={block} settings={settings} />;
    case 'html':
      // Markup of nothing but white space counts as empty.
      return block.html.trim() ? (
        <ForeignHtml className="mail-html-block" html={block.html} />
      ) : (
        <p>…</p>
      );
    case 'footer':
      return <FooterContent block={block} />;
    case 'unsubscribe':
      return <UnsubscribeContent block={block} />;
  }
}

function ButtonContent({ block, settings: { button } }: BlockContentProps<BlockOf<'button'>>) {
  // A radius of 0 is a real choice and is kept, because only a missing one falls back. A font size
  // of 0 is no usable size, so it takes that of the settings.
  const style: CSSProperties = {
    display: block.fullWidth ? 'block' : 'inline-block',
    padding: paddingOf(block.innerPadding ?? button.padding),
    borderRadius: block.radius ?? button.radius,
    background: block.background ?? button.background,
    color: block.color ?? button.color,
    fontSize: block.fontSize || button.fontSize,
    fontWeight: 'bold',
    lineHeight: 1.2,
    textAlign: 'center',
  };
  return <span style={style}>{block.text || '…'}</span>;
}

function DividerContent({ block }: { block: BlockOf<'divider'> }) {
  // The defaults stand in for missing fields only, and the width is a share of the block in
  // percent: 100 draws the line from edge to edge.
  const { thickness = 1, color = LINE_COLOUR, width = 100 } = block;
  return <div style={{ borderTop: `${thickness}px solid ${color}`, width: `${width}%` }} />;
}

function SocialContent({ block, settings }: BlockContentProps<BlockOf<'social'>>) {
  const color = block.color ?? settings.linkColor;
  // A link without a label shows the name of its network. The position serves as key, as nothing
  // read here tells two links of the same network apart.
  return block.links.map(({ network, label }, index) => (
    <span key={index} className="mail-social-link" style={{ color }}>
      {label || NETWORK_NAMES[network]}
    </span>
  ));
}

function MenuContent({ block, settings }: BlockContentProps<BlockOf<'menu'>>) {
  // Colour comes from the links of the document, but the size has its own fallback of 14 and does
  // not follow the settings.
  const style = {
    color: block.color ?? settings.linkColor,
    fontSize: block.fontSize || 14,
    lineHeight: 1.4,
  };
  return (
    <div style={style}>
      {block.items.map(({ label }, index) => (
        <span key={index} className="mail-menu-item">
          {label || '…'}
        </span>
      ))}
    </div>
  );
}

function smallPrint({ fontSize, color }: BlockOf<'footer'> | BlockOf<'unsubscribe'>) {
  // A size of 0 or none spreads nothing, so that of the small print remains. The colour comes last
  // and replaces any in SMALL_PRINT.
  return { ...SMALL_PRINT, ...(fontSize && { fontSize }), color: color ?? QUIET_COLOUR };
}

function FooterContent({ block }: { block: BlockOf<'footer'> }) {
  const { t } = useEditorText();
  // Address and written part appear independently of each other. The address is a translated label
  // here, not the real one.
  return (
    <div style={smallPrint(block)}>
      {block.showAddress && <p>{t('bVarAddress')}</p>}
      {block.html.trim() && <ForeignHtml className="mail-text" html={block.html} />}
    </div>
  );
}

function UnsubscribeContent({ block }: { block: BlockOf<'unsubscribe'> }) {
  // The second link and the dot before it appear only together, so no separator is left over when
  // there is no text for preferences.
  return (
    <p style={smallPrint(block)}>
      <u>{block.text || '…'}</u>
      {block.preferenceText && (
        <>
          {' · '}
          <u>{block.preferenceText}</u>
        </>
      )}
    </p>
  );
}
