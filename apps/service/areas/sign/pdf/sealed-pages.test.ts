/*
 * Draws small one-page PDFs whose content sits in annotations, form fields, layers or scripts,
 * seals them with `drawSignedPdf`, and checks that the look has moved into the page itself.
 * `comment` and `filledIn` return functions that wait for a page, and both end in `addTo`, which
 * attaches the annotation. `look` renders a file and reports its inked cells, text, annotations,
 * fields and scripts. The source is rendered for display and the sealed file for print, so a case
 * fails if the two would differ. The last test asks `readPdf` alone which letters it accepts.
 */
import { PDFDocument, PDFHexString, PDFName, type PDFPage, PDFString } from '@cantoo/pdf-lib';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { openPdf } from '#service/areas/sign/testing/open-pdf.ts';
import { refused } from '#service/testing/refused.ts';
import { drawSignedPdf } from './field-drawing.ts';
import { readPdf } from './read-pdf.ts';

/**
 * In points, as the page is rendered at scale 1. Cells of 10 points make a grid of 20 by 10,
 * coarse enough that small differences in smoothing do not count.
 */
const [WIDTH, HEIGHT, CELL] = [200, 100, 10];
/**
 * The corners of the same rectangle that `addTo` gives as the default `Rect`, from 40 to 160
 * across and 40 to 60 up.
 */
const OVER_TEXT = { QuadPoints: [40, 60, 160, 60, 40, 40, 160, 40] };
const RED = { C: [1, 0, 0], BS: { W: 3 } };

/** Without a picture, as many programs write them. */
const comment = (Subtype: string, entries: object) => (page: PDFPage) =>
  addTo(page, { Subtype, ...RED, ...entries });

/** Filled in by a program that leaves the drawing to the reader. `shared` stands in its parent. */
const filledIn = (shared: object, own: object) => (page: PDFPage) => {
  const { context, catalog } = page.doc;
  // Registered, so that the widget's `Parent` and the form's `Fields` refer to one and the same
  // object.
  const Parent = context.register(context.obj({ T: PDFString.of('field'), ...shared }));
  const DA = PDFString.of('/F 12 Tf 0 g');
  addTo(page, { Subtype: 'Widget', Parent, DA, ...own });
  // `NeedAppearances` asks the reader to draw the fields from their values. Setting `AcroForm`
  // replaces an earlier one, so a document can take one `filledIn` field.
  catalog.set(PDFName.of('AcroForm'), context.obj({ Fields: [Parent], NeedAppearances: true }));
};

function addTo({ node, doc: { context } }: PDFPage, entries: object): void {
  // `entries` come last, so a case can replace the default `Rect`, as the second radio button
  // does.
  const annotation = context.obj({ Type: 'Annot', Rect: [40, 40, 160, 60], ...entries });
  node.addAnnot(context.register(annotation));
}

/** A square that fills its annotation. */
function picture({ doc: { context } }: PDFPage, colour: string) {
  // A reader stretches the `BBox` to the annotation's `Rect`: for the default one, 120 by 20
  // points, that is 12 times in width and twice in height.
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
    // The picture is plain white and holds no text, so the expected "9,000" can come only from the
    // value `V`.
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
      // `N` holds one picture for each state here, and `AS` picks the one that shows. Drawing the
      // wrong state would still ink the same cells only if its place were the same.
      const AP = { N: { One: picture(page, '0 0 1'), Off: picture(page, '0.8 0.8 0.8') } };
      const button = { Subtype: 'Widget', FT: 'Btn', Ff: 49152, AP };
      addTo(page, { ...button, AS: 'One' });
      // Placed above the first button, so that neither picture hides the other.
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
      // One signature object serves both the field and the document's permissions, so sealing has
      // to cope with both references.
      const V = context.register(context.obj({ Type: 'Sig', Filter: 'Adobe.PPKLite' }));
      catalog.set(PDFName.of('Perms'), context.obj({ DocMDP: V }));
      addTo(page, { Subtype: 'Widget', FT: 'Sig', V, AP: { N: picture(page, '0 0.5 0') } });
    },
  },
  {
    what: 'a layer beside one that is only printed',
    file: (page) => {
      const { context, catalog } = page.doc;
      // The layers differ only in `ViewState`: both are to be printed, but the second is hidden on
      // a screen. A sealed page that kept them as layers would show the second one in print, where
      // the display of the source had left it blank.
      const layers = ['ON', 'OFF'].map((ViewState) => {
        const Usage = { View: { ViewState }, Print: { PrintState: 'ON' } };
        return context.register(context.obj({ Type: 'OCG', Usage }));
      });
      const AP = { N: picture(page, '0 0 1') };
      // The stamps lie apart, from 10 to 30 and from 50 to 70 points up, so each layer inks cells
      // of its own.
      for (const [at, OC] of layers.entries())
        addTo(page, { Subtype: 'Stamp', OC, AP, Rect: [20, 10 + 40 * at, 60, 30 + 40 * at] });
      // An annotation without a picture on the hidden layer, which must stay out as the stamp
      // does.
      comment('Square', { OC: layers[1], Rect: [100, 10, 140, 50] })(page);
      catalog.set(PDFName.of('OCProperties'), context.obj({ OCGs: layers, D: {} }));
    },
  },
  {
    what: 'a page with a script',
    file: (page) => {
      page.doc.addJavaScript('main', 'this.addField("rent", "text", 0, [0, 0, 90, 20])');
      // The script leaves no ink by itself, and the check below needs some in the source.
      comment('Line', { L: [40, 50, 160, 50] })(page);
    },
  },
])('$what is part of the sealed page', async ({ file, text = '' }) => {
  const pdf = await PDFDocument.create();
  file(pdf.addPage([WIDTH, HEIGHT]));
  // Without this option pdf-lib may draw the fields while saving, and the cases that leave the
  // drawing to the reader would no longer test it.
  const source = await pdf.save({ updateFieldAppearances: false });
  const before = await look(source, 'display');
  // No signing fields are passed, so whatever differs from the source comes from the sealing
  // itself.
  const after = await look(await drawSignedPdf(source, []), 'print');
  const nothingToChange = { annotations: [], fields: null, scripts: null };
  expect(after).toMatchObject({ ...nothingToChange, text });
  // Letters are only read here: the engine has no font to draw them with.
  if (text) return;
  // Two blank pages would be equal as well, so the source must first prove that it shows
  // something.
  expect(before.inked).toContain(true);
  expect(after.inked).toEqual(before.inked);
});

// The form's font maps its code 01 to ก, and its picture draws that one code whatever the value
// is. With the value ก picture and value agree and the file is read; with ข the picture shows
// another letter, and the file is refused.
test('letters that only a form’s own fonts have are taken from its pictures, if these show its values', async () => {
  const formWith = async (value: string) => {
    const pdf = await PDFDocument.create();
    const { context } = pdf;
    // Ties the code 01 to U+0E01, which is ก. This is the sole link between the drawn code and a
    // letter.
    const codes = 'begincmap 1 beginbfchar <01> <0E01> endbfchar endcmap';
    const font = {
      Type: 'Font',
      Subtype: 'Type3',
      ToUnicode: context.register(context.stream(codes)),
    };
    const Resources = {
      Font: { F: { ...font, FontBBox: [0, 0, 9, 9], FontMatrix: [1, 0, 0, 1, 0, 0] } },
    };
    const form = { Type: 'XObject', Subtype: 'Form', BBox: [0, 0, 90, 10], Resources };
    const N = context.register(context.stream('BT /F 9 Tf <01> Tj ET', form));
    filledIn({ FT: 'Tx', V: PDFHexString.fromText(value) }, { AP: { N } })(pdf.addPage());
    return Buffer.from(await pdf.save({ updateFieldAppearances: false }));
  };
  expect(await readPdf(await formWith('ก'))).toHaveLength(1);
  await refused(readPdf(await formWith('ข')), 'SIGN_PDF_LETTERS');
});

/** As the ceremony shows it, and which of its cells are not blank. */
async function look(data: Uint8Array, intent: 'display' | 'print') {
  // A copy is handed over, because the caller goes on to seal the same bytes after this has opened
  // them.
  const opening = openPdf(data.slice());
  const pdf = await opening.promise;
  const page = await pdf.getPage(1);
  // The engine brings its own canvas, without a type.
  const { canvasFactory } = pdf;
  // The method is fetched by name and called with the factory as its `this`, which a bare call
  // would lose.
  const { canvas } = Reflect.get(canvasFactory, 'create').call(canvasFactory, WIDTH, HEIGHT);
  await page.render({ canvas, intent, viewport: page.getViewport({ scale: 1 }) }).promise;
  const cells = await sharp(canvas.toBuffer('image/png'))
    .greyscale()
    .resize(WIDTH / CELL, HEIGHT / CELL)
    .raw()
    .toBuffer();
  const { items } = await page.getTextContent();
  // White is 255. The limit of 250 lets a cell with a faint trace of smoothing still count as
  // blank.
  const shown = {
    inked: [...cells].map((light) => light < 250),
    annotations: await page.getAnnotations(),
    fields: await pdf.getFieldObjects(),
    scripts: await pdf.getJSActions(),
    text: items.map((item) => ('str' in item ? item.str : '')).join(''),
  };
  // Comes last, as the page, its text and its fields are read through the open document.
  await opening.destroy();
  return shown;
}
