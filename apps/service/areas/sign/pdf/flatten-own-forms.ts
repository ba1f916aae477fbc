import {
  concatTransformationMatrix,
  decodePDFRawStream,
  drawObject,
  PDFArray,
  PDFBool,
  PDFContentStream,
  PDFDict,
  type PDFDocument,
  PDFName,
  PDFNumber,
  type PDFObject,
  type PDFOperator,
  type PDFPage,
  PDFPageLeaf,
  PDFPageTree,
  PDFRawStream,
  PDFRef,
  PDFStream,
  popGraphicsState,
  pushGraphicsState,
} from '@cantoo/pdf-lib';

/** The annotations that can hide what lies beneath them. */
const COVERING = ['Widget', 'FreeText', 'Square', 'Circle', 'Polygon', 'Stamp'].map(name);
const FLAGS = { hidden: 2, notViewed: 32, readOnly: 64 };
/** How many saved drawing states a page may leave open, or close without having saved. */
const SPARE_STATES = 8;

/**
 * Readers draw a file's own form fields and stamps over its pages, where they would hide a
 * signature and could still be edited. They become part of the pages, which can then be drawn on.
 */
export function flatten(pdf: PDFDocument): void {
  separatePages(pdf.catalog.Pages());
  const form = pdf.catalog.lookup(name('AcroForm'));
  const isRedrawn = entry(form, 'NeedAppearances') === PDFBool.True;
  const before = new Set(pdf.getPages().flatMap(contentOf));
  const keptFields = pdf.getPages().flatMap((page) => flattenPage(page, isRedrawn));
  // What a page's own drawing was wrapped from would double the file.
  const after = new Set(pdf.getPages().flatMap(contentOf));
  for (const part of before)
    if (part instanceof PDFRef && !after.has(part)) pdf.context.delete(part);
  // The reader draws these from their values: they stay, but see-through and closed.
  for (const field of keptFields) {
    const looks = entry(field, 'MK');
    if (looks instanceof PDFDict) looks.delete(name('BG'));
    field.set(name('F'), PDFNumber.of(flagsOf(field) | FLAGS.readOnly));
  }
  if (keptFields.length === 0) pdf.catalog.delete(name('AcroForm'));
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

/** Gives the form fields that had to stay. */
function flattenPage(page: PDFPage, isFormRedrawn: boolean): PDFDict[] {
  const { context } = page.doc;
  if (!wrapContent(page)) fenceContent(page);
  const keptFields: PDFDict[] = [];
  const kept = (page.node.Annots()?.asArray() ?? []).filter((reference) => {
    const annotation = context.lookup(reference);
    if (!(annotation instanceof PDFDict)) return false;
    const isField = entry(annotation, 'Subtype') === name('Widget');
    const picture = isField && isFormRedrawn ? undefined : coveringPictureOf(annotation);
    if (picture) drawPicture(page, picture, annotation);
    else if (isField) keptFields.push(annotation);
    return !picture;
  });
  page.node.set(name('Annots'), context.obj(kept));
  return keptFields;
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
  const drawing = streams.every(isJoinable) && join(streams);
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

/** The library's decoder knows no parameters, and would give scrambled text without a word. */
function isJoinable(part: unknown): part is PDFRawStream {
  return part instanceof PDFRawStream && !part.dict.has(name('DecodeParms'));
}

function join(streams: readonly PDFRawStream[]): Uint8Array | undefined {
  try {
    const parts = streams.map((stream) => decodePDFRawStream(stream).decode());
    return Buffer.concat(parts.flatMap((part) => [part, Buffer.from('\n')]));
  } catch {
    // Readers draw what they can of a damaged part, which is more than could be taken over here.
    return undefined;
  }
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

function coveringPictureOf(annotation: PDFDict): PDFStream | undefined {
  const isCovering = COVERING.some((kind) => kind === entry(annotation, 'Subtype'));
  const isHidden = flagsOf(annotation) & (FLAGS.hidden | FLAGS.notViewed);
  if (!isCovering || isHidden || annotation.has(name('OC'))) return undefined;
  const normal = entry(entry(annotation, 'AP'), 'N');
  // A tick box has a picture for each of its states.
  const state = entry(annotation, 'AS');
  const picture =
    normal instanceof PDFDict && state instanceof PDFName ? normal.lookup(state) : normal;
  return picture instanceof PDFStream ? picture : undefined;
}

/** As a reader does: the picture's box, under its own matrix, is fitted into the annotation's. */
function drawPicture(page: PDFPage, picture: PDFStream, annotation: PDFDict): void {
  const { context } = page.doc;
  const from = boundsOf(numbersOf(picture.dict, 'BBox'), numbersOf(picture.dict, 'Matrix'));
  const to = boundsOf(numbersOf(annotation, 'Rect'), []);
  if (from.width === 0 || from.height === 0) return;
  const [across, up] = [to.width / from.width, to.height / from.height];
  picture.dict.set(name('Subtype'), name('Form'));
  const reference = context.getObjectRef(picture) ?? context.register(picture);
  page.pushOperators(
    pushGraphicsState(),
    concatTransformationMatrix(across, 0, 0, up, to.x - from.x * across, to.y - from.y * up),
    drawObject(page.node.newXObject('Flat', reference)),
    popGraphicsState(),
  );
}

function boundsOf(
  [x1 = 0, y1 = 0, x2 = 0, y2 = 0]: number[],
  [a = 1, b = 0, c = 0, d = 1, e = 0, f = 0]: number[],
) {
  const xs = [x1, x2].flatMap((x) => [y1, y2].map((y) => a * x + c * y + e));
  const ys = [x1, x2].flatMap((x) => [y1, y2].map((y) => b * x + d * y + f));
  const [x, y] = [Math.min(...xs), Math.min(...ys)];
  return { x, y, width: Math.max(...xs) - x, height: Math.max(...ys) - y };
}

function numbersOf(dictionary: PDFDict, key: string): number[] {
  const list = entry(dictionary, key);
  return list instanceof PDFArray ? list.asArray().map((_, at) => numberOf(list.lookup(at))) : [];
}

function flagsOf(annotation: PDFDict): number {
  return numberOf(entry(annotation, 'F'));
}

function numberOf(object: unknown): number {
  return object instanceof PDFNumber ? object.asNumber() : 0;
}

function entry(dictionary: unknown, key: string) {
  return dictionary instanceof PDFDict ? dictionary.lookup(name(key)) : undefined;
}

function name(text: string): PDFName {
  return PDFName.of(text);
}
