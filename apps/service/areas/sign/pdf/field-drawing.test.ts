/*
 * Checks drawSignedPdf by reading its result back with pdf.js. paperWith makes a page of 400 by
 * 500 points and lets a test change it before it is saved; signAndRead draws one text in BOX and
 * gives the page's size, words and annotations. Places come back as shares of the page as seen,
 * from its upper left corner, so the same numbers hold however a page is cropped or turned.
 */
import { randomBytes } from 'node:crypto';
import { degrees, PDFDocument, PDFName, type PDFPage } from '@cantoo/pdf-lib';
import { OPS, Util } from 'pdfjs-dist/legacy/build/pdf.mjs';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { openPdf } from '#service/areas/sign/testing/open-pdf.ts';
import { drawSignedPdf } from './field-drawing.ts';
import { readPdf } from './read-pdf.ts';

/**
 * In shares of the page as seen, from its upper left corner. On the uncropped paper that is 160 by
 * 25 points, 80 from the left and 500 * (1 - 0.1 - 0.05) = 425 above the bottom.
 */
const BOX = { page: 0, x: 0.2, y: 0.1, width: 0.4, height: 0.05 };

async function paperWith(change: (page: PDFPage) => void): Promise<Buffer> {
  const pdf = await PDFDocument.create();
  change(pdf.addPage([400, 500]));
  return Buffer.from(await pdf.save());
}

/** With a text in `BOX`, as the renderer of the editor and the ceremony sees it. */
async function signAndRead(source: Buffer, text = 'Agreed') {
  const data = await drawSignedPdf(source, [{ kind: 'text', text, box: BOX }]);
  const opening = openPdf(data);
  const page = await (await opening.promise).getPage(1);
  const view = page.getViewport({ scale: 1 });
  const words = (await page.getTextContent()).items.flatMap((item) => {
    if (!('str' in item) || !item.str.trim()) return [];
    const [a, b, , , e, f] = item.transform;
    const [x, y] = view.convertToViewportPoint(e, f);
    // One letter size further along the writing direction. Upright text gives its size, 11; a
    // quarter turn would give 0, and text upside down -11.
    const [ahead] = view.convertToViewportPoint(e + a, f + b);
    return { text: item.str, x: x / view.width, y: y / view.height, size: ahead - x };
  });
  const annotations = await page.getAnnotations();
  await opening.destroy();
  return { size: { width: view.width, height: view.height }, words, annotations };
}

const cropped = (turn: number, corners: number[]) => (page: PDFPage) => {
  page.node.set(PDFName.of('CropBox'), page.doc.context.obj(corners));
  page.setRotation(degrees(turn));
};

const drawing =
  (operators: string) =>
  ({ node, doc: { context } }: PDFPage) =>
    node.set(PDFName.of('Contents'), context.register(context.stream(operators)));

test.each([
  ...[0, 90, 180, -90].map(
    (turn) => [`cropped and turned by ${turn}`, cropped(turn, [30, 60, 350, 480])] as const,
  ),
  ['cropped beyond its paper', cropped(90, [-100, 50, 600, 700])],
  ['cropped from its far corner', cropped(0, [380, 480, 20, 20])],
  ['cropped to nothing', cropped(0, [0, 0, 0, 0])],
  ['left in the middle of a text', drawing('BT (never closed')],
  ['restored more often than saved', drawing(`0.5 0 0 0.5 0 0 cm ${'Q '.repeat(20)}`)],
  [
    'tagged, and left in the middle of a text',
    (page: PDFPage) => {
      drawing('BT (never closed')(page);
      // Tags alone would have flatten only fence the page. The bracket left open makes
      // endsWhatItBegins false, so the drawing may be wrapped in spite of them.
      page.node.set(PDFName.of('StructParents'), page.doc.context.obj(0));
    },
  ],
  [
    'left scaled by its own drawing',
    ({ node, doc: { context } }: PDFPage) =>
      node.addContentStream(context.register(context.stream('0.5 0 0 0.5 0 0 cm q q'))),
  ],
] as const)('a value stands upright in its field on a page that is %s', async (_what, change) => {
  const source = await paperWith(change);
  const { size, words } = await signAndRead(source);
  const [{ w = 0, h = 0, rotate = 0 } = {}] = await readPdf(source);
  // The sides are taken as they are before turning: a crop from 30, 60 to 350, 480 is 320 by 420,
  // and is seen as 420 by 320 after a quarter turn.
  const [width, height] = rotate % 180 === 0 ? [w, h] : [h, w];
  expect(size).toEqual({ width, height });
  expect(words).toMatchObject([
    { x: expect.closeTo(0.2, 3), y: expect.closeTo(0.135, 2), size: expect.closeTo(11) },
  ]);
});

test.each([
  {
    text: 'وصل الطلب إلى مكتب السيد Omar Farouk مع عقد من دار نور',
    second: ['نور', 'دار', 'من', 'عقد', 'مع', 'Farouk'],
  },
  { text: 'Agreed with our Dubai partner دار نور, and paid.', second: ['نور', ', and paid.'] },
])('the second line of “$text” goes on as the first began', async ({ text, second }) => {
  const { words } = await signAndRead(await paperWith(() => {}), text);
  const lastLine = Math.max(...words.map(({ y }) => y));
  // From left to right.
  expect(words.filter(({ y }) => y === lastLine).map((word) => word.text)).toEqual(second);
});

test('letters that are joined in one drawing are copied in their order', async () => {
  const { words } = await signAndRead(await paperWith(() => {}), 'لا تلغى شركة');
  // The words are listed from the left, so the one that is read first comes last. Its two letters
  // would give “ال” in the wrong order.
  expect(words.map(({ text }) => text)).toEqual(['شركة', 'تلغى', 'لا']);
});

test.each([
  { text: 'بِ', lower: 8.5 },
  { text: 'بَ', lower: 0.4 },
])('the vowel of “$text” is drawn on its own side of the letter', async ({ text, lower }) => {
  const source = await paperWith(() => {});
  const [written, bare] = [await signAndRead(source, text), await signAndRead(source, 'ب')];
  const [vowel, letter] = [written, bare].map(
    ({ words, size }) => (words[0]?.y ?? 0) * size.height,
  );
  // y grows downwards, so a positive difference means lower than the bare letter: 8.5 points for
  // the vowel beneath it, 0.4 for the one above.
  expect((vowel ?? 0) - (letter ?? 0)).toBeCloseTo(lower, 1);
});

test('a value stands on one page only, also where the file shows the same page twice', async () => {
  const source = await paperWith((page) => {
    const pages = page.doc.catalog.Pages();
    // Both entries lead to one page object, so without a copy for the second the value would show
    // on both.
    pages.Kids().push(page.ref);
    pages.set(PDFName.of('Count'), page.doc.context.obj(2));
  });
  const signed = await drawSignedPdf(source, [{ kind: 'text', text: 'Agreed', box: BOX }]);
  const opening = openPdf(signed);
  const second = await (await opening.promise).getPage(2);
  expect((await second.getTextContent()).items).toEqual([]);
  await opening.destroy();
});

test('the file’s own form field keeps its text, lies beneath the value and cannot be edited', async () => {
  const source = await paperWith((page) => {
    const field = page.doc.getForm().createTextField('rent');
    field.setText('900');
    field.addToPage(page, { x: 80, y: 425, width: 160, height: 25 });
  });
  const { words, annotations } = await signAndRead(source);
  expect(words).toMatchObject([
    { text: '900', x: expect.closeTo(0.2, 1), y: expect.closeTo(0.135, 1) },
    { text: 'Agreed' },
  ]);
  expect(annotations).toEqual([]);
});

test('a page keeps its text, however that is packed', async () => {
  const text = '/F 12 Tf 1 0 0 1 80 200 cm BT (Price) Tj ET';
  // As a picture's line: each byte less the one before it.
  const line = Buffer.from(text).map((byte, at, all) => byte - (all[at - 1] ?? 0));
  const source = await paperWith(({ node, doc: { context } }) => {
    // The whole text is one row, stored as differences: “/F” is 47 and 70, kept as 47 and 23. A
    // decoder that passed over these parameters would give scrambled text.
    const packing = { DecodeParms: { Predictor: 11, Columns: text.length } };
    const packed = context.flateStream(Buffer.concat([Buffer.of(1), line]), packing);
    const font = { Type: 'Font', Subtype: 'Type1', BaseFont: 'Helvetica' };
    node.set(PDFName.of('Resources'), context.obj({ Font: { F: font } }));
    node.set(PDFName.of('Contents'), context.register(packed));
  });
  expect((await signAndRead(source)).words).toMatchObject([{ text: 'Price' }, { text: 'Agreed' }]);
});

test('what a page shows is in the signed file only once', async () => {
  // Random digits after a % draw nothing and shrink to about half at best. The source holds
  // 100,000 of them unpacked, so a packed copy beside the original would make the signed file
  // longer.
  const source = await paperWith(drawing(`% ${randomBytes(50_000).toString('hex')}`));
  expect((await drawSignedPdf(source, [])).length).toBeLessThan(source.length);
});

test.each([
  ['initials can be read', [90, 50], 0.3, 1 / 3],
  ['a name keeps off the edges of its field', [500, 50], 0.4, 0.288],
  ['a large field shows all of the picture', [90, 50], 1, 1 / 2],
] as const)('typed in the middle of a wide picture, %s', async (_what, [w, h], width, scale) => {
  const clear = { width: 600, height: 200, channels: 4, background: '#0000' } as const;
  const ink = { create: { width: w, height: h, channels: 4, background: '#123' } } as const;
  const png = await sharp({ create: clear })
    .composite([{ input: ink, left: 300 - w / 2, top: 10 }])
    .png()
    .toBuffer();
  // The field is 100 points high. At width 0.4 it is 160 wide: the whole picture fits at 160 / 600
  // = 0.267, the ink at 160 / 500 * 0.9 = 0.288, and the larger wins. At width 1 the whole picture
  // fits at 100 / 200 = 1/2.
  const box = { ...BOX, x: 0, width, height: 0.2 };
  const signed = await drawSignedPdf(await paperWith(() => {}), [{ kind: 'picture', png, box }]);
  const opening = openPdf(signed);
  const { fnArray, argsArray } = await (await (await opening.promise).getPage(1)).getOperatorList();
  // Multiplied in order, they place the unit square over which PDF stretches an image, so `across`
  // and `up` are the picture's size in points.
  const place = fnArray
    .flatMap((operator, at) => (operator === OPS.transform ? [[...argsArray[at]]] : []))
    .reduce((sum, next) => Util.transform(sum, next), [1, 0, 0, 1, 0, 0]);
  await opening.destroy();
  const [across = 0, , , up = 0, left = 0, bottom = 0] = place;
  expect(across / 600).toBeCloseTo(scale);
  expect(left + across / 2).toBeCloseTo(width * 200);
  // The ink's middle, 10 pixels and half its height below the picture's upper edge.
  expect(bottom + up - (10 + h / 2) * scale).toBeCloseTo(400);
});
