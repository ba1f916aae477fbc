/*
 * Draws a title, notes and sections of labelled rows onto PDF pages and returns the bytes. The pen
 * breaks text into lines, and a single height, y, falls from the top margin to the bottom one as
 * they are written. The inner functions share y and the current page, so a line lands wherever the
 * last move left them.
 */
import { grayscale, PDFDocument } from '@cantoo/pdf-lib';
import { createPen, type Line } from '#service/areas/sign/pdf/pdf-writing.ts';

export interface CertificateSection {
  heading: string;
  /** A label, then the lines that stand beside it. */
  rows: string[][];
}

interface Certificate {
  title: string;
  notes: readonly string[];
  reference: string;
  isRightToLeft: boolean;
  sections: readonly CertificateSection[];
}

const [WIDTH, HEIGHT] = [595, 842];
const MARGIN = 48;
const LABEL_WIDTH = 124;
const NOTE_WIDTH = WIDTH - 2 * MARGIN;
const VALUE_WIDTH = NOTE_WIDTH - LABEL_WIDTH;
const SIZE = 9;
const LINE = 13;

export async function drawCertificate(certificate: Certificate): Promise<Uint8Array> {
  const pdf = await PDFDocument.create();
  pdf.setTitle(`${certificate.title} ${certificate.reference}`);
  const pen = await createPen(pdf);
  let page = pdf.addPage([WIDTH, HEIGHT]);
  let y = HEIGHT - MARGIN;

  /** Goes on to a new page when less than `room` would be left below. */
  function moveDown(by: number, room = 0) {
    y -= by;
    if (y - room >= MARGIN) return;
    page = pdf.addPage([WIDTH, HEIGHT]);
    y = HEIGHT - MARGIN - LINE;
  }

  function write(line: Line, indent = 0) {
    const start = MARGIN + indent;
    // On a right-to-left page x is counted back from the right edge: a value 100 wide starts at
    // 595 - 172 - 100 = 323.
    line.write(page, { x: certificate.isRightToLeft ? WIDTH - start - line.width : start, y });
  }

  /** For our own short words, which fit on one line. */
  function writeLabel(text: string, size = SIZE) {
    for (const line of pen.linesOf(text, size)) write(line);
  }

  moveDown(LINE);
  writeLabel(certificate.title, 20);
  moveDown(LINE * 1.5);
  for (const line of certificate.notes.flatMap((note) => pen.linesOf(note, SIZE, NOTE_WIDTH))) {
    write(line);
    moveDown(LINE);
  }
  // Takes back the step after the last note.
  y += LINE;
  for (const { heading, rows } of certificate.sections) {
    // A heading needs 39 points above the margin, so that it does not stand alone at the foot of a
    // page.
    moveDown(LINE * 2.2, LINE * 3);
    writeLabel(heading, 12);
    y -= 6;
    const rule = { start: { x: MARGIN, y }, end: { x: WIDTH - MARGIN, y } };
    page.drawLine({ ...rule, thickness: 0.5, color: grayscale(0.75) });
    for (const [label = '', ...values] of rows) {
      y -= 3;
      const lines = values.filter(Boolean).flatMap((one) => pen.linesOf(one, SIZE, VALUE_WIDTH));
      for (const [index, line] of lines.entries()) {
        moveDown(LINE);
        // Written after the move, so label and value share a height even on a new page. A row
        // without values loses its label too.
        if (index === 0) writeLabel(label);
        write(line, LABEL_WIDTH);
      }
    }
  }
  return pdf.save();
}
