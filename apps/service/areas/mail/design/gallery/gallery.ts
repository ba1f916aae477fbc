/*
 * Joins the design lists into one gallery and serves it in two ways: a listing with names in both
 * languages, and a full copy of one design in a single language. For a copy, the language decides
 * direction and font, and a DesignKit made from them builds the sections and picks the words. The
 * example values stand in for the tags while a design is only being looked at.
 */
import type { Language } from '#contracts/language.ts';
import type { DesignInput } from '#contracts/mail/design/design-preview.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import type { GalleryTemplate } from '#contracts/mail/design/templates.ts';
import { USUAL_MAIL_FONT } from '#contracts/mail/mail-fonts.ts';
import { newEmailDocument } from '#rules/mail/design/document-rules.ts';
import { DesignKit, type GalleryDesign, type Words } from './design-kit.ts';
import { COMPANY_DESIGNS } from './designs/company-designs.ts';
import { PEOPLE_DESIGNS } from './designs/people-designs.ts';
import { PLACE_DESIGNS } from './designs/place-designs.ts';
import { SHOP_DESIGNS } from './designs/shop-designs.ts';
import { TRANSACTIONAL_DESIGNS } from './designs/transactional-designs.ts';

/**
 * The listing keeps this order. Keys must differ across all five lists, since galleryCopy takes
 * the first match and a later namesake could not be reached.
 */
const DESIGNS: readonly GalleryDesign[] = [
  ...SHOP_DESIGNS,
  ...COMPANY_DESIGNS,
  ...PLACE_DESIGNS,
  ...PEOPLE_DESIGNS,
  ...TRANSACTIONAL_DESIGNS,
];

export interface GalleryCopy extends DesignInput {
  document: EmailDocument;
  subject: string;
  preheader: string;
}

export function galleryTemplates(): GalleryTemplate[] {
  const inBoth = ([en, ar]: Words) => ({ en, ar });
  // The fields named here but not returned are left out of the listing on purpose: sections is a
  // function, and subject, preheader and settings come with a copy.
  return DESIGNS.map(
    ({ name, description, subject, preheader, settings, sections, ...listed }) => ({
      ...listed,
      name: inBoth(name),
      description: inBoth(description),
    }),
  );
}

/** A design of the gallery in one language, with ids of its own: a template begins as one. */
export function galleryCopy(key: string, language: Language): GalleryCopy | undefined {
  const design = DESIGNS.find((one) => one.key === key);
  if (!design) return undefined;
  const direction = language === 'ar' ? 'rtl' : 'ltr';
  // A serif for Latin letters has no Arabic ones that would suit it.
  const fontFamily =
    language === 'ar'
      ? 'Tahoma, Arial, sans-serif'
      : (design.settings.fontFamily ?? USUAL_MAIL_FONT);
  // The computed values come last so that they win: an Arabic copy gets the Arabic font even where
  // the design names its own.
  const settings = { ...design.settings, fontFamily, direction, language } as const;
  const kit = new DesignKit(language, fontFamily);
  // Supplies the rest of the document; its sections are replaced below by those of the design.
  const document = newEmailDocument(settings, { withFooter: false });
  return {
    mode: 'builder',
    document: { ...document, sections: design.sections(kit) },
    subject: kit.say(design.subject),
    preheader: kit.say(design.preheader),
    direction,
  };
}

const EXAMPLES: Record<string, Words> = {
  first_name: ['Sarah', 'سارة'],
  order_number: ['A-1042', 'A-1042'],
  order_tax: ['SAR 196', '196 ر.س'],
  order_total: ['SAR 1,500', '1,500 ر.س'],
  delivery_date: ['14 March', '14 مارس'],
  appointment_date: ['14 March', '14 مارس'],
  appointment_time: ['10:30', '10:30'],
  host_name: ['Omar Saleh', 'عمر صالح'],
  tracking_url: ['#', '#'],
  reset_url: ['#', '#'],
  change_url: ['#', '#'],
  unsubscribe_url: ['#', '#'],
  preference_url: ['#', '#'],
};

/** What the tags of these designs say while somebody only looks at them. */
export function exampleValues(language: Language): Record<string, string> {
  // Only picks the words of one language, so it needs no font.
  const kit = new DesignKit(language, '');
  return Object.fromEntries(
    Object.entries(EXAMPLES).map(([name, words]) => [name, kit.say(words)]),
  );
}
