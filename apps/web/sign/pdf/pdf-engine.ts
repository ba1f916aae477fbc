import { GlobalWorkerOptions, getDocument } from 'pdfjs-dist';
import workerUrl from 'pdfjs-dist/build/pdf.worker.min.mjs?url';
import jbig2Url from 'pdfjs-dist/wasm/jbig2.wasm?url';
import openjpegUrl from 'pdfjs-dist/wasm/openjpeg.wasm?url';

const DECODERS: Record<string, string> = { 'jbig2.wasm': jbig2Url, 'openjpeg.wasm': openjpegUrl };

/** Without its decoders the engine draws a scanned page blank, and only warns. */
class BinaryDataFactory {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const url = DECODERS[filename];
    if (!url) throw new Error(`${filename} is not among the application's files.`);
    return new Uint8Array(await (await fetch(url)).arrayBuffer());
  }
}

/** Takes `data` over. Only `pdf.ts` imports this module, on demand: the engine is heavy. */
export function openDocument(data: Uint8Array) {
  GlobalWorkerOptions.workerSrc = workerUrl;
  return getDocument({
    data,
    enableXfa: false,
    disableAutoFetch: true,
    stopAtErrors: false,
    BinaryDataFactory,
  });
}
