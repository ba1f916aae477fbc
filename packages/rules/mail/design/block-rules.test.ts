/*
 * Checks the blocks that a new design starts with, how a phone's overrides change them, and how a
 * brand is carried into a design. The brand tests share a default brand and a design with two
 * logos around a social block, and each case changes just the brand fields it is about. Identity
 * checks with toBe matter here: they show that a call with nothing to do returns its input and not
 * a copy.
 */
import { expect, test } from 'vitest';
import { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import type { MailBrand } from '#contracts/mail/settings/brand.ts';
import { applyMobileOverrides, BLOCK_FIELD_SUPPORT, defaultBlock } from './block-rules.ts';
import { applyBrandToDocument, brandDiff } from './brand-rules.ts';
import { newEmailDocument, walkBlocks } from './document-rules.ts';

/**
 * Arabic copy, so that a default text left in by mistake would stand out.
 */
const COPY = { heading: 'عنوان', paragraph: 'نص', button: 'زر', unsubscribe: 'إلغاء' };

test('every new block is one that the document can hold', () => {
  for (const type of BLOCK_FIELD_SUPPORT.padding) {
    const block = defaultBlock(type, COPY);
    // Comparing the parsed block with the one given shows that the schema neither strips a field
    // nor fills one in.
    expect(EmailBlock.parse(block)).toEqual(block);
  }
  expect(defaultBlock('text', COPY)).toMatchObject({ html: '<p>نص</p>' });
  expect(defaultBlock('menu', COPY)).toMatchObject({ items: [{ label: 'Home' }] });
});

const padding = { top: 1, right: 1, bottom: 1, left: 1 };
test.each<{ block: EmailBlock; phone: object }>([
  {
    block: {
      id: 'h',
      type: 'heading',
      level: 1,
      text: '',
      mobile: { fontSize: 0, align: 'right' },
    },
    phone: { fontSize: undefined, align: 'right' },
  },
  {
    block: {
      id: 's',
      type: 'spacer',
      height: 9,
      hidden: true,
      mobile: { hidden: false, height: 4 },
    },
    phone: { hidden: true, height: 4 },
  },
  {
    block: { id: 'i', type: 'image', src: '', alt: '', mobile: { height: 90, width: 50, padding } },
    phone: { crop: undefined, width: 50, padding },
  },
  {
    block: { id: 'd', type: 'divider', mobile: { align: 'left', fontSize: 9, width: 9 } },
    phone: { align: undefined, fontSize: undefined, width: undefined },
  },
])('a phone shows $block as $phone', ({ block, phone }) => {
  const shown = applyMobileOverrides(block, 'mobile');
  // Both sides hold the same keys and differ just in whose value wins, so they are equal when the
  // block agrees with each field named in phone. An undefined there demands that the field is
  // absent: had the divider taken over fontSize 9, the left side would hold 9 and the right side
  // undefined.
  expect({ ...phone, ...shown }).toEqual({ ...shown, ...phone });
  expect(applyMobileOverrides(block, 'desktop')).toBe(block);
});

const brand = (changed: Partial<MailBrand> = {}): MailBrand => ({
  companyName: 'Nakhla',
  logoMediaId: null,
  logoUrl: 'https://nakhla.example/logo.png',
  primaryColor: '#112233',
  secondaryColor: '#445566',
  buttonStyle: { textColor: '#ffffff', radius: 8 },
  fontStack: 'Georgia, serif',
  website: null,
  address: '',
  socialLinks: [],
  ...changed,
});

/**
 * The blocks go above the footer in the order logo, social, logo, so that a brand applied to more
 * than the first logo would show.
 */
function designWithLogos(): EmailDocument {
  const document = newEmailDocument();
  const social = defaultBlock('social', COPY);
  const blocks = [defaultBlock('logo', COPY), social, defaultBlock('logo', COPY)];
  document.sections[0]?.columns[0]?.blocks.unshift(...blocks);
  return document;
}

test('a brand changes what differs, the first logo included', () => {
  const document = designWithLogos();
  const changes = brandDiff(document, brand());
  // The button's text colour and radius are missing because the brand has the same values as a new
  // design. The social block is missing because an empty list of links changes nothing.
  expect(changes.map(({ key }) => key)).toEqual([
    'headingColor',
    'linkColor',
    'buttonBackground',
    'fontFamily',
    'logo',
  ]);
  const branded = applyBrandToDocument(document, brand());
  expect(branded.settings).toMatchObject({
    headingColor: '#112233',
    button: { background: '#445566', radius: 8 },
  });
  const logos = [...walkBlocks(branded)].flatMap(({ block }) =>
    block.type === 'logo' ? [[block.src, block.alt]] : [],
  );
  // The second logo keeps its missing address and empty alt text.
  expect(logos).toEqual([
    ['https://nakhla.example/logo.png', 'Nakhla'],
    [undefined, ''],
  ]);
  // Applying the same brand again finds no difference and returns the same object.
  expect(applyBrandToDocument(branded, brand())).toBe(branded);
});

const link = (network: MailBrand['socialLinks'][number]['network']) => ({
  network,
  url: `https://${network}.example`,
});
// A radius of 70 is cut to 64. A network that designs do not know is left out: alone it leaves the
// old links standing, beside youtube it is dropped and youtube stays.
test.each([
  { brand: { primaryColor: 'navy' }, key: 'headingColor', kept: true },
  { brand: { buttonStyle: { textColor: '#ffffff', radius: 70 } }, key: 'buttonRadius' },
  { brand: { socialLinks: [link('snapchat')] }, key: 'social', kept: true },
  { brand: { socialLinks: [link('snapchat'), link('youtube')] }, key: 'social' },
])('$brand changes $key, unless kept: $kept', ({ brand: changed, key, kept = false }) => {
  const document = designWithLogos();
  expect(brandDiff(document, brand(changed)).some((change) => change.key === key)).toBe(!kept);
  const branded = applyBrandToDocument(document, brand(changed));
  const social = [...walkBlocks(branded)].find(({ block }) => block.type === 'social');
  if (key === 'buttonRadius') expect(branded.settings.button.radius).toBe(64);
  // Cases about other fields also pass through the second branch, which checks that the default
  // links were left alone.
  if (key === 'social' && !kept) expect(social?.block).toMatchObject({ links: [link('youtube')] });
  else expect(social?.block).toMatchObject({ links: [{ network: 'linkedin' }, { network: 'x' }] });
});
