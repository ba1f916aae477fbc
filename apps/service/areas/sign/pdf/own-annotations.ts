import {
  concatTransformationMatrix,
  drawObject,
  PDFBool,
  PDFDict,
  type PDFDocument,
  PDFName,
  PDFNumber,
  type PDFPage,
  PDFStream,
  popGraphicsState,
  pushGraphicsState,
  setGraphicsState,
} from '@cantoo/pdf-lib';
import { boundsOf } from './boxes.ts';
import { drawMarkup } from './own-markup.ts';
import { drawValue, shownText } from './own-values.ts';
import { entry, inheritedEntry, name, numberOf, numbersIn } from './pdf-entries.ts';
import type { Pen } from './pdf-writing.ts';
import { showsText } from './picture-text.ts';

/** What has to be pressed to be of use. */
const PRESSED = ['Link', 'FileAttachment'].map(name);
const FLAGS = { hidden: 2, readOnly: 64, notViewed: 32, locked: 128, lockedContents: 512 };

/**
 * Readers lay fields, stamps and comments over a page, where they would hide a signature and could
 * still be filled in, moved or deleted. They are drawn on the page itself, as a reader shows them.
 */
export function drawOwnAnnotations(page: PDFPage, pen: Pen, form: unknown): void {
  const { context } = page.doc;
  const kept = (page.node.Annots()?.asArray() ?? []).filter((reference) => {
    const annotation = context.lookup(reference);
    if (!(annotation instanceof PDFDict)) return false;
    const isKept = PRESSED.some((kind) => kind === entry(annotation, 'Subtype'));
    const flags = numberOf(entry(annotation, 'F'));
    if (isKept) {
      const closed = flags | FLAGS.readOnly | FLAGS.locked | FLAGS.lockedContents;
      annotation.set(name('F'), PDFNumber.of(closed));
    } else if (!(flags & (FLAGS.hidden | FLAGS.notViewed))) draw(page, pen, annotation, form);
    return isKept;
  });
  page.node.set(name('Annots'), context.obj(kept));
}

/** What a file only has as letters, and our fonts must therefore have. Its pages are spent by this. */
export function textsToWrite(pdf: PDFDocument): string {
  const texts: string[] = [];
  const form = pdf.catalog.lookup(name('AcroForm'));
  const listener: Pen = {
    linesOf(text) {
      texts.push(text);
      return [];
    },
    // Then only what no picture shows is left to our fonts.
    canWrite: () => false,
  };
  for (const page of pdf.getPages()) drawOwnAnnotations(page, listener, form);
  return texts.join('');
}

function draw(page: PDFPage, pen: Pen, annotation: PDFDict, form: unknown): void {
  const kind = entry(annotation, 'Subtype');
  // A comment's window is open only while somebody reads it.
  if (kind === name('Popup')) return;
  const isField = kind === name('Widget');
  const pictures = entry(entry(annotation, 'AP'), 'N');
  const isButton = inheritedEntry(annotation, 'FT') === name('Btn');
  const hasLettersOfItsOwn = () => {
    const text = shownText(annotation, form);
    return !pen.canWrite(text) && showsText(pictures, text);
  };
  // Who filled in such a form may have written the values only, and left the pictures as they were.
  const isOutdated =
    isField &&
    entry(form, 'NeedAppearances') === PDFBool.True &&
    (isButton || !hasLettersOfItsOwn());
  if (pictures && (isButton || !isOutdated)) {
    const [shown, value] = [entry(annotation, 'AS'), inheritedEntry(annotation, 'V')];
    const state = isOutdated ? (value ?? shown) : (shown ?? value);
    drawPicture(page, pictureOf(pictures, state), annotation);
  } else if (isField || kind === name('FreeText')) drawValue(page, pen, annotation, form);
  else drawMarkup(page, annotation);
}

/** A tick box has one for each of its states. */
function pictureOf(pictures: unknown, state: unknown): unknown {
  if (!(pictures instanceof PDFDict && state instanceof PDFName)) return pictures;
  return pictures.lookup(state) ?? pictures.lookup(name('Off'));
}

/** As a reader does: the picture's box, under its own matrix, is fitted into the annotation's. */
function drawPicture(page: PDFPage, picture: unknown, annotation: PDFDict): void {
  if (!(picture instanceof PDFStream)) return;
  const { context } = page.doc;
  const from = boundsOf(
    numbersIn(entry(picture.dict, 'BBox')),
    numbersIn(entry(picture.dict, 'Matrix')),
  );
  const to = boundsOf(numbersIn(entry(annotation, 'Rect')));
  if (from.width === 0 || from.height === 0) return;
  const [across, up] = [to.width / from.width, to.height / from.height];
  picture.dict.set(name('Subtype'), name('Form'));
  const layer = annotation.get(name('OC'));
  const shown = layer ? picture.clone(context) : picture;
  if (layer) shown.dict.set(name('OC'), layer);
  const reference = context.getObjectRef(shown) ?? context.register(shown);
  const isHighlight = entry(annotation, 'Subtype') === name('Highlight');
  page.pushOperators(
    pushGraphicsState(),
    // Text must be read through it, whatever its picture says.
    ...(isHighlight
      ? [setGraphicsState(page.node.newExtGState('Marker', context.obj({ BM: 'Multiply' })))]
      : []),
    concatTransformationMatrix(across, 0, 0, up, to.x - from.x * across, to.y - from.y * up),
    drawObject(page.node.newXObject('Flat', reference)),
    popGraphicsState(),
  );
}
