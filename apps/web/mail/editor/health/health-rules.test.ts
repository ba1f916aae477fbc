/*
 * Checks designHealth through its results alone. The table takes the faults of single blocks and
 * the codes expected for them, in order; the last test takes the rules that weigh the mail as a
 * whole, at the edges of their limits. Both build their mails with mailOf.
 */
import { expect, test } from 'vitest';
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import { newEmailDocument } from '#rules/mail/design/document-rules.ts';
import { designHealth } from './health-rules.ts';

/**
 * Gives each block a section and a column of its own, numbered by its place: the second block is
 * b1, in c1, in s1. The settings go through newEmailDocument, and no footer is added that could
 * bring findings of its own.
 */
const mailOf = (blocks: readonly object[], settings = {}) => ({
  ...newEmailDocument(settings, { withFooter: false }),
  sections: blocks.map((block, index) => ({
    id: `s${index}`,
    type: 'section' as const,
    columns: [
      { id: `c${index}`, width: 100, blocks: [{ id: `b${index}`, ...block } as EmailBlock] },
    ],
  })),
});
/**
 * The space left at the end adds no word, so words(20) counts as exactly twenty.
 */
const words = (count: number) => ({ type: 'heading', text: 'word '.repeat(count) });
/**
 * Raises no code by itself, so a row that changes one field sees the effect of that field.
 */
const image = { type: 'image', src: 'https://pictures.example/a.png', alt: 'A room' };

test.each([
  {
    what: 'a picture without words for it',
    blocks: [{ ...image, alt: '  ' }],
    codes: ['image_no_alt'],
  },
  {
    what: 'a local picture',
    blocks: [{ ...image, src: 'C:\\a.png', alt: '' }],
    codes: ['image_not_uploaded'],
  },
  {
    what: 'no picture, and its link',
    blocks: [{ ...image, src: '', link: 'https://www.example.com/x' }],
    codes: ['image_missing', 'link_placeholder'],
  },
  {
    what: 'an empty button',
    blocks: [{ type: 'button', text: ' ', url: '' }],
    codes: ['button_no_text', 'button_no_link'],
  },
  {
    what: 'a new button',
    blocks: [{ type: 'button', text: 'Go', url: 'https://' }],
    codes: ['link_placeholder'],
  },
  {
    what: 'an empty text',
    blocks: [{ type: 'text', html: '<p>&nbsp;</p>' }],
    codes: ['text_empty'],
  },
  {
    what: 'what new blocks say',
    blocks: [
      { type: 'heading', text: 'عنوانك هنا' },
      { type: 'text', html: '<p>Write your message here.</p>' },
    ],
    codes: ['text_placeholder', 'text_placeholder'],
  },
  { what: 'a hidden empty text', blocks: [{ type: 'text', html: '', hidden: true }], codes: [] },
  {
    what: 'an empty text hidden on phones',
    blocks: [{ type: 'text', html: '', mobile: { hidden: true } }],
    codes: ['text_empty'],
  },
  {
    what: 'a local picture inside HTML',
    blocks: [{ type: 'html', html: '<img alt="" src="file:///a.png">' }],
    codes: ['image_not_uploaded'],
  },
  {
    what: 'a picture whose address was lost',
    blocks: [{ type: 'html', html: '<img alt="A > b"><img src="https://a.test/b.png">' }],
    codes: ['image_not_uploaded'],
  },
  {
    what: 'examples of links in text, menu and icons',
    blocks: [
      {
        type: 'text',
        html: '<a href="https://a.test">a</a> <a href="https://example.com/on">on</a>',
      },
      { type: 'menu', items: [{ label: 'Shop', url: 'https://example.com/shop' }] },
      { type: 'social', links: [{ network: 'x', url: 'https://example.com' }] },
    ],
    codes: ['link_placeholder', 'link_placeholder', 'link_placeholder'],
  },
  {
    what: 'links of which no reader would get anywhere',
    blocks: [
      { type: 'button', text: 'Go', url: 'https://https://shop.example' },
      { type: 'text', html: '<a href="www.shop.example/sale">sale</a>' },
      { ...image, link: '/sale' },
    ],
    codes: ['link_invalid', 'link_invalid', 'link_invalid'],
  },
  {
    what: 'links that lead somewhere',
    blocks: [
      {
        type: 'text',
        html: '<a href="{{ unsubscribe_url }}">x</a> <a href="mailto:a@shop.example">x</a>',
      },
      { type: 'button', text: 'Go', url: 'https://shop.example/?m={{ email }}' },
      { type: 'button', text: 'Call', url: 'tel:+966500000000' },
    ],
    codes: [],
  },
  {
    what: 'a name alone',
    blocks: [{ type: 'text', html: 'Hi {{first_name}}' }],
    codes: ['variable_no_fallback'],
  },
  {
    what: 'a name with a fallback',
    blocks: [{ type: 'text', html: 'Hi {{ first_name | default:"there" }}' }],
    codes: [],
  },
])('$what: $codes', ({ blocks, codes }) => {
  // Twenty words stand before the blocks of each row, just enough to keep no_text out of the rows
  // with pictures. The comparison is strict about order too: errors first, then the order of the
  // blocks.
  const found = designHealth(mailOf([words(20), ...blocks]));
  expect(found.map(({ code }) => code)).toEqual(codes);
});

test('pictures need some text beside them, and errors come first', () => {
  const codes = (...mail: Parameters<typeof mailOf>) =>
    designHealth(mailOf(...mail)).map(({ code }) => code);
  // One word short of the limit.
  expect(codes([image, words(19)])).toEqual(['no_text']);
  // Twenty words and a width of 640 are both still allowed.
  expect(codes([image, words(20)], { contentWidth: 640 })).toEqual([]);
  // A single word will do where there is no picture.
  expect(codes([words(1)])).toEqual([]);
  // The second picture's error overtakes the first one's warning. The findings on the whole mail
  // follow in the order they were added: 641 is too wide, and there are no words at all.
  expect(
    codes(
      [
        { ...image, alt: '' },
        { ...image, src: '' },
      ],
      { contentWidth: 641 },
    ),
  ).toEqual(['image_missing', 'image_no_alt', 'too_wide', 'no_text']);
});
