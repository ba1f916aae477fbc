/*
 * Checks how new designs are built, how stored ones are read or refused, and which parts count as
 * the link to unsubscribe. Small builders make blocks, sections and documents with predictable
 * ids, so expected results can be written out in full. The stored designs are deliberately
 * incomplete, since filling in or refusing what is missing is what the reading tests are about.
 */
import { expect, test } from 'vitest';
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocument, EmailSection } from '#contracts/mail/design/email-document.ts';
import {
  carriesUnsubscribe,
  cloneSection,
  hasUnsubscribe,
  newEmailDocument,
  normalizeEmailDocument,
  protectedItems,
  walkBlocks,
} from './document-rules.ts';

const text = (id: string, html = '<p>Hello</p>'): EmailBlock => ({ id, type: 'text', html });
const footer = (id: string): EmailBlock => ({ id, type: 'footer', html: '', showAddress: true });
/**
 * Each further argument is one column. Columns get ids such as s_0 and s_1 and equal widths, so
 * two of them have 50 each.
 */
const section = (id: string, ...columns: EmailBlock[][]): EmailSection => ({
  id,
  type: 'section',
  columns: columns.map((blocks, at) => ({
    id: `${id}_${at}`,
    width: 100 / columns.length,
    blocks,
  })),
});
/**
 * The cast lets tests pass parts that are no valid design. Empty settings are filled with defaults
 * when the document is parsed.
 */
const design = (...sections: unknown[]) =>
  ({ version: 1, settings: {}, sections }) as EmailDocument;

test('a new design has the footer that marketing mail must carry', () => {
  const { sections, settings } = newEmailDocument();
  expect(sections.map((one) => one.columns.map((column) => column.width))).toEqual([[100]]);
  expect([...walkBlocks(newEmailDocument())].map(({ block }) => block.type)).toEqual([
    'footer',
    'unsubscribe',
  ]);
  expect(settings.button).toMatchObject({ background: '#6469ff', padding: { top: 12, left: 24 } });
  expect(newEmailDocument({}, { withFooter: false }).sections).toEqual([]);
  expect(() => newEmailDocument({ contentWidth: 900 })).toThrow();
});

/**
 * Has no version on purpose, so these cases also go through the step that reads such a design as
 * version 1.
 */
const withColour = (pageBackground: string) => ({ settings: { pageBackground }, sections: [] });
const withWidths = (...widths: number[]) =>
  design({
    ...section('s'),
    columns: widths.map((width, at) => ({ id: `c${at}`, width, blocks: [] })),
  });

// A missing version or one below 1 is read as 1, while 2 and the text '1' are refused. Widths must
// add up to 100, so 33, 33, 34 passes and 33, 33, 33 does not; 9 and 91 add up but 9 is too
// narrow.
test.each([
  { stored: {}, fault: 'settings' },
  { stored: { settings: {}, sections: [] } },
  { stored: { ...design(), version: -3 } },
  { stored: { ...design(), version: 2 }, fault: 'version' },
  { stored: { ...design(), version: '1' }, fault: 'version' },
  { stored: withColour('#ABC') },
  { stored: withColour('transparent') },
  { stored: withColour('#abcd'), fault: 'Use a hex colour' },
  { stored: withColour('rgb(0, 0, 0)'), fault: 'Use a hex colour' },
  { stored: withWidths(33, 33, 34) },
  { stored: withWidths(33, 33, 33), fault: 'Column widths must add up to 100' },
  { stored: withWidths(9, 91), fault: 'width' },
])('a stored design is read or refused: %j', ({ stored, fault }) => {
  // The fault need only appear somewhere in the error's message.
  if (fault) expect(() => normalizeEmailDocument(stored)).toThrow(fault);
  else
    expect(normalizeEmailDocument(stored)).toMatchObject({
      version: 1,
      settings: { fontSize: 16 },
    });
});

test('null stands for what is unset', () => {
  const { settings } = newEmailDocument();
  // Once its null is gone, mobile is an empty object and has to go as well, so this also tests
  // that nulls are removed before empty overrides.
  const sparse = { ...section('s', [text('a')]), background: null, mobile: { hidden: null } };
  const read = normalizeEmailDocument({ settings: { textColor: null }, sections: [sparse] });
  expect(read).toEqual({ version: 1, settings, sections: [section('s', [text('a')])] });
});

test('overrides that say nothing are dropped', () => {
  const blocks = [
    { ...text('a'), mobile: {}, box: {} },
    { ...text('b'), mobile: { hidden: false } },
  ];
  const read = normalizeEmailDocument(design({ ...section('s', blocks), mobile: {}, box: {} }));
  // An empty box goes from a block but stays on a section. An override of hidden: false says
  // something and is kept.
  expect(read.sections[0]).toEqual({
    ...section('s', [text('a'), { ...text('b'), mobile: { hidden: false } }]),
    box: {},
  });
});

// The token counts with any blanks inside double braces, but not in single braces and not in a
// heading, whose text is no HTML. A hidden unsubscribe block still counts.
test.each([
  { block: text('t', '<a href="{{unsubscribe_url}}">x</a>'), carries: true },
  { block: text('t', '{{   unsubscribe_url }}'), carries: true },
  { block: text('t', '{ unsubscribe_url }'), carries: false },
  { block: { id: 'h', type: 'heading', level: 1, text: '{{unsubscribe_url}}' }, carries: false },
  { block: { id: 'u', type: 'unsubscribe', text: 'Leave', hidden: true }, carries: true },
] as const)('a link to unsubscribe: $block, $carries', ({ block, carries }) => {
  expect(carriesUnsubscribe(block)).toBe(carries);
  expect(hasUnsubscribe(design(section('s', [block])))).toBe(carries);
});

test('only the footer beside a link to unsubscribe is protected', () => {
  const link = text('link', '{{ unsubscribe_url }}');
  // The link stands in another column than f2, which shows that protection reaches across the
  // whole section. f1 has no link in its section and stays free.
  const document = design(section('one', [footer('f1')]), section('two', [footer('f2')], [link]));
  expect(protectedItems(document)).toEqual({
    sections: new Set(['two']),
    blocks: new Set(['f2', 'link']),
  });
});

test('a copied section shares no id with its source', () => {
  const source = section('s', [text('a'), text('b')], [text('c')]);
  const idsOf = (one: EmailSection) => [
    one.id,
    ...one.columns.flatMap(({ id, blocks }) => [id, ...blocks.map((block) => block.id)]),
  ];
  const ids = [...idsOf(source), ...idsOf(cloneSection(source))];
  // One section, two columns and three blocks make 6 ids, so source and copy together must have 12
  // different ones.
  expect(new Set(ids).size).toBe(12);
});
