import { PDFDocument, PDFName, type PDFPage, PDFString } from '@cantoo/pdf-lib';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { openPdf } from '#service/areas/sign/testing/open-pdf.ts';
import { drawSignedPdf } from './field-drawing.ts';

const [WIDTH, HEIGHT, CELL] = [200, 100, 10];
const OVER_TEXT = { QuadPoints: [40, 60, 160, 60, 40, 40, 160, 40] };
const RED = { C: [1, 0, 0], BS: { W: 3 } };

/** Without a picture, as many programs write them. */
const comment = (Subtype: string, entries: object) => (page: PDFPage) =>
  addTo(page, { Subtype, ...RED, ...entries });

/** Filled in by a program that leaves the drawing to the reader. `shared` stands in its parent. */
const filledIn = (shared: object, own: object) => (page: PDFPage) => {
  const { context, catalog } = page.doc;
  const Parent = context.register(context.obj({ T: PDFString.of('field'), ...shared }));
  const DA = PDFString.of('/F 12 Tf 0 g');
  addTo(page, { Subtype: 'Widget', Parent, DA, ...own });
  catalog.set(PDFName.of('AcroForm'), context.obj({ Fields: [Parent], NeedAppearances: true }));
};

function addTo({ node, doc: { context } }: PDFPage, entries: object): void {
  const annotation = context.obj({ Type: 'Annot', Rect: [40, 40, 160, 60], ...entries });
  node.addAnnot(context.register(annotation));
}

/** A square that fills its annotation. */
function picture({ doc: { context } }: PDFPage, colour: string) {
  const form = { Type: 'XObject', Subtype: 'Form', BBox: [0, 0, 10, 10] };
  return context.register(context.stream(`${colour} rg 0 0 10 10 re f`, form));
}

test.each<{ what: string; file(page: PDFPage): void; text?: string }>([
  { what: 'a clause that was struck out', file: comment('StrikeOut', OVER_TEXT) },
  { what: 'ink', file: comment('Ink', { InkList: [[40, 40, 100, 60, 160, 40]] }) },
  { what: 'a line', file: comment('Line', { L: [40, 50, 160, 50] }) },
  { what: 'a marked text', file: comment('Highlight', OVER_TEXT) },
  { what: 'a circle', file: comment('Circle', { IC: [0, 0, 1] }) },
  {
    what: 'a typed rent, with the picture of the one before',
    file: (page) => {
      const AP = { N: picture(page, '1 1 1') };
      filledIn({ FT: 'Tx', V: PDFString.of('9,000') }, { AP })(page);
    },
    text: '9,000',
  },
  {
    what: 'a password, by a flag that its parent has',
    file: filledIn({ FT: 'Tx', Ff: 8192, V: PDFString.of('key') }, {}),
    text: '***',
  },
  {
    what: 'a note of two lines',
    file: filledIn({ FT: 'Tx', Ff: 4096, V: PDFString.of('Pets\\rGarden') }, {}),
    text: 'PetsGarden',
  },
  {
    what: 'the chosen one of two radio buttons',
    file: (page) => {
      const AP = { N: { One: picture(page, '0 0 1'), Off: picture(page, '0.8 0.8 0.8') } };
      const button = { Subtype: 'Widget', FT: 'Btn', Ff: 49152, AP };
      addTo(page, { ...button, AS: 'One' });
      addTo(page, { ...button, AS: 'Off', Rect: [40, 70, 60, 90] });
    },
  },
  {
    what: 'a box ticked without a picture',
    file: filledIn({ FT: 'Btn', V: 'Yes' }, {}),
    text: 'X',
  },
  {
    what: 'another person’s digital signature',
    file: (page) => {
      const { context, catalog } = page.doc;
      const V = context.register(context.obj({ Type: 'Sig', Filter: 'Adobe.PPKLite' }));
      catalog.set(PDFName.of('Perms'), context.obj({ DocMDP: V }));
      addTo(page, { Subtype: 'Widget', FT: 'Sig', V, AP: { N: picture(page, '0 0.5 0') } });
    },
  },
])('$what is part of the sealed page', async ({ file, text = '' }) => {
  const pdf = await PDFDocument.create();
  file(pdf.addPage([WIDTH, HEIGHT]));
  const source = await pdf.save({ updateFieldAppearances: false });
  const [before, after] = [await look(source), await look(await drawSignedPdf(source, []))];
  expect(after).toMatchObject({ annotations: [], fields: null, text });
  // Letters are only read here: the engine has no font to draw them with.
  if (text) return;
  expect(before.inked).toContain(true);
  expect(after.inked).toEqual(before.inked);
});

/** As the ceremony shows it, and which of its cells are not blank. */
async function look(data: Uint8Array) {
  const opening = openPdf(data.slice());
  const pdf = await opening.promise;
  const page = await pdf.getPage(1);
  // The engine brings its own canvas, without a type.
  const { canvasFactory } = pdf;
  const { canvas } = Reflect.get(canvasFactory, 'create').call(canvasFactory, WIDTH, HEIGHT);
  await page.render({ canvas, viewport: page.getViewport({ scale: 1 }) }).promise;
  const cells = await sharp(canvas.toBuffer('image/png'))
    .greyscale()
    .resize(WIDTH / CELL, HEIGHT / CELL)
    .raw()
    .toBuffer();
  const { items } = await page.getTextContent();
  const shown = {
    inked: [...cells].map((light) => light < 250),
    annotations: await page.getAnnotations(),
    fields: await pdf.getFieldObjects(),
    text: items.map((item) => ('str' in item ? item.str : '')).join(''),
  };
  await opening.destroy();
  return shown;
}
