import type { BlockType, SocialNetwork } from '#contracts/mail/design/email-blocks.ts';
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

const NETWORK_NAMES: Partial<Record<SocialNetwork, string>> = {
  linkedin: 'LinkedIn',
  youtube: 'YouTube',
  tiktok: 'TikTok',
  whatsapp: 'WhatsApp',
};

export function networkName(network: SocialNetwork): string {
  return NETWORK_NAMES[network] ?? network.charAt(0).toUpperCase() + network.slice(1);
}
