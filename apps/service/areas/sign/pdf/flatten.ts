import {
  drawObject,
  PDFArray,
  PDFContentStream,
  PDFDict,
  type PDFDocument,
  type PDFObject,
  type PDFOperator,
  type PDFPage,
  PDFPageLeaf,
  PDFPageTree,
  PDFRef,
  popGraphicsState,
  pushGraphicsState,
} from '@cantoo/pdf-lib';
import { drawOwnAnnotations } from './own-annotations.ts';
import { settleLayers } from './own-layers.ts';
import { decoded, entry, name } from './pdf-entries.ts';
import type { Pen } from './pdf-writing.ts';

/** How many saved drawing states a page may leave open, or close without having saved. */
const SPARE_STATES = 8;

/** All that a file shows becomes part of its pages: nothing is left to fill in, move or delete. */
export function flatten(pdf: PDFDocument, pen: Pen): void {
  separatePages(pdf.catalog.Pages());
  settleLayers(pdf);
  const form = pdf.catalog.lookup(name('AcroForm'));
  const before = new Set(pdf.getPages().flatMap(contentOf));
  for (const page of pdf.getPages()) {
    if (!wrapContent(page)) fenceContent(page);
    drawOwnAnnotations(page, pen, form);
  }
  // What a page's own drawing was wrapped from would double the file.
  const after = new Set(pdf.getPages().flatMap(contentOf));
  for (const part of before)
    if (part instanceof PDFRef && !after.has(part)) pdf.context.delete(part);
  // With its fields go the rules about who may change them, which readers would find broken, and
  // the scripts, which could write on a page when it is opened.
  for (const key of ['AcroForm', 'Perms', 'OpenAction', 'AA']) pdf.catalog.delete(name(key));
  for (const holder of [entry(pdf.catalog, 'Names'), ...pdf.getPages().map(({ node }) => node)])
    if (holder instanceof PDFDict) for (const key of ['JavaScript', 'AA']) holder.delete(name(key));
}

/** A file may show one page twice. What is written on the one must not appear on the other. */
function separatePages(tree: PDFPageTree, seen = new Set<unknown>()): void {
  const kids = tree.Kids();
  for (let at = 0; at < kids.size(); at++) {
    const page = kids.lookup(at);
    if (page instanceof PDFPageTree) separatePages(page, seen);
    else if (page instanceof PDFPageLeaf && seen.has(page))
      kids.set(at, tree.context.register(page.clone(tree.context)));
    seen.add(page);
  }
}

/**
 * The page's own drawing becomes one object, with whose end everything ends that it left open. Not
 * where a sound page has tags, which count on its place, nor where its parts cannot be joined.
 */
function wrapContent(page: PDFPage): boolean {
  const { context } = page.doc;
  const { node } = page;
  const parts = contentOf(page);
  const streams = parts.map((part) => context.lookup(part)).filter((part) => part !== undefined);
  const drawing = join(streams);
  if (!drawing || (node.has(name('StructParents')) && endsWhatItBegins(drawing))) return false;
  const form = context.flateStream(drawing, { Type: 'XObject', Subtype: 'Form', FormType: 1 });
  form.dict.set(name('BBox'), node.MediaBox());
  const resources = node.getInheritableAttribute(name('Resources')) ?? context.obj({});
  form.dict.set(name('Resources'), resources);
  node.delete(name('Contents'));
  // Some fonts look for their parts on the page itself. Its list of pictures is its own, since the
  // drawing must not come to contain itself, nor another page what is written on this one.
  const shared = context.lookup(resources);
  const own = shared instanceof PDFDict ? shared.clone(context) : context.obj({});
  const pictures = entry(shared, 'XObject');
  own.set(name('XObject'), pictures instanceof PDFDict ? pictures.clone(context) : context.obj({}));
  node.set(name('Resources'), own);
  const shown = node.newXObject('Page', context.register(form));
  const operators = [pushGraphicsState(), drawObject(shown), popGraphicsState()];
  const wrapped = PDFContentStream.of(context.obj({}), operators);
  node.set(name('Contents'), context.obj([context.register(wrapped)]));
  return true;
}

function contentOf({ node }: PDFPage): (PDFObject | undefined)[] {
  const content = node.lookup(name('Contents'));
  return content instanceof PDFArray ? content.asArray() : [node.get(name('Contents'))];
}

/** Not where a part cannot be read: readers draw more of it than could be taken over here. */
function join(streams: readonly PDFObject[]): Uint8Array | undefined {
  const parts = streams.map(decoded);
  if (!parts.every((part) => part !== undefined)) return undefined;
  return Buffer.concat(parts.flatMap((part) => [part, Buffer.from('\n')]));
}

/** Its texts and its saved states. Taking a sound page for a faulty one costs no more than its tags. */
function endsWhatItBegins(drawing: Uint8Array): boolean {
  let [openTexts, states] = [0, 0];
  const marks = Buffer.from(drawing)
    .toString('latin1')
    .matchAll(/\\.|[()]|(?<!\S)[qQ](?!\S)/gs);
  for (const [mark] of marks) {
    if (mark === '(') openTexts += 1;
    else if (mark === ')') openTexts -= 1;
    else if (openTexts === 0 && mark === 'q') states += 1;
    else if (openTexts === 0 && mark === 'Q') states -= 1;
    if (openTexts < 0 || states < 0) return false;
  }
  return openTexts === 0 && states === 0;
}

/** Whatever scale or clipping the page's own drawing leaves behind ends with it. */
function fenceContent({ node, doc: { context } }: PDFPage): void {
  const repeated = (operator: PDFOperator) =>
    context.register(PDFContentStream.of(context.obj({}), Array(SPARE_STATES).fill(operator)));
  node.normalize();
  node.wrapContentStreams(repeated(pushGraphicsState()), repeated(popGraphicsState()));
}
