import {
  concatTransformationMatrix,
  decodePDFRawStream,
  PDFDocument,
  type PDFImage,
  PDFName,
  type PDFPage,
  PDFRawStream,
  popGraphicsState,
  pushGraphicsState,
  rgb,
} from '@cantoo/pdf-lib';
import type { SignField } from '#contracts/sign/sign.ts';
import { flatten } from './flatten-own-forms.ts';
import { createPen, type Pen } from './pdf-writing.ts';
import { shownPartOf } from './shown-page.ts';

export type Mark = { box: Pick<SignField, 'page' | 'x' | 'y' | 'width' | 'height'> } & (
  | { kind: 'checkbox' | 'radio' }
  | { kind: 'text' | 'name'; text: string }
  | { kind: 'picture'; png: Uint8Array }
);

/** In points, from the bottom left corner of the page as it is shown. */
interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

const INK = rgb(0, 0, 0);
const LARGEST_SIZE = { text: 11, name: 24 };
const SMALLEST_SIZE = 2;
const LINE_HEIGHT = 1.25;
/** In points a pixel: a typed name, 72 pixels high in its picture, is as large as one written here. */
const USUAL_SCALE = LARGEST_SIZE.name / 72;

export async function drawSignedPdf(
  source: Uint8Array,
  marks: readonly Mark[],
): Promise<Uint8Array> {
  const pdf = await PDFDocument.load(source);
  flatten(pdf);
  const pen = await createPen(pdf);
  const embed = embedderFor(pdf);
  for (const mark of marks) {
    const page = pdf.getPage(mark.box.page);
    const box = enterShownPage(page, mark.box);
    if (mark.kind === 'picture') drawPicture(page, await embed(mark.png), box);
    else if ('text' in mark) drawText(page, pen, mark, box);
    else drawChoice(page, mark.kind, box);
    page.pushOperators(popGraphicsState());
  }
  return pdf.save();
}

/** Until the next `popGraphicsState`, what is drawn stands upright on a turned or cropped page. */
function enterShownPage(page: PDFPage, field: Mark['box']): Box {
  const { x, y, width: w, height: h, rotation: turn } = shownPartOf(page);
  const matrices: Record<number, Parameters<typeof concatTransformationMatrix>> = {
    90: [0, 1, -1, 0, x + w, y],
    180: [-1, 0, 0, -1, x + w, y + h],
    270: [0, -1, 1, 0, x, y + h],
  };
  page.pushOperators(
    pushGraphicsState(),
    concatTransformationMatrix(...(matrices[turn] ?? [1, 0, 0, 1, x, y])),
  );
  const [across, down] = turn === 90 || turn === 270 ? [h, w] : [w, h];
  return {
    x: field.x * across,
    y: (1 - field.y - field.height) * down,
    width: field.width * across,
    height: field.height * down,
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
  return { x: left, y: height - 1 - bottom, width: right - left + 1, height: bottom - top + 1 };
}

/** Two initials in the middle of a wide picture would be too small to read, were all of it to fit. */
function drawPicture(page: PDFPage, { image, ink }: Picture, box: Box): void {
  const scaleOf = ({ width, height }: Pick<Box, 'width' | 'height'>) =>
    Math.min(box.width / width, box.height / height);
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
  const stroke = { end: at(-0.1, -0.25), thickness: side / 9, color: INK };
  page.drawLine({ ...stroke, start: at(-0.35, 0) });
  page.drawLine({ ...stroke, start: at(0.35, 0.3) });
}

/** Smaller until all of it fits: nothing that was agreed may be cut off. */
function drawText(
  page: PDFPage,
  pen: Pen,
  { kind, text }: Extract<Mark, { text: string }>,
  box: Box,
): void {
  let size = Math.min(LARGEST_SIZE[kind], box.height / LINE_HEIGHT);
  let lines = pen.linesOf(text, size, box.width);
  const overflows = () =>
    lines.length * size * LINE_HEIGHT > box.height + 0.01 || lines.some((line) => line.cutsWord);
  while (size > SMALLEST_SIZE && overflows()) {
    size *= 0.9;
    lines = pen.linesOf(text, size, box.width);
  }
  const top = box.y + (box.height + lines.length * size * LINE_HEIGHT) / 2;
  for (const [index, line] of lines.entries()) {
    const x = box.x + (line.isRightToLeft ? box.width - line.width : 0);
    line.write(page, { x, y: top - (index * LINE_HEIGHT + 0.95) * size });
  }
}
