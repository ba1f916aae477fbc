/*
 * Draws the picture of an image or logo block, or something in its place when there is none to
 * show. The address decides first, then the type of the block: a local file gives a broken
 * placeholder, a usable address the picture, an empty image a hint, and an empty logo its
 * alternative text.
 */
import { Image as ImageMark, ImageOff } from 'lucide-react';
import type { CSSProperties, ReactNode } from 'react';
import type { BlockOf } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { isLocalFile } from '#mail/editor/health/health-rules.ts';
import { LOGO_WIDTH } from '#rules/mail/design/block-looks.ts';

interface PictureContentProps {
  block: BlockOf<'image'> | BlockOf<'logo'>;
  settings: EmailDocumentSettings;
}

export function PictureContent({ block, settings }: PictureContentProps) {
  const { t } = useEditorText();
  // Has to come before the test for any address, because the path of a local file is not empty and
  // would be drawn as a picture.
  if (isLocalFile(block.src)) {
    return (
      <Placeholder icon={<ImageOff />} isBroken>
        {t('bImageNotUploaded')}
        <code dir="ltr">{block.src}</code>
      </Placeholder>
    );
  }
  // Browsers let a picture be dragged by itself, which would get in the way of dragging the block
  // around it.
  if (block.src)
    return <img src={block.src} alt={block.alt} style={pictureStyle(block)} draggable={false} />;
  if (block.type === 'image')
    return <Placeholder icon={<ImageMark />}>{t('bImageSource')}</Placeholder>;
  // Only logos get here. Without a text either, an ellipsis keeps something visible to press on.
  return (
    <span dir="auto" style={{ color: settings.headingColor, fontSize: 20, fontWeight: 'bold' }}>
      {block.alt || '…'}
    </span>
  );
}

function pictureStyle(block: PictureContentProps['block']): CSSProperties {
  const isCentred = block.align === 'center';
  // A width of 0 counts as unset: a logo then gets its standard width and an image the full one.
  const style: CSSProperties = {
    display: isCentred ? 'block' : 'inline',
    margin: isCentred ? '0 auto' : undefined,
    width: block.width || (block.type === 'logo' ? LOGO_WIDTH : '100%'),
    maxWidth: '100%',
    height: 'auto',
  };
  // Crop and radius are read for images only.
  if (block.type === 'logo') return style;
  // A crop fixes the height in place of the automatic one. The picture then fills that frame, and
  // the focus says which part of its height stays visible.
  const { crop, radius } = block;
  return {
    ...style,
    borderRadius: radius,
    ...(crop && {
      height: crop.height,
      objectFit: 'cover',
      objectPosition: `center ${crop.focus}`,
    }),
  };
}

interface PlaceholderProps {
  icon: ReactNode;
  isBroken?: boolean;
  children: ReactNode;
}

function Placeholder({ icon, isBroken, children }: PlaceholderProps) {
  return (
    <div className="mail-picture-missing" data-broken={isBroken}>
      {icon}
      <span>{children}</span>
    </div>
  );
}
