/** A real document of one A4 page, in Latin letters: a title and lines of text. */
export function samplePdf(title: string, ...lines: string[]): Buffer {
  // Parentheses enclose a PDF string, so those in the text get a backslash, as does a backslash
  // itself: a(b) is written as (a\(b\)).
  const shown = (text: string) => `(${text.replace(/[\\()]/g, '\\$&')}) Tj`;
  const body = lines.map((line) => `T* ${shown(line)}`).join('\n');
  // Each T* goes down 20 points, so the first line stands at 720, 40 below the title. Long lines
  // are not wrapped, nor is a second page begun.
  const page = `BT /F1 20 Tf 72 760 Td ${shown(title)} /F1 11 Tf 20 TL T*\n${body} ET`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${page.length} >>\nstream\n${page}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  ];

  let text = '%PDF-1.4\n';
  let offsets = '0000000000 65535 f \n';
  for (const [index, object] of objects.entries()) {
    // Taken before the object is added, since the entry must point at its first byte. Lengths in
    // characters serve as byte offsets because latin1 writes one byte for each.
    offsets += `${String(text.length).padStart(10, '0')} 00000 n \n`;
    text += `${index + 1} 0 obj\n${object}\nendobj\n`;
  }
  const count = objects.length + 1;
  const trailer = `trailer\n<< /Size ${count} /Root 1 0 R >>\nstartxref\n${text.length}\n%%EOF\n`;
  return Buffer.from(`${text}xref\n0 ${count}\n${offsets}${trailer}`, 'latin1');
}
