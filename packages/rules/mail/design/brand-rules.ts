/*
 * Compares a design with the brand and carries the differences over. brandDiff lists what would
 * change as pairs of text, and applyBrandToDocument runs it first and then writes just the fields
 * whose keys came back, so preview and result rest on the same comparison. A brand value that is
 * missing or that a design cannot hold becomes an empty text, which counts as no change. Of logos
 * and social blocks, the first in reading order is the one that follows the brand.
 */
import { MAIL_COLOUR_PATTERN } from '#contracts/colours.ts';
import {
  type BlockOf,
  type BlockType,
  type EmailBlock,
  SOCIAL_NETWORKS,
  type SocialBlock,
} from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import type { MailBrand } from '#contracts/mail/settings/brand.ts';
import { replaceBlockIn } from './arranging-rules.ts';
import { walkBlocks } from './document-rules.ts';

/**
 * Both values are texts made for comparing and showing: the radius is written as a string and the
 * links are joined into one line.
 */
export interface BrandChange {
  key:
    | 'headingColor'
    | 'linkColor'
    | 'buttonBackground'
    | 'buttonColor'
    | 'buttonRadius'
    | 'fontFamily'
    | 'logo'
    | 'social';
  from: string;
  to: string;
}

/** What the brand would change in the design. */
export function brandDiff(document: EmailDocument, brand: MailBrand): BrandChange[] {
  const { settings } = document;
  const { button } = settings;
  const { textColor, radius } = brand.buttonStyle;
  const secondary = colourOf(brand.secondaryColor);
  const logo = firstBlock(document, 'logo');
  const social = firstBlock(document, 'social');
  const candidates: [BrandChange['key'], from: string, to: string][] = [
    ['headingColor', settings.headingColor, colourOf(brand.primaryColor)],
    ['linkColor', settings.linkColor, secondary],
    ['buttonBackground', button.background, secondary],
    ['buttonColor', button.color, colourOf(textColor)],
    ['buttonRadius', String(button.radius), Number.isInteger(radius) ? String(radius) : ''],
    ['fontFamily', settings.fontFamily, brand.fontStack],
  ];
  // A brand without a logo gives an empty text here, so the design keeps the logo it has.
  if (logo) candidates.push(['logo', logo.src ?? '', brand.logoUrl ?? '']);
  // Without those to networks that a design cannot hold, or it would differ for ever.
  if (social)
    candidates.push(['social', linksAsText(social.links), linksAsText(knownLinks(brand))]);
  return candidates
    .filter(([, from, to]) => to !== '' && to !== from)
    .map(([key, from, to]) => ({ key, from, to }));
}

/** The same document when the brand changes nothing. */
export function applyBrandToDocument(document: EmailDocument, brand: MailBrand): EmailDocument {
  // The keys come from the untouched document, and the steps below rely on them even though the
  // settings have changed by then.
  const keys = new Set(brandDiff(document, brand).map(({ key }) => key));
  if (keys.size === 0) return document;
  let branded: EmailDocument = { ...document, settings: brandedSettings(document, brand, keys) };
  const logo = firstBlock(document, 'logo');
  if (logo && keys.has('logo')) {
    // An alt text already written is kept, and the company name fills in just for an empty one.
    const alt = logo.alt || brand.companyName.slice(0, 200);
    branded = replaceBlockIn(branded, logo.id, { ...logo, src: brand.logoUrl ?? '', alt });
  }
  // Still looked up in the original document. That is sound because the logo's replacement touches
  // a different block.
  const social = firstBlock(document, 'social');
  if (social && keys.has('social'))
    branded = replaceBlockIn(branded, social.id, { ...social, links: knownLinks(brand) });
  return branded;
}

function brandedSettings(
  { settings }: EmailDocument,
  brand: MailBrand,
  keys: ReadonlySet<BrandChange['key']>,
): EmailDocumentSettings {
  const { textColor, radius } = brand.buttonStyle;
  // The button is merged on its own level, since replacing it whole would lose its other fields,
  // such as the padding.
  return {
    ...settings,
    ...(keys.has('headingColor') && { headingColor: brand.primaryColor }),
    ...(keys.has('linkColor') && { linkColor: brand.secondaryColor }),
    ...(keys.has('fontFamily') && { fontFamily: brand.fontStack.slice(0, 200) }),
    button: {
      ...settings.button,
      ...(keys.has('buttonBackground') && { background: brand.secondaryColor }),
      ...(keys.has('buttonColor') && { color: textColor }),
      ...(keys.has('buttonRadius') && { radius: Math.min(64, Math.max(0, radius)) }),
    },
  };
}

/** Nothing for a colour that a design cannot hold. */
function colourOf(value: string): string {
  return MAIL_COLOUR_PATTERN.test(value) ? value : '';
}

/**
 * Unknown networks are dropped before the list is cut to 12, so they take no place from known
 * ones. brandDiff compares this same shortened list, and a long address therefore does not show up
 * as a lasting difference.
 */
function knownLinks({ socialLinks }: MailBrand): SocialBlock['links'] {
  return socialLinks
    .flatMap(({ network, url }) => {
      const known = SOCIAL_NETWORKS.find((one) => one === network);
      return known ? [{ network: known, url: url.slice(0, MAX_WEB_ADDRESS_LENGTH) }] : [];
    })
    .slice(0, 12);
}

/**
 * The order counts: the same links in another order read as a change.
 */
function linksAsText(links: readonly { network: string; url: string }[]): string {
  return links.map(({ network, url }) => `${network}:${url}`).join(', ');
}

function firstBlock<Type extends BlockType>(document: EmailDocument, type: Type) {
  // The type guard narrows the block, so callers get the fields of that type without a cast.
  const isWanted = (block: EmailBlock): block is BlockOf<Type> => block.type === type;
  for (const { block } of walkBlocks(document)) if (isWanted(block)) return block;
  return undefined;
}
