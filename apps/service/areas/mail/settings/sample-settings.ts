/*
 * Gives a company sample mail settings, a picture library with a logo, and a brand. It uses the
 * same functions as the routes, so the pictures pass the same content checks. The logo must be
 * added before the brand is changed, because the brand stores its id and URL.
 */
import { readFileSync } from 'node:fs';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { changeMailBrand } from './brand.ts';
import { changeMailSettings } from './mail-settings.ts';
import { addMedia, shownMedia } from './media.ts';

/**
 * Resolved from this module and not from the working directory, which gives apps/web/public/mail/.
 * The closing slash matters: without it the file names would replace the last folder.
 */
const PICTURES = new URL('../../../../web/public/mail/', import.meta.url);

/** Oldest first. */
const LIBRARY = [
  ['living-room', 'A living room with a low sofa and warm light'],
  ['reading-corner', 'A reading corner beside a window'],
  ['product-armchair', 'An armchair'],
  ['product-lamp', 'A table lamp'],
  ['night-lanterns', 'صف من الفوانيس المضاءة ليلًا'],
  ['coffee-table', ''],
] as const;

/**
 * The text is XML, so the ampersand of the name has to be written as an entity. The colour is the
 * same as the brand's primary colour below.
 */
const LOGO = `<svg xmlns="http://www.w3.org/2000/svg" width="320" height="64" viewBox="0 0 320 64">
  <g fill="none" stroke="#21473a" stroke-width="3" stroke-linecap="round">
    <path d="M32 58V26M32 26C22 14 12 16 6 24M32 26c10-12 20-10 26-2M32 26C28 12 20 8 12 8M32 26C36 12 44 8 52 8"/>
  </g>
  <text x="76" y="42" font-family="Georgia, serif" font-size="30" fill="#21473a">Cedar &amp; Palm</text>
</svg>`;

export function addSampleMailSettings(company: CompanyContext): void {
  // No version is passed, so the stored one stays as it is.
  changeMailSettings(company, {
    replyTo: 'care@sample.example',
    companyAddress: 'Cedar & Palm, Alserkal Avenue 17, Al Quoz, Dubai',
    footerText: 'You get this because you signed up with us.',
  });
  // The first picture is dated 40 days back and the sixth 35, so the newest-first list begins with
  // the coffee table. The logo, at 60 days, comes after them all. A missing file makes the read
  // throw and stops the sample there.
  for (const [index, [file, altText]] of LIBRARY.entries())
    addMedia(company, {
      id: sampleId(`mail media ${file}`),
      createdAt: timestamp(company.clock, (index - 40) * DAY_MS),
      name: `${file}.jpg`,
      altText,
      contentType: 'image/jpeg',
      content: readFileSync(new URL(`${file}.jpg`, PICTURES)),
    });
  const logo = addMedia(company, {
    id: sampleId('mail media logo'),
    createdAt: timestamp(company.clock, -60 * DAY_MS),
    name: 'cedar-and-palm.svg',
    altText: 'Cedar & Palm',
    contentType: 'image/svg+xml',
    content: Buffer.from(LOGO),
  });
  // The URL is taken from shownMedia so that it agrees with the route that serves the picture.
  changeMailBrand(company, {
    logoMediaId: logo.id,
    logoUrl: shownMedia(company, logo).url,
    primaryColor: '#21473a',
    secondaryColor: '#9a5527',
    buttonStyle: { textColor: '#ffffff', radius: 6 },
    fontStack: 'Georgia, serif',
    website: 'https://sample.example',
    socialLinks: [
      { network: 'instagram', url: 'https://instagram.example/cedarandpalm' },
      { network: 'linkedin', url: 'https://linkedin.example/cedarandpalm' },
      { network: 'website', url: 'https://sample.example' },
    ],
  });
}
