import type { PDFDocumentProxy, PDFPageProxy, RenderTask } from 'pdfjs-dist';

export type PdfDocument = PDFDocumentProxy;

const MAX_PIXEL_RATIO = 2;

let engine: Promise<typeof import('./pdf-engine.ts')> | undefined;
const renders = new WeakMap<HTMLCanvasElement, RenderTask>();

export function loadPdfEngine() {
  engine ??= import('./pdf-engine.ts');
  return engine;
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
