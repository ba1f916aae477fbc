import type { PDFDocumentProxy, PDFPageProxy, RenderTask } from 'pdfjs-dist';
import { fetchCode } from '#core/routes/fetch-code.ts';
import { paragraphsOf } from './pdf-text.ts';

export type PdfDocument = PDFDocumentProxy;

const MAX_PIXEL_RATIO = 2;
/** Of an A4 page: for one whose shape is not known yet. */
export const UPRIGHT_ASPECT = 210 / 297;

const renders = new WeakMap<HTMLCanvasElement, RenderTask>();
const readings = new WeakMap<PdfDocument, Promise<unknown>>();

export function loadPdfEngine() {
  return fetchCode(() => import('./pdf-engine.ts'));
}

/** The caller keeps its bytes. Whoever opens a document closes it with `destroyPdf`. */
export async function loadPdf(bytes: Uint8Array | ArrayBuffer): Promise<PdfDocument> {
  const { openDocument } = await loadPdfEngine();
  const opening = openDocument(new Uint8Array(bytes).slice());
  try {
    return await opening.promise;
  } catch (failure) {
    // Its worker would stay.
    await opening.destroy();
    throw failure;
  }
}

export function destroyPdf(document: PdfDocument | null | undefined): void {
  void document?.loadingTask.destroy();
}

/** Width to height of every page as it is shown. One that is damaged counts as upright. */
export function pageAspects(document: PdfDocument): Promise<number[]> {
  const aspectOf = async (index: number) => {
    const { width, height } = (await document.getPage(index + 1)).getViewport({ scale: 1 });
    return width / height;
  };
  return Promise.all(
    Array.from({ length: document.numPages }, (_, index) =>
      aspectOf(index).catch(() => UPRIGHT_ASPECT),
    ),
  );
}

/** The paragraphs of a page. One page after the other, so that their pictures need not wait. */
export function readPdfPage(document: PdfDocument, index: number): Promise<string[]> {
  const reading = (readings.get(document) ?? Promise.resolve()).then(async () => {
    const { items } = await (await document.getPage(index + 1)).getTextContent();
    return paragraphsOf(items.filter((item) => 'str' in item));
  });
  readings.set(
    document,
    reading.catch(() => undefined),
  );
  return reading;
}

/** After a drawing: whether it had all fonts and decoders that the document asks for. */
export async function isDrawnWhole({ loadingTask }: PdfDocument): Promise<boolean> {
  return !(await loadPdfEngine()).lacksParts(loadingTask);
}

/** Widths are in CSS pixels. Fails with a cancellation when a newer render takes the canvas. */
export async function renderPdfPage(
  page: PDFPageProxy,
  canvas: HTMLCanvasElement,
  targetWidth: number,
) {
  cancelRender(canvas);
  const ratio = Math.min(window.devicePixelRatio || 1, MAX_PIXEL_RATIO);
  const scale = targetWidth / page.getViewport({ scale: 1 }).width;
  const viewport = page.getViewport({ scale: scale * ratio });
  const size = { width: viewport.width / ratio, height: viewport.height / ratio };
  canvas.width = Math.floor(viewport.width);
  canvas.height = Math.floor(viewport.height);
  canvas.style.width = `${Math.floor(size.width)}px`;
  canvas.style.height = `${Math.floor(size.height)}px`;
  const canvasContext = canvas.getContext('2d');
  if (!canvasContext) throw new Error('Canvas unavailable');

  const render = page.render({ canvas, canvasContext, viewport });
  renders.set(canvas, render);
  try {
    await render.promise;
  } finally {
    if (renders.get(canvas) === render) renders.delete(canvas);
  }
  return size;
}

export function cancelRender(canvas: HTMLCanvasElement): void {
  renders.get(canvas)?.cancel();
}
