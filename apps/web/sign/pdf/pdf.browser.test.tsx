/*
 * Runs the real engine in a browser on small PDFs written out as text. The first tests call the
 * functions of `pdf.ts` directly: who owns the bytes, who owns the canvas, and whether a font
 * without embedded letters gets its character map. The last goes through `usePdf` and `PdfSheet`
 * to see which pages have a picture while a pane scrolls.
 */
import { expect, onTestFinished, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { destroyPdf, isDrawnWhole, loadPdf, readPdfPage, renderPdfPage } from './pdf.ts';
import { fieldBoxStyle, PdfSheet } from './pdf-sheet.tsx';
import { usePdf } from './use-pdf.ts';

/**
 * Enough that the last page lies far outside the margin of 800px: at a width of about 400 each
 * page is about 200 high, some 8000 in all.
 */
const PAGES = 40;

/** Red pages of 200 by 100 points. The engine mends the missing table of offsets. */
const redPages = () =>
  new TextEncoder().encode(`%PDF-1.4
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Count ${PAGES}/Kids[${Array.from({ length: PAGES }, (_, n) => `${n + 4} 0 R`).join(' ')}]>> endobj
3 0 obj <</Length 25>> stream
1 0 0 rg 0 0 200 100 re f
endstream endobj
${Array.from({ length: PAGES }, (_, n) => `${n + 4} 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 200 100]/Contents 3 0 R>> endobj`).join('\n')}
trailer <</Root 1 0 R>>
%%EOF`);

test('the caller keeps its bytes, and a second render takes the canvas from the first', async () => {
  const bytes = redPages();
  const pdf = await loadPdf(bytes);
  onTestFinished(() => destroyPdf(pdf));
  const [page, canvas] = [await pdf.getPage(1), document.createElement('canvas')];
  // Both renders start before either is awaited, so the second finds the first in `renders` and
  // cancels it. `allSettled` is needed because that cancellation rejects.
  const renders = await Promise.allSettled(
    [300, 600].map((width) => renderPdfPage(page, canvas, width)),
  );
  expect(renders).toMatchObject([{ status: 'rejected' }, { value: { width: 600, height: 300 } }]);
  // At a pixel ratio of 1 the first render would cover 300 by 150, so a red pixel at 500, 250
  // comes from the second.
  expect([...(canvas.getContext('2d')?.getImageData(500, 250, 1, 1).data ?? [])]).toEqual([
    255, 0, 0, 255,
  ]);
  // The engine takes over what it is given. Without the copy in `loadPdf` the caller's array could
  // be emptied by the transfer to the worker.
  expect(bytes).toEqual(redPages());
});

test('a page whose font names one of the usual East Asian character maps has its text', async () => {
  // The font is named but not embedded, and its encoding is a predefined map, so the engine has to
  // ask `fetchPart` for the file. The four bytes on the page are two codes of two bytes, one for
  // each character expected below.
  const pdf = await loadPdf(
    new TextEncoder().encode(`%PDF-1.4
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Count 1/Kids[3 0 R]>> endobj
3 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 200 100]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>> endobj
4 0 obj <</Length 42>> stream
BT /F 40 Tf 20 30 Td <4E2D56FD> Tj ET     
endstream endobj
5 0 obj <</Type/Font/Subtype/Type0/BaseFont/Song/Encoding/UniGB-UCS2-H/DescendantFonts[6 0 R]>> endobj
6 0 obj <</Type/Font/Subtype/CIDFontType0/BaseFont/Song/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 0>>/FontDescriptor 7 0 R>> endobj
7 0 obj <</Type/FontDescriptor/FontName/Song/Flags 4/FontBBox[0 0 1000 1000]/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 90>> endobj
trailer <</Root 1 0 R>>
%%EOF`),
  );
  onTestFinished(() => destroyPdf(pdf));
  const canvas = document.createElement('canvas');
  await renderPdfPage(await pdf.getPage(1), canvas, 200);
  // Asked after the render, since a missing part is noted when the engine asks for it.
  expect(await isDrawnWhole(pdf)).toBe(true);
  const pixels = canvas.getContext('2d')?.getImageData(0, 0, canvas.width, canvas.height).data;
  // Four bytes make a pixel and the first is red. The engine paints the page white beforehand, so
  // a low value means ink.
  expect(pixels?.some((value, at) => at % 4 === 0 && value < 128)).toBe(true);
  expect(await readPdfPage(pdf, 0)).toEqual(['中国']);
});

/**
 * The pane scrolls by itself, which is what `scrollMargin` in `useWidthWhenNear` is for. It runs
 * from right to left to show that fields do not follow the interface. Until the aspects are known,
 * pages are square.
 */
function Pages() {
  const { pdf, aspects } = usePdf('red', async () => redPages());
  return (
    <div dir="rtl" style={{ width: 400, height: 300, overflow: 'auto' }}>
      {Array.from({ length: PAGES }, (_, index) => (
        <PdfSheet key={index} pdf={pdf} index={index} aspect={aspects[index] ?? 1}>
          <b style={fieldBoxStyle({ x: 0.25, y: 0.5, width: 0.1, height: 0.1 })} />
        </PdfSheet>
      ))}
    </div>
  );
}

test('only pages near the screen are drawn, and fields stand on all, from the left', async () => {
  const { container } = await render(<Pages />);
  const picture = (page: number) =>
    container.querySelector(`[aria-label="Page ${page}"][data-state="drawn"]`);
  await expect.poll(() => picture(1)).not.toBeNull();
  expect(picture(PAGES)).toBeNull();

  const field = [...container.querySelectorAll('b')][PAGES - 1];
  // `x` is 0.25, so in a page 400 wide the field begins at 100 from the left.
  expect(field?.offsetLeft).toBe(Math.round((field?.parentElement?.clientWidth ?? 0) / 4));
  field?.scrollIntoView();
  await expect.poll(() => picture(PAGES)).not.toBeNull();
  // Far from the screen the width goes back to 0, which takes the canvas out of the page.
  expect(picture(1)).toBeNull();
});
