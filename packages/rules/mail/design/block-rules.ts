/*
 * Builds new blocks with their starting values and works out what a block or section looks like on
 * a phone. The stored item holds the desktop look plus an optional mobile part, and the two apply
 * functions merge that part into a copy for display. On desktop, or without a mobile part, they
 * return the item itself, so callers must not write to the result. BLOCK_FIELD_SUPPORT decides
 * which shared fields a block type takes over, while width and height are handled per type.
 */
import type {
  BlockMobileOverride,
  BlockType,
  BoxPadding,
  EmailBlock,
} from '#contracts/mail/design/email-blocks.ts';
import type { EmailSection } from '#contracts/mail/design/email-document.ts';
import { newDocumentId } from './document-rules.ts';

/** Which blocks have the fields that a phone may show differently. */
export const BLOCK_FIELD_SUPPORT: Record<'align' | 'fontSize' | 'padding', readonly BlockType[]> = {
  align: ['heading', 'text', 'image', 'button', 'social', 'logo', 'menu', 'footer', 'unsubscribe'],
  fontSize: ['heading', 'text', 'button', 'menu', 'footer', 'unsubscribe'],
  padding: [
    'heading',
    'text',
    'image',
    'button',
    'divider',
    'social',
    'logo',
    'menu',
    'html',
    'footer',
    'unsubscribe',
  ],
};

/** What new blocks say, in the language of whoever adds them. */
export interface DefaultCopy {
  heading: string;
  paragraph: string;
  button: string;
  unsubscribe: string;
}

export const evenPadding = (all: number): BoxPadding => ({
  top: all,
  right: all,
  bottom: all,
  left: all,
});

export function defaultBlock(type: BlockType, copy: DefaultCopy): EmailBlock {
  const id = newDocumentId('b');
  // Where a case spreads this and then names a padding, the later one wins: a button gets 12 on
  // all sides, not 8.
  const centred = { align: 'center', padding: evenPadding(8) } as const;
  switch (type) {
    case 'heading':
      return { id, type, level: 2, text: copy.heading, padding: evenPadding(8) };
    case 'text':
      return { id, type, html: `<p>${copy.paragraph}</p>`, padding: evenPadding(8) };
    case 'image':
      return { id, type, src: '', alt: '', align: 'center', padding: evenPadding(0) };
    case 'button':
      return { id, type, text: copy.button, url: 'https://', ...centred, padding: evenPadding(12) };
    case 'divider':
      return { id, type, thickness: 1, width: 100, padding: evenPadding(8) };
    case 'spacer':
      return { id, type, height: 24 };
    case 'social': {
      // The address is a bare start for the user to complete.
      const links = (['linkedin', 'x'] as const).map((network) => ({ network, url: 'https://' }));
      return { id, type, links, ...centred };
    }
    case 'logo':
      return { id, type, alt: '', width: 160, ...centred, padding: evenPadding(12) };
    case 'menu':
      return { id, type, items: [{ label: 'Home', url: 'https://' }], ...centred };
    case 'html':
      return { id, type, html: '<p></p>', padding: evenPadding(0) };
    case 'footer':
      return { id, type, html: '', showAddress: true, fontSize: 12, ...centred };
    case 'unsubscribe':
      return { id, type, text: copy.unsubscribe, fontSize: 12, ...centred };
  }
}

export type MailDevice = 'desktop' | 'mobile';

/** The block as that device shows it. */
export function applyMobileOverrides(block: EmailBlock, device: MailDevice): EmailBlock {
  if (device === 'desktop' || !block.mobile) return block;
  const { hidden, width, height } = block.mobile;
  // A shallow copy, so the assignments below leave the stored block alone.
  const shown: EmailBlock = { ...block, ...supportedFields(block.type, block.mobile) };
  // A phone can hide more than the desktop but cannot bring back what is hidden there: hidden true
  // on the block and false for mobile still gives true.
  if (hidden !== undefined) shown.hidden = hidden || block.hidden === true;
  // Zero counts as unset here, as it does for height and font size.
  if (width && (shown.type === 'image' || shown.type === 'logo')) shown.width = width;
  if (height && shown.type === 'spacer') shown.height = height;
  // An image without a crop ignores the height. The crop is copied because the shallow copy above
  // still shares it with the stored block.
  if (height && shown.type === 'image' && shown.crop) shown.crop = { ...shown.crop, height };
  return shown;
}

/**
 * Drops fields that the type does not have, so that a divider with a mobile font size of 9 shows
 * none. Spreading a false or undefined value adds no key, which keeps the block's own value in
 * place.
 */
function supportedFields(type: BlockType, { align, fontSize, padding }: BlockMobileOverride) {
  const supports = (field: keyof typeof BLOCK_FIELD_SUPPORT) =>
    BLOCK_FIELD_SUPPORT[field].includes(type);
  return {
    ...(align && supports('align') && { align }),
    ...(fontSize && supports('fontSize') && { fontSize }),
    ...(padding && supports('padding') && { padding }),
  };
}

/** The section as that device shows it. */
export function applySectionOverrides(section: EmailSection, device: MailDevice): EmailSection {
  if (device === 'desktop' || !section.mobile) return section;
  // Hiding follows the same rule as for blocks: a section hidden on desktop stays hidden on a
  // phone.
  const { hidden, padding, background } = section.mobile;
  return {
    ...section,
    ...(hidden !== undefined && { hidden: hidden || section.hidden === true }),
    ...(padding && { padding }),
    ...(background && { background }),
  };
}
