import { grayscale, PDFDocument } from '@cantoo/pdf-lib';
import { createPen, type Pen } from '#service/areas/sign/pdf/pdf-writing.ts';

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
const VALUE_WIDTH = WIDTH - 2 * MARGIN - LABEL_WIDTH;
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

  function write(text: string, indent = 0, size = SIZE) {
    const start = MARGIN + indent;
    const x = certificate.isRightToLeft ? WIDTH - start - pen.widthOf(text, size) : start;
    pen.write(page, text, { x, y, size });
  }

  moveDown(LINE);
  write(certificate.title, 0, 20);
  moveDown(LINE * 1.5);
  for (const line of certificate.notes.flatMap((note) => linesOf(pen, note, WIDTH - 2 * MARGIN))) {
    write(line);
    moveDown(LINE);
  }
  y += LINE;
  for (const { heading, rows } of certificate.sections) {
    moveDown(LINE * 2.2, LINE * 3);
    write(heading, 0, 12);
    y -= 6;
    const rule = { start: { x: MARGIN, y }, end: { x: WIDTH - MARGIN, y } };
    page.drawLine({ ...rule, thickness: 0.5, color: grayscale(0.75) });
    for (const [label = '', ...values] of rows) {
      y -= 3;
      for (const [index, line] of values.flatMap((value) => linesOf(pen, value)).entries()) {
        moveDown(LINE);
        if (index === 0) write(label);
        write(line, LABEL_WIDTH);
      }
    }
  }
  return pdf.save();
}

/** Broken between words, and inside one only when it is longer than a line. */
function linesOf(pen: Pen, text: string, width = VALUE_WIDTH): string[] {
  const lines: string[] = [];
  let rest = text.trim();
  while (rest) {
    let end = rest.length;
    while (pen.widthOf(rest.slice(0, end), SIZE) > width) {
      const space = rest.lastIndexOf(' ', end - 1);
      end = space > 0 ? space : end - 1;
    }
    lines.push(rest.slice(0, end));
    rest = rest.slice(end).trim();
  }
  return lines;
}
