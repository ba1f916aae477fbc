/*
 * Holds the look that a whole mail shares, from its width and colours to its font, language and
 * buttons. Every field has a default, so parsing `{}` gives a complete set.
 */
import { z } from 'zod';
import { USUAL_MAIL_FONT } from '#contracts/mail/mail-fonts.ts';
import { BoxPadding, Colour } from './email-blocks.ts';

/**
 * Each field needs its own default here: `prefault({})` sends the empty object through this schema
 * to be filled in, whereas `default({})` would return it unparsed.
 */
const ButtonSettings = z.object({
  background: Colour.default('#6469ff'),
  color: Colour.default('#ffffff'),
  radius: z.int().min(0).max(64).default(8),
  fontSize: z.int().min(0).max(48).default(16),
  padding: BoxPadding.default({ top: 12, right: 24, bottom: 12, left: 24 }),
});

export const EmailDocumentSettings = z.object({
  contentWidth: z.int().min(320).max(800).default(600),
  pageBackground: Colour.default('#f3f4f8'),
  contentBackground: Colour.default('#ffffff'),
  textColor: Colour.default('#14161c'),
  headingColor: Colour.default('#14161c'),
  linkColor: Colour.default('#6469ff'),
  fontFamily: z.string().max(200).default(USUAL_MAIL_FONT),
  fontSize: z.int().min(10).max(32).default(16),
  lineHeight: z.number().min(1).max(2.5).default(1.6),
  direction: z.enum(['ltr', 'rtl']).default('ltr'),
  language: z.string().max(10).default('en'),
  button: ButtonSettings.prefault({}),
});
export type EmailDocumentSettings = z.infer<typeof EmailDocumentSettings>;
