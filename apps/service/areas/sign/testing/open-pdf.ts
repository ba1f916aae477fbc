import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs';

// The renderer needs it, and Node 20 has none.
if (!('withResolvers' in Promise)) {
  Reflect.set(Promise, 'withResolvers', () => {
    const settlers = {};
    const promise = new Promise((resolve, reject) => Object.assign(settlers, { resolve, reject }));
    return { promise, ...settlers };
  });
}

/** With the renderer of the editor and the ceremony. Ends with its `destroy()`. */
export function openPdf(data: Uint8Array) {
  return getDocument({ data, verbosity: 0 });
}
