/*
 * Draws the filled-in fields of an agreement onto its PDF and gives the new file's bytes.
 * drawSignedPdf flattens the file first, then takes the marks in their order: enterShownPage moves
 * the drawing to the page as seen and turns the field's shares into points, and the mark's kind
 * decides between picture, text and tick or dot. Pictures go through an embedder that lives as
 * long as one call and remembers where their ink lies.
 */
import {
  decodePDFRawStream,
  PDFDocument,
  type PDFImage,
  PDFName,
  type PDFPage,
  PDFRawStream,
  popGraphicsState,
  rgb,
} from '@cantoo/pdf-lib';
import type { SignField } from '#contracts/sign/sign.ts';
import { type Box, enterTurned } from './boxes.ts';
import { flatten } from './flatten.ts';
import { createPen } from './pdf-writing.ts';
import { shownPartOf } from './shown-page.ts';
import { writeInBox } from './text-in-box.ts';

export type Mark = { box: Pick<SignField, 'page' | 'x' | 'y' | 'width' | 'height'> } & (
  | { kind: 'checkbox' | 'radio' }
  | { kind: 'text' | 'name'; text: string }
  | { kind: 'picture'; png: Uint8Array }
);

const INK = rgb(0, 0, 0);
const LARGEST_SIZE = { text: 11, name: 24 };
/** In points a pixel: a typed name, 72 pixels high in its picture, is as large as one written here. */
const USUAL_SCALE = LARGEST_SIZE.name / 72;

export async function drawSignedPdf(
  source: Uint8Array,
  marks: readonly Mark[],
): Promise<Uint8Array> {
  const pdf = await PDFDocument.load(source);
  const pen = await createPen(pdf);
  // Comes before the marks, so that they are drawn over the file's own fields, and after the pen,
  // which it needs.
  flatten(pdf, pen);
  const embed = embedderFor(pdf);
  for (const mark of marks) {
    const page = pdf.getPage(mark.box.page);
    const box = enterShownPage(page, mark.box);
    if (mark.kind === 'picture') drawPicture(page, await embed(mark.png), box);
    else if ('text' in mark)
      writeInBox(page, pen, mark.text, box, { largestSize: LARGEST_SIZE[mark.kind] });
    else drawChoice(page, mark.kind, box);
    // Ends the state that enterTurned saved. Otherwise the next mark on this page would start from
    // coordinates already moved.
    page.pushOperators(popGraphicsState());
  }
  return pdf.save();
}

/** Until the next `popGraphicsState`, what is drawn stands upright on a turned or cropped page. */
function enterShownPage(page: PDFPage, field: Mark['box']): Box {
  const shown = shownPartOf(page);
  // Already exchanged for a quarter turn. Fields count y from the top and PDF from the bottom: y
  // 0.1 and height 0.05 on 500 points give 425.
  const { width, height } = enterTurned(page, shown, shown.rotation);
  return {
    x: field.x * width,
    y: (1 - field.y - field.height) * height,
    width: field.width * width,
    height: field.height * height,
  };
}

interface Picture {
  image: PDFImage;
  ink: Box;
}

/** Initials on every page are one picture in the file, not hundreds. */
function embedderFor(pdf: PDFDocument) {
  const embedded = new Map<string, Picture>();
  return async (png: Uint8Array) => {
    const key = Buffer.from(png).toString('latin1');
    const known = embedded.get(key);
    if (known) return known;
    const image = await pdf.embedPng(png);
    // Puts the image into the file now rather than on saving, since inkOf looks it up at once.
    await image.embed();
    const picture = { image, ink: inkOf(image) };
    embedded.set(key, picture);
    return picture;
  };
}

/** What is not see-through, in pixels from the bottom left corner. */
function inkOf({ doc, ref, width, height }: PDFImage): Box {
  const picture = doc.context.lookup(ref);
  const opacity = picture instanceof PDFRawStream && picture.dict.lookup(PDFName.of('SMask'));
  let [left, right, top, bottom] = [width, -1, height, -1];
  if (opacity instanceof PDFRawStream)
    for (const [at, value] of decodePDFRawStream(opacity).decode().entries()) {
      if (value === 0) continue;
      const [x, y] = [at % width, Math.floor(at / width)];
      [left, right] = [Math.min(left, x), Math.max(right, x)];
      [top, bottom] = [Math.min(top, y), Math.max(bottom, y)];
    }
  if (right < 0) return { x: 0, y: 0, width, height };
  // Rows count from the top: ink in rows 10 to 59 of 200 gives y = 200 - 1 - 59 = 140 and a height
  // of 50.
  return { x: left, y: height - 1 - bottom, width: right - left + 1, height: bottom - top + 1 };
}

/** Two initials in the middle of a wide picture would be too small to read, were all of it to fit. */
function drawPicture(page: PDFPage, { image, ink }: Picture, box: Box): void {
  const scaleOf = ({ width, height }: Pick<Box, 'width' | 'height'>) =>
    Math.min(box.width / width, box.height / height);
  // Ink fills at most nine tenths of the box and is capped at USUAL_SCALE, unless the whole
  // picture fits at a larger scale. In a box of 120 by 100, a picture of 600 by 200 fits at 0.2
  // and its ink of 90 by 50 at 1.2, capped to 1/3, so 1/3 is taken.
  const scale = Math.max(scaleOf(image), Math.min(scaleOf(ink) * 0.9, USUAL_SCALE));
  page.drawImage(image, {
    x: box.x + box.width / 2 - (ink.x + ink.width / 2) * scale,
    y: box.y + box.height / 2 - (ink.y + ink.height / 2) * scale,
    width: image.width * scale,
    height: image.height * scale,
  });
}

function drawChoice(page: PDFPage, kind: 'checkbox' | 'radio', box: Box): void {
  const side = Math.min(box.width, box.height);
  const at = (right: number, up: number) => ({
    x: box.x + box.width / 2 + right * side,
    y: box.y + box.height / 2 + up * side,
  });
  if (kind === 'radio') {
    page.drawCircle({ ...at(0, 0), size: side * 0.3, color: INK });
    return;
  }
  // Both strokes of the tick meet here: in a box of 20 by 10, 1 point left of the middle and 2.5
  // below it.
  const stroke = { end: at(-0.1, -0.25), thickness: side / 9, color: INK };
  page.drawLine({ ...stroke, start: at(-0.35, 0) });
  page.drawLine({ ...stroke, start: at(0.35, 0.3) });
}
