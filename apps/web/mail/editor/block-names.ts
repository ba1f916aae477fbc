/*
 * Gives each type of block the key of the text that names it, and the Record makes type checking
 * fail when one is left out.
 */
import type { BlockType } from '#contracts/mail/design/email-blocks.ts';
import type { EditorTextKey } from './editor-texts.ts';

export const BLOCK_NAMES: Record<BlockType, EditorTextKey> = {
  heading: 'bBlockHeading',
  text: 'bBlockText',
  image: 'bBlockImage',
  button: 'bBlockButton',
  divider: 'bBlockDivider',
  spacer: 'bBlockSpacer',
  social: 'bBlockSocial',
  logo: 'bBlockLogo',
  menu: 'bBlockMenu',
  html: 'bBlockHtml',
  footer: 'bBlockFooter',
  unsubscribe: 'bBlockUnsubscribe',
};
