import { GlobalWorkerOptions, getDocument, type PDFDocumentLoadingTask } from 'pdfjs-dist';
import workerUrl from 'pdfjs-dist/build/pdf.worker.min.mjs?url';

/** Decoders of scanned pages, character maps of East Asian fonts, and two fonts that no device has. */
const PARTS = import.meta.glob<string>(
  [
    '../../../../node_modules/pdfjs-dist/wasm/{jbig2,openjpeg}.wasm',
    '../../../../node_modules/pdfjs-dist/cmaps/*.bcmap',
    '../../../../node_modules/pdfjs-dist/standard_fonts/Foxit{Symbol,Dingbats}.pfb',
  ],
  { eager: true, query: '?url&no-inline', import: 'default' },
);
const URLS = new Map(Object.entries(PARTS).map(([path, url]) => [path.replace(/.*\//, ''), url]));

const incomplete = new WeakSet<PDFDocumentLoadingTask>();

/** Takes `data` over. Only `pdf.ts` imports this module, on demand: the engine is heavy. */
export function openDocument(data: Uint8Array): PDFDocumentLoadingTask {
  GlobalWorkerOptions.workerSrc = workerUrl;
  const opening = getDocument({
    data,
    enableXfa: false,
    disableAutoFetch: true,
    stopAtErrors: false,
    BinaryDataFactory: class {
      fetch = ({ filename }: { filename: string }) =>
        fetchPart(filename).catch((failure) => {
          incomplete.add(opening);
          throw failure;
        });
    },
  });
  return opening;
}

/** Without one of its parts the engine leaves text or pictures out of a page, and only warns. */
export function lacksParts(opening: PDFDocumentLoadingTask): boolean {
  return incomplete.has(opening);
}

async function fetchPart(filename: string): Promise<Uint8Array> {
  const url = URLS.get(filename);
  const answer = url ? await fetch(url) : undefined;
  if (!answer?.ok) throw new Error(`${filename} could not be loaded.`);
  return new Uint8Array(await answer.arrayBuffer());
}
