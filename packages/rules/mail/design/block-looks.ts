import type { BlockOf, BlockType, SocialNetwork } from '#contracts/mail/design/email-blocks.ts';

// How a block looks that says nothing of its own: in the mail, on the canvas and in the inspectors.

export const QUIET_COLOUR = '#6b6f84';
export const LINE_COLOUR = '#e6e7ee';

export const HEADING_SIZES: Record<BlockOf<'heading'>['level'], number> = { 1: 28, 2: 22, 3: 18 };
export const LOGO_WIDTH = 160;
export const SMALL_PRINT = { fontSize: 12, lineHeight: 1.6 };

/** In pixels, on all four sides. */
export const USUAL_PADDING: Record<BlockType, number> = {
  heading: 8,
  text: 8,
  image: 0,
  button: 8,
  divider: 8,
  spacer: 0,
  social: 8,
  logo: 8,
  menu: 8,
  html: 0,
  footer: 8,
  unsubscribe: 8,
};

export const NETWORK_NAMES: Record<SocialNetwork, string> = {
  facebook: 'Facebook',
  instagram: 'Instagram',
  x: 'X',
  linkedin: 'LinkedIn',
  youtube: 'YouTube',
  tiktok: 'TikTok',
  telegram: 'Telegram',
  whatsapp: 'WhatsApp',
  website: 'Website',
};
