/*
 * Ties two calls, keyed by method and path, to the types that travel with them. A change is parsed
 * by a Zod schema, while the answer is given as a type alone. Because partial() reaches the top
 * level only, a buttonStyle that is sent must carry both its textColor and its radius.
 */
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { COLOUR_PATTERN } from '#contracts/colours.ts';
import { MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import { BRAND_SOCIAL_KINDS, type MailBrand } from './brand.ts';

const BrandColour = z.string().regex(COLOUR_PATTERN, 'Use "#" and six hexadecimal digits');
/**
 * The protocol is tested without its colon, so the anchored pattern lets through http and https
 * and refuses ftp or javascript addresses.
 */
const WebAddress = z.url({ protocol: /^https?$/ }).max(MAX_WEB_ADDRESS_LENGTH);
/** Pictures of the library have an address below the service's own. */
const PictureAddress = z.union([
  WebAddress,
  z
    .string()
    .max(MAX_WEB_ADDRESS_LENGTH)
    .regex(/^\/(?!\/)/),
]);

/** What is left out stays as it is. */
const BrandChange = z
  .object({
    companyName: z.string().trim().max(180),
    logoMediaId: z.string().nullable(),
    logoUrl: PictureAddress.nullable(),
    primaryColor: BrandColour,
    secondaryColor: BrandColour,
    buttonStyle: z.looseObject({ textColor: BrandColour, radius: z.number().min(0).max(64) }),
    fontStack: z.string().max(200),
    website: WebAddress.nullable(),
    address: z.string().trim().max(500),
    socialLinks: z
      .array(z.object({ network: z.enum(BRAND_SOCIAL_KINDS), url: WebAddress }))
      .max(12),
  })
  .partial()
  .extend({ version: z.int().optional().meta({ ours: true }) });

export const BRAND_CALLS = {
  'GET mail/brand': gives<MailBrand>(),
  'PUT mail/brand': takes(BrandChange).gives<MailBrand>(),
};
export type BrandCalls = typeof BRAND_CALLS;
