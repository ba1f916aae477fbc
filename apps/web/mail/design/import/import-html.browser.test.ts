/*
 * Takes designs to code and back, in a browser because the import parses with DOMParser. The edit
 * helper renders a design, formats the result, applies a change to that text and imports it
 * against the raw rendering; the tests then compare the document and the counters of the report.
 * The foreign helper imports HTML that has no design behind it and reduces the outcome to block
 * types per column. Designs come from everything, from a generator or, where a footer matters,
 * from newEmailDocument.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { commands } from 'vitest/browser';
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import { EmailDocument, type EmailSection } from '#contracts/mail/design/email-document.ts';
import { formatHtml } from '#mail/editor/code/format-html.ts';
import { newEmailDocument, walkBlocks } from '#rules/mail/design/document-rules.ts';
import { type ImportOptions, importHtmlToDocument } from './import-html.ts';
import { readColour } from './style-values.ts';
import { generatedDesign } from './testing/generated-design.ts';

const even = (all: number) => ({ top: all, right: all, bottom: all, left: all });
const company = { name: 'Nakhla', address: '1 Palm St', footerText: 'Since 2009', poweredBy: true };

/**
 * Rendering is a Vitest command, so it runs on the server side while the test itself runs in the
 * browser. Subject, preheader and company are fixed, which leaves the design as the only input
 * that varies.
 */
async function render(document: EmailDocument): Promise<string> {
  const design = { mode: 'builder', document, subject: 'Hi', preheader: 'News' } as const;
  return (await commands.renderDesign({ design, company })).html;
}

/** Each type plainly, and again with all that it can carry. */
const BLOCKS: EmailBlock[] = [
  { id: 'h1', type: 'heading', level: 1, text: 'Fresh dates' },
  {
    id: 'h2',
    type: 'heading',
    level: 3,
    text: 'Two\nlines <b> & "more"',
    align: 'center',
    color: '#123456',
    fontSize: 40,
    lineHeight: 1.1,
    fontWeight: 'normal',
    padding: even(0),
    mobile: { fontSize: 20, align: 'left' },
  },
  {
    id: 't1',
    type: 'text',
    html: '<p>Dear {{ first_name | friend }}, a <strong>bold</strong> <em>word</em>, <a href="https://a.example/?a=1&amp;b=2">link</a>.</p><ul><li>One</li><li>Two</li></ul><p>End<br>of it</p>',
  },
  {
    id: 't2',
    type: 'text',
    html: 'Bare text',
    box: { margin: even(4), radius: 8, background: '#ffeeee' },
  },
  { id: 'i1', type: 'image', src: 'https://a.example/p.jpg', alt: 'A > b', width: 300 },
  {
    id: 'i2',
    type: 'image',
    src: '',
    alt: '',
    link: '{{ preference_url }}',
    radius: 8,
    crop: { height: 120, focus: 'top' },
    mobile: { hidden: true },
  },
  { id: 'b1', type: 'button', text: 'Order', url: 'https://a.example' },
  {
    id: 'b2',
    type: 'button',
    text: 'Wide',
    url: '{{ x }}',
    fullWidth: true,
    align: 'right',
    innerPadding: even(3),
  },
  { id: 'd1', type: 'divider' },
  { id: 'd2', type: 'divider', width: 40, thickness: 3, color: '#abc', padding: even(20) },
  { id: 's1', type: 'spacer', height: 24 },
  { id: 's2', type: 'spacer', height: 0, mobile: { height: 8 } },
  { id: 'o1', type: 'social', links: [{ network: 'x', url: 'https://x.example' }] },
  { id: 'o2', type: 'social', links: [], align: 'right', color: '#00ff00' },
  { id: 'l1', type: 'logo', alt: 'Nakhla' },
  { id: 'l2', type: 'logo', alt: '', src: '/logo.png', width: 90, link: 'https://a.example' },
  {
    id: 'm1',
    type: 'menu',
    items: [
      { label: 'Home', url: '/' },
      { label: 'Shop', url: '/shop' },
    ],
  },
  {
    id: 'x1',
    type: 'html',
    html: '<table><tbody><tr><td>1</td><td><pre>a\n  b</pre></td></tr></tbody></table>',
  },
  { id: 'x2', type: 'html', html: 'Loose <!-- note --> <i>words</i> </div>', padding: even(5) },
  { id: 'f1', type: 'footer', html: '<p>Thanks</p>', showAddress: true },
  { id: 'f2', type: 'footer', html: '', showAddress: false, align: 'center' },
  { id: 'u1', type: 'unsubscribe', text: 'Leave', hidden: true },
  { id: 'u2', type: 'unsubscribe', text: 'Leave', preferenceText: 'Choose lists' },
];

/**
 * The positions matter to the tests: index 0 is the hidden section, 1 holds all of BLOCKS in a
 * single column, 2 has an empty column beside a filled one.
 */
function everything(direction: 'ltr' | 'rtl'): EmailDocument {
  // Column ids are the section's id with the position, so two gives two0 and two1, each 100 / 2 =
  // 50 wide. Only a second column gets a background, padding and vertical alignment, which sets it
  // apart from its plain neighbour.
  const section = (id: string, columns: EmailBlock[][], more: Partial<EmailSection> = {}) => ({
    id,
    type: 'section',
    columns: columns.map((blocks, at) => ({
      id: `${id}${at}`,
      width: 100 / columns.length,
      blocks,
      ...(at === 1 && { background: '#eeeeee', padding: even(6), valign: 'middle' }),
    })),
    ...more,
  });
  // Parsing throws if the fixture itself is no valid design, before any import is tried.
  return EmailDocument.parse({
    version: 1,
    settings: { direction, language: direction === 'rtl' ? 'ar' : 'en', contentWidth: 640 },
    sections: [
      section('hidden', [[{ id: 'hh', type: 'spacer', height: 9 }]], { hidden: true }),
      section('all', [BLOCKS], { padding: even(10), background: '#fafafa' }),
      section('two', [[], [{ id: 'last', type: 'text', html: '<p>x</p>' }]], {
        fullWidth: true,
        background: '#102030',
        backgroundImage: "https://a.example/a'(1).jpg",
        mobile: { padding: even(2) },
        box: { margin: even(3), border: { width: 1, color: '#000000' } },
      }),
    ],
  });
}

/**
 * The change is applied to the formatted rendering, while the baseline is passed on unformatted.
 * The import thus has to ignore differences of layout, or even an untouched design would count as
 * edited. Options are spread last and may set the kind, which is otherwise marketing.
 */
async function edit(
  change: (html: string) => string,
  previous = everything('ltr'),
  options: ImportOptions = {},
) {
  const baseline = await render(previous);
  const result = importHtmlToDocument(change(formatHtml(baseline)), {
    previous,
    baseline,
    ...options,
  });
  // Throwing narrows the result to the successful kind, so that document and report can be spread,
  // and a failing test shows what the contract refused.
  if (!result.ok) throw new Error(result.issue);
  return { previous, ...result };
}

// Both directions are tried because the import takes right as the default alignment for rtl and
// left for ltr.
test.each(['ltr', 'rtl'] as const)(
  'a design comes back from code as it was, %s',
  async (direction) => {
    const { document, report, previous } = await edit((html) => html, everything(direction));
    // The hidden section and the hidden block u1 are not in the code. They are equal here only
    // because restoreHidden puts them back from the previous design at their old places.
    expect(document).toEqual(previous);
    // Hidden items are restored rather than read, so they do not count as kept: hh drops out
    // through its section, u1 by itself.
    const shown = [...walkBlocks(previous)].filter(
      ({ block, section }) => !block.hidden && !section.hidden,
    );
    expect(report).toMatchObject({
      kept: shown.length,
      updated: 0,
      converted: 0,
      added: 0,
      removed: 0,
    });
    expect(report).toMatchObject({
      outsideLost: false,
      restoredCompliance: false,
      imported: false,
    });
  },
);

test('so does any other design', async () => {
  await fc.assert(
    fc.asyncProperty(generatedDesign, async (design) => {
      // As marketing mail, a design without a link to leave would get a footer and no longer equal
      // its source. The transactional kind rules that out for whatever is generated.
      const { document, report } = await edit((html) => html, design, { kind: 'transactional' });
      expect(document).toEqual(design);
      expect(report).toMatchObject({ updated: 0, converted: 0, added: 0, outsideLost: false });
    }),
    { numRuns: 100 },
  );
});

/**
 * Hidden sections are searched too. A missing id gives undefined, on which toMatchObject fails, so
 * the tests also prove that the block kept its id.
 */
const blockOf = (document: EmailDocument, id: string) =>
  [...walkBlocks(document)].find(({ block }) => block.id === id)?.block;

// A string in from replaces its first occurrence only, so that one must lie inside the block named
// by id. The pattern of the last case keeps its first group through $1 and swaps just the style
// after it; the padding 1px 2px is read as 1 for top and bottom and 2 for right and left.
test.each<{ name: string; from: string | RegExp; to: string; id: string; reads: object }>([
  { name: 'a heading', from: 'Fresh dates', to: 'New', id: 'h1', reads: { text: 'New' } },
  {
    name: 'a text',
    from: 'End',
    to: 'The <em>end</em>',
    id: 't1',
    reads: { html: expect.stringContaining('<p>The <em>end</em><br>of it</p>') },
  },
  {
    name: 'a text with its blanks',
    from: 'End',
    to: 'An <del>end</del> <mark>that</mark> is <!-- not --> near',
    id: 't1',
    reads: { html: expect.stringContaining('An <del>end</del> <mark>that</mark> is near<br>') },
  },
  {
    name: "a button's link",
    from: 'href="{{ x }}"',
    to: 'href="https://b.example"',
    id: 'b2',
    reads: { url: 'https://b.example', text: 'Wide' },
  },
  {
    name: 'a button keeping its tag',
    from: 'Wide',
    to: 'Big',
    id: 'b2',
    reads: { url: '{{ x }}' },
  },
  {
    name: 'a picture',
    from: 'p.jpg',
    to: 'q.jpg',
    id: 'i1',
    reads: { src: 'https://a.example/q.jpg' },
  },
  {
    name: 'a menu',
    from: 'Shop<',
    to: 'Store<',
    id: 'm1',
    reads: { items: [{ label: 'Home' }, { label: 'Store', url: '/shop' }] },
  },
  {
    name: 'a link to leave',
    from: 'Choose lists',
    to: 'Lists',
    id: 'u2',
    reads: { preferenceText: 'Lists' },
  },
  {
    name: 'a spacer',
    from: 'height:24px;line-height:24px',
    to: 'height:30px;line-height:30px',
    id: 's1',
    reads: { height: 30 },
  },
  {
    name: 'padding and side',
    from: /(vk-m-h1" style=")[^"]*/,
    to: '$1padding:1px 2px;text-align:center;',
    id: 'h1',
    reads: { align: 'center', padding: { top: 1, right: 2, bottom: 1, left: 2 } },
  },
])('$name that was edited in the code is read back', async ({ from, to, id, reads }) => {
  const { document, report } = await edit((html) => html.replace(from, to));
  expect(blockOf(document, id)).toMatchObject(reads);
  // One updated block and nothing else shows that the edit went into the fields of its own block.
  expect(report).toMatchObject({ updated: 1, converted: 0, added: 0, removed: 0 });
});

test('what a block cannot hold becomes HTML in its place', async () => {
  // A colour on a single paragraph has no field in a text block, so the whole block changes its
  // type. It keeps the id t1, by which it is found below, and counts as converted instead of
  // updated.
  const { document, report } = await edit((html) =>
    html.replace(/<p style="[^"]*">End/, '<p style="color:red">End'),
  );
  expect(blockOf(document, 't1')).toMatchObject({
    type: 'html',
    html: expect.stringContaining('color:red'),
  });
  expect(report).toMatchObject({ converted: 1, updated: 0 });
});

test('sections and the page take what was edited on them', async () => {
  // The first width replacement turns one 50% into 30%, so the second finds the next one. A
  // content width of 500 lies within the 320 to 800 that the import accepts. The added style rule
  // has no place in a design and is the reason for outsideLost.
  const { document, report } = await edit((html) =>
    html
      .replaceAll('#fafafa', '#ffffff')
      .replace(/width="50%"/, 'width="30%"')
      .replace(/width="50%"/, 'width="70%"')
      .replace('max-width:640px;', 'max-width:500px;')
      .replace('</style>', '.new{color:red}</style>'),
  );
  // The first place is skipped because the hidden section was restored there.
  const [, all, two] = document.sections;
  expect(all?.background).toBe('#ffffff');
  expect(two?.columns.map(({ width }) => width)).toEqual([30, 70]);
  expect(document.settings.contentWidth).toBe(500);
  // The counter of updates is for blocks, so edits to sections and settings leave it at 0.
  expect(report).toMatchObject({ outsideLost: true, converted: 0, updated: 0 });
});

// The cases cover a section, one over the full width, a column, the content and the page.
test.each<[string, (document: EmailDocument) => string | undefined]>([
  ['#fafafa', ({ sections }) => sections[1]?.background],
  ['#102030', ({ sections }) => sections[2]?.background],
  ['#eeeeee', ({ sections }) => sections[2]?.columns[1]?.background],
  ['#ffffff', ({ settings }) => settings.contentBackground],
  ['#f3f4f8', ({ settings }) => settings.pageBackground],
])('the background %s may be changed in its style alone', async (colour, read) => {
  // Only the background-color declarations change; wherever else the old colour is written, it
  // stays. The import has to find out which of the two was edited, and for that it needs the
  // baseline.
  const { document, report } = await edit((html) =>
    html.replaceAll(`background-color:${colour}`, 'background-color:#010203'),
  );
  expect(read(document)).toBe('#010203');
  expect(report).toMatchObject({ converted: 0, outsideLost: false });
});

test('a copied block is new, a deleted footer returns to marketing mail alone', async () => {
  // The matched divider d2 is written twice. The first copy takes the id d2 again, the second
  // finds it taken and gets a fresh one, which makes it an added block that is not HTML.
  const copied = await edit((html) =>
    html.replace(
      /<table[^>]*>\s*<tr>\s*<td class="vk-m-d2"[\s\S]*?<\/table>[\s\S]*?<\/table>/,
      '$&$&',
    ),
  );
  expect(copied.report).toMatchObject({ added: 1, addedHtml: 0, removed: 0 });

  const previous = newEmailDocument();
  // The slice holds just the section two. It goes in front, so index 1 below is the footer
  // section.
  previous.sections.unshift(...everything('ltr').sections.slice(2));
  const withoutFooter = (html: string) => {
    const page = new DOMParser().parseFromString(html, 'text/html');
    // Climbs from the mark of the section to the nearest table row, which goes with all that it
    // holds. If the mark were not found, nothing would be removed and the expectations below would
    // fail.
    page.querySelector(`.vk-m-${previous.sections[1]?.id}`)?.closest('tr')?.remove();
    return page.documentElement.outerHTML;
  };
  const marketing = await edit(withoutFooter, previous);
  expect(marketing.document.sections).toEqual(previous.sections);
  // The two footer blocks count as removed although they are back, because the import counts
  // before it restores the footer. Their ids are free by then, so the section returns as it was
  // and not as a clone.
  expect(marketing.report).toMatchObject({ restoredCompliance: true, removed: 2 });
  // Transactional mail needs no link to leave, so only the section two remains.
  const service = await edit(withoutFooter, previous, { kind: 'transactional' });
  expect(service.document.sections).toHaveLength(1);
});

/**
 * Transactional by default, so that no footer is appended and the columns show just what the body
 * gave. They read from outside in: [['text', 'image']] is one section with two columns, [['text
 * image']] one section with a single column that holds both.
 */
const foreign = (body: string, options: ImportOptions = { kind: 'transactional' }) => {
  const result = importHtmlToDocument(body, options);
  if (!result.ok) throw new Error(result.issue);
  const columns = result.document.sections.map((section) =>
    section.columns.map(({ blocks }) => blocks.map(({ type }) => type).join(' ')),
  );
  return { ...result, columns };
};

test('a table of data stays whole, and its headings above their figures', () => {
  const row = '<tr><td>1</td><td>2</td><td>3</td><td>4</td><td>5</td></tr>';
  const table = `<table border="1">${row}${row}</table>`;
  expect(foreign(table).columns).toEqual([['html']]);
  // Between other content the table gets a section of its own, so this makes three sections and
  // not one with three blocks.
  expect(foreign(`<h1>Your order</h1>${table}<p>Thank you</p>`).columns).toEqual([
    ['heading'],
    ['html'],
    ['text'],
  ]);
});

test('a foreign newsletter becomes sections and blocks', () => {
  const { document, report, columns } = foreign(`<html lang="ar" dir="rtl"><body bgcolor="#eee">
    <div style="display:none">Seen in the inbox</div>
    <table width="600"><tr><td><h5>Title</h5><p>Text</p> and <b>more</b><br>
      <a href="https://a.example"><img src="https://a.example/a.png" width="200"></a>
      <a href="https://b.example" style="background:#123456;color:white;padding:9px">Buy</a></td></tr>
    <tr><td width="200">Left</td><td width="400"><!-- note --><hr></td></tr>
    <tr><td>1</td><td>2</td><td>3</td><td>4</td><td>5</td></tr></table></body></html>`);
  // The hidden preview line leaves no block. The row with two cells becomes two columns, while the
  // one with five stays a single piece of HTML.
  expect(columns).toEqual([['heading text image button'], ['text', 'html divider'], ['html']]);
  expect(document.settings).toMatchObject({
    contentWidth: 600,
    direction: 'rtl',
    language: 'ar',
    pageBackground: '#eee',
  });
  // 200 and 400 of 600 are about 33.3 and 66.7 percent. They come back as whole numbers that still
  // add up to 100.
  expect(document.sections[1]?.columns.map(({ width }) => width)).toEqual([34, 66]);
  // The h5 becomes level 3, the loose words after the paragraph get a paragraph of their own, and
  // the picture takes over the link around it. Empty objects stand for blocks of which only the
  // type matters, and that was checked above.
  expect([...walkBlocks(document)].map(({ block }) => block)).toMatchObject([
    { level: 3, text: 'Title' },
    { html: '<p>Text</p><p>and <b>more</b><br></p>' },
    { link: 'https://a.example', width: 200 },
    { url: 'https://b.example', background: '#123456', color: '#ffffff' },
    {},
    { html: '<!-- note -->' },
    {},
    { html: expect.stringContaining('<td>5</td>') },
  ]);
  expect(report).toMatchObject({ imported: true, added: 8, addedHtml: 2 });
});

test('light text on dark stays light, and pictures stay behind it', () => {
  const { document } = foreign(`<table bgcolor="#111111"><tbody>
    <tr><td align="center" style="color:white;background:#222222 url(night.jpg)">
      <h1>Title</h1><p>Text</p><p>With <img src="star.png"></p></td></tr>
    <tr><td bgcolor="#444444" style="font-size:20px"><table><tr><td bgcolor="gold"><a href="/buy">Buy</a></td></tr></table>
      <table><tr><td>Plain</td></tr><tr><td bgcolor="gold">On <b>gold</b></td></tr></table></td></tr>
    <tr bgcolor="#333333"><td>Left</td><td background="moon.jpg">Right</td></tr></tbody></table>`);
  // The colour of the outer table goes to both the page and the content. A section takes its
  // background from the cell or from the row, whichever carries it. Arrays must also match in
  // length, so there are exactly three sections.
  expect(document).toMatchObject({
    settings: { pageBackground: '#111111', contentBackground: '#111111' },
    sections: [
      { background: '#222222', backgroundImage: 'night.jpg' },
      { background: '#444444' },
      { background: '#333333' },
    ],
  });
  const light = { color: '#ffffff', align: 'center' };
  // Colour and alignment of the cell are written on the blocks themselves or, for the paragraph
  // with a picture, on a div around its HTML. The gold cell around the link becomes the button's
  // background, while gold behind formatted words and a picture behind a column are kept as HTML.
  expect([...walkBlocks(document)].map(({ block }) => block)).toMatchObject([
    { type: 'heading', ...light },
    { type: 'text', ...light },
    { html: expect.stringMatching(/^<div align="center" style="color:#ffffff;"><p>With/) },
    { type: 'button', text: 'Buy', background: '#ffd700' },
    { type: 'text', html: '<p>Plain</p>', fontSize: 20 },
    { html: expect.stringMatching(/<tr><td bgcolor="gold">On <b>gold<.b><.td><.tr>/) },
    { html: '<p>Left</p>' },
    { html: expect.stringContaining('moon.jpg') },
  ]);
});

// Only the piece that no block can hold becomes HTML; its neighbours are still read. Depth counts
// too, as the heading under 16 divs shows. The last case has fields named like DOM properties,
// which parse must strip before the page is walked.
test.each([
  ['<h2>A <a href="https://a.example">link</a></h2>', 'html'],
  ['<p>a</p><table><tr><td>b</td></tr><tr><td><h1>c</h1></td></tr></table>', 'text text heading'],
  ['<p>a</p><table bgcolor="#fff"><tr><td>One</td></tr></table>', 'text html'],
  ['<p>a</p><img src="data:text/html,x">', 'text html'],
  ['<p>a</p><a href=" java&#9;script:x">x</a>', 'text html'],
  [`<p>a</p>${'<div>'.repeat(16)}<h1>Deep</h1>`, 'text html'],
  [
    '<img name="body" src="a.png"><form name="querySelector"><input name="childNodes"></form>',
    'image html',
  ],
])('%s becomes %s', (html, types) => {
  expect(foreign(html).columns).toEqual([[types]]);
});

test('a mail too long for a design stays code', () => {
  const rows = '<tr><td>x</td><td>y</td></tr>'.repeat(81);
  // The issue begins with the bare path, so the list of sections is refused as too long. A fault
  // in one entry would read sections.0 and so on.
  expect(importHtmlToDocument(`<table>${rows}</table>`, { kind: 'transactional' })).toMatchObject({
    ok: false,
    issue: expect.stringMatching(/^sections: /),
  });
});

// A colour that depends on its surroundings or on a variable has no fixed value. Read as
// undefined, it leaves an earlier setting standing.
test.each([
  ['rgb(255, 0, 0)', '#ff0000'],
  ['inherit', undefined],
  ['currentColor', undefined],
  ['var(--brand)', undefined],
])('the colour %s is read as %s', (written, read) => {
  expect(readColour(written)).toBe(read);
});
