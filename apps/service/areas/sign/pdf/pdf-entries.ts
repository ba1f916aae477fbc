import {
  type Color,
  componentsToColor,
  decodePDFRawStream,
  PDFArray,
  PDFDict,
  PDFHexString,
  PDFName,
  PDFNumber,
  type PDFObject,
  PDFRawStream,
  PDFString,
} from '@cantoo/pdf-lib';

export function name(text: string): PDFName {
  return PDFName.of(text);
}

export function entry(dictionary: unknown, key: string): PDFObject | undefined {
  return dictionary instanceof PDFDict ? dictionary.lookup(name(key)) : undefined;
}

/** A field in several places keeps in one of its parents what they share. */
export function inheritedEntry(field: unknown, key: string): PDFObject | undefined {
  const passed = new Set<unknown>();
  for (let at = field; at && !passed.has(at); at = entry(at, 'Parent')) {
    const own = entry(at, key);
    if (own) return own;
    passed.add(at);
  }
  return undefined;
}

export function listOf(list: unknown): (PDFObject | undefined)[] {
  return list instanceof PDFArray ? list.asArray().map((_, at) => list.lookup(at)) : [];
}

export function numbersIn(list: unknown): number[] {
  return listOf(list).map((one) => numberOf(one));
}

export function numberOf(object: unknown, usual = 0): number {
  return object instanceof PDFNumber ? object.asNumber() : usual;
}

export function textOf(object: unknown): string {
  return object instanceof PDFString || object instanceof PDFHexString || object instanceof PDFName
    ? object.decodeText()
    : '';
}

/** None for a colour that no printer has. */
export function colorOf(parts: unknown): Color | undefined {
  const numbers = Array.isArray(parts) ? parts.map(Number) : numbersIn(parts);
  return componentsToColor(numbers.map((part) => Math.min(Math.max(part, 0), 1)));
}

/** None for what is damaged, or packed in a way that the library would unpack wrongly. */
export function decoded(stream: unknown): Uint8Array | undefined {
  // Its decoder knows no parameters, and would give scrambled text without a word.
  if (!(stream instanceof PDFRawStream) || stream.dict.has(name('DecodeParms'))) return undefined;
  try {
    return decodePDFRawStream(stream).decode();
  } catch {
    return undefined;
  }
}
