/*
 * Generates random designs for property-based tests with fast-check. Small arbitraries for sizes,
 * colours, plain words, addresses and HTML are joined into blocks, blocks into columns and columns
 * into sections. The last step adds what depends on position, the ids and the column widths, and
 * passes each block and then the whole design through its contract's `parse`. The bounds chosen
 * here therefore have to stay within what those contracts accept.
 */
import fc from 'fast-check';
import {
  type BlockType,
  EmailBlock,
  SOCIAL_NETWORKS,
} from '#contracts/mail/design/email-blocks.ts';
import { EmailDocument } from '#contracts/mail/design/email-document.ts';

/**
 * Zero is included, so a size that is set but falsy is tried as well as one that is left out.
 */
const pixels = (max: number) => fc.integer({ min: 0, max });
const colour = fc.constantFrom('#123456', '#ABC', '#ffffff', 'transparent');
const padding = fc.record({
  top: pixels(120),
  right: pixels(120),
  bottom: pixels(120),
  left: pixels(120),
});
const align = fc.constantFrom('left', 'center', 'right');
/**
 * Plain text, not HTML: line breaks, markup characters, outer spaces, right-to-left writing around
 * a tag and the empty string have to come through as they are.
 */
const words = fc.oneof(
  fc.string({ unit: 'grapheme', maxLength: 30 }),
  fc.constantFrom('Two\nlines', ' <b> & "x" > y ', 'مرحبًا {{ first_name | بك }}', ''),
);
const address = fc.constantFrom(
  'https://a.example/?a=1&b=2#c',
  '{{ unsubscribe_url }}',
  'mailto:a@b.example',
  'javascript:alert(1)',
  '/p/ü (1).png',
  '',
);
/**
 * The outer spaces are deliberate. 'plain ' followed by ' <strong>bold</strong> ' puts two spaces
 * side by side across a tag boundary, where whitespace is easily lost or doubled.
 */
const inline = fc.constantFrom(
  'plain ',
  ' <strong>bold</strong> ',
  '<em>slanted</em><u>lined</u>',
  '<a href="https://a.example">link</a>',
  'a<br>b',
  '&lt;tag&gt; &amp; &nbsp; ',
  '<span style="color:red">red</span>',
  '<del>out</del> <mark>in</mark>',
  ' <font color="red">old</font> ',
  ' ',
);
/**
 * No pieces at all gives an empty string, so the paragraphs and lists built on it can be empty
 * too.
 */
const run = fc.array(inline, { maxLength: 5 }).map((parts) => parts.join(''));
const richText = fc
  .array(
    fc.oneof(
      run,
      run.map((html) => `<p>${html}</p>`),
      run.map((html) => `<ul><li>${html}</li> <li></li></ul>`),
    ),
    { maxLength: 4 },
  )
  .map((parts) => parts.join(''));
/**
 * Pieces need not be balanced or well formed, as with the stray closing tags. Only the `html`
 * block draws from this; the text and footer blocks stay with `richText`.
 */
const anyHtml = fc
  .array(
    fc.oneof(
      richText,
      fc.constantFrom(
        '<table bgcolor="#eee"><tr><td>1</td><td> 2 <img src="a.png"> 3</td></tr></table>',
        '<pre>a\n  b</pre>',
        '<!-- note -->',
        '</div></td><td>loose',
        '<div style="background:url(\'a;b.png\')"><h2>Title</h2> text</div>',
        '<script>alert(1)</script><hr>',
      ),
    ),
    { maxLength: 4 },
  )
  .map((parts) => parts.join(''));

const common = {
  hidden: fc.boolean(),
  condition: fc.constant('vip'),
  box: fc.record(
    {
      margin: padding,
      radius: pixels(64),
      background: colour,
      border: fc.record({ width: pixels(20), color: colour }),
    },
    { requiredKeys: [] },
  ),
  mobile: fc.record(
    { hidden: fc.boolean(), align, fontSize: pixels(96), padding, width: pixels(1200) },
    { requiredKeys: [] },
  ),
  padding,
  align,
  color: colour,
  fontSize: pixels(48),
};

/**
 * Typed by `BlockType`, so a new kind of block does not compile until its fields are listed here.
 * Unlike the shared fields, these are present in each generated block, though a value may be
 * empty.
 */
const OWN: Record<BlockType, Record<string, fc.Arbitrary<unknown>>> = {
  heading: { text: words, level: fc.constantFrom(1, 2, 3) },
  text: { html: richText },
  image: { src: address, alt: words, width: pixels(1200), link: address, radius: pixels(64) },
  button: { text: words, url: address, fullWidth: fc.boolean(), innerPadding: padding },
  divider: { thickness: pixels(20), width: fc.integer({ min: 10, max: 100 }) },
  spacer: { height: pixels(240) },
  social: {
    links: fc.array(fc.record({ network: fc.constantFrom(...SOCIAL_NETWORKS), url: address }), {
      maxLength: 4,
    }),
  },
  logo: { src: address, alt: words, width: pixels(600), link: address },
  menu: { items: fc.array(fc.record({ label: words, url: address }), { maxLength: 4 }) },
  html: { html: anyHtml },
  footer: { html: richText, showAddress: fc.boolean() },
  unsubscribe: { text: words, preferenceText: words },
};

const shared = fc.record(common, { requiredKeys: [] });
/**
 * `type` is spread last and comes from the key in `OWN`, which ties each set of fields to its
 * kind.
 */
const block = fc.oneof(
  ...Object.entries(OWN).map(([type, own]) =>
    fc.tuple(shared, fc.record(own)).map(([some, all]) => ({ ...some, ...all, type })),
  ),
);
/**
 * Has no id or width yet: both depend on where the column stands and how many stand beside it.
 */
const column = fc.record(
  {
    blocks: fc.array(block, { maxLength: 5 }),
    padding,
    background: colour,
    valign: fc.constantFrom('top', 'middle', 'bottom'),
  },
  { requiredKeys: ['blocks'] },
);
/**
 * At least one column, since the first takes the width that the others leave: three columns become
 * 60, 20 and 20, four become 40, 20, 20 and 20, so the sum stays 100.
 */
const section = fc.record(
  {
    columns: fc.array(column, { minLength: 1, maxLength: 4 }),
    hidden: fc.boolean(),
    padding,
    background: colour,
    backgroundImage: address,
    fullWidth: fc.boolean(),
    box: common.box,
    mobile: fc.record({ hidden: fc.boolean(), padding, background: colour }, { requiredKeys: [] }),
  },
  { requiredKeys: ['columns'] },
);

/** Valid designs of every kind, with ids by place. */
export const generatedDesign: fc.Arbitrary<EmailDocument> = fc
  .record({
    sections: fc.array(section, { maxLength: 4 }),
    direction: fc.constantFrom('ltr', 'rtl'),
    contentWidth: fc.integer({ min: 320, max: 800 }),
  })
  .map(({ sections, ...settings }) =>
    EmailDocument.parse({
      version: 1,
      settings,
      sections: sections.map(({ columns, ...others }, s) => ({
        ...others,
        id: `s${s}`,
        type: 'section',
        columns: columns.map(({ blocks, ...look }, c) => ({
          ...look,
          id: `s${s}c${c}`,
          width: c === 0 ? 100 - 20 * (columns.length - 1) : 20,
          blocks: blocks.map((one, b) => EmailBlock.parse({ ...one, id: `s${s}c${c}b${b}` })),
        })),
      })),
    }),
  );
