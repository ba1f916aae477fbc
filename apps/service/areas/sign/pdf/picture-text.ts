/*
 * Reads back the letters that a picture's content writes and compares them with a value, ignoring
 * spaces. The content is walked in order, since each choice of a font decides how the codes after
 * it are read. A code that the font's list does not cover becomes a replacement character, so it
 * cannot pass for another letter.
 */
import { PDFHexString, PDFStream, PDFString } from '@cantoo/pdf-lib';
import { decoded, entry } from './pdf-entries.ts';
import { inVisualOrder } from './pdf-writing.ts';

/** A font's name, or a text in one of its two ways of writing. */
const WRITING = /\/(\S+)\s+[\d.-]+\s+Tf|<([\da-f\s]+)>|\(((?:\\.|[^\\()])*)\)/gis;
const UNKNOWN = '\ufffd';

/** Whether a field's picture has the very letters of its value. In doubt, it has not. */
export function showsText(picture: unknown, text: string): boolean {
  const shown = withoutSpaces(textIn(picture));
  // A picture may hold right-to-left text in reading order or as it stands from left to right;
  // either counts.
  return [text, inVisualOrder(text)].some((one) => withoutSpaces(one) === shown);
}

function textIn(picture: unknown): string {
  if (!(picture instanceof PDFStream)) return '';
  const fonts = entry(entry(picture.dict, 'Resources'), 'Font');
  let lettersOf = readLetters(undefined);
  let text = '';
  for (const [, font, hex, literal = ''] of contentOf(picture).matchAll(WRITING)) {
    if (font) lettersOf = readLetters(entry(fonts, font));
    else text += lettersOf(hex === undefined ? PDFString.of(literal) : PDFHexString.of(hex));
  }
  return text;
}

/** By the list that a font has for copying: from its own codes, in hexadecimal digits, to letters. */
function readLetters(font: unknown) {
  // Lower case, to match the digits that `Buffer` writes.
  const list = contentOf(entry(font, 'ToUnicode')).toLowerCase();
  const entriesOf = (kind: string, form: RegExp) =>
    [...list.matchAll(new RegExp(`beginbf${kind}(.*?)endbf${kind}`, 'gs'))].flatMap(
      ([, part = '']) => [...part.matchAll(form)].map(([, ...codes]) => codes),
    );
  const single = new Map(
    entriesOf('char', /<([\da-f]+)>\s*<([\da-f]+)>/g).map(([code = '', letter = '']) => [
      code,
      letter,
    ]),
  );
  const ranges = entriesOf('range', /<([\da-f]+)>\s*<([\da-f]+)>\s*<([\da-f]+)>/g);
  // Digits per code, taken from the first entry: <0041> means four. Without a list it is two, one
  // byte.
  const size = ([...single.keys()][0] ?? ranges[0]?.[0] ?? '00').length;

  function letterFor(code: string): string {
    let letter = single.get(code);
    // Comparing as text works for codes of equal length, as 0 to 9 sort before a to f.
    const [from, , first] =
      ranges.find(([start = '', end = '']) => start <= code && code <= end) ?? [];
    if (!letter && from && first) {
      const step = Number.parseInt(code, 16) - Number.parseInt(from, 16);
      // In a range from 0003 whose first letter is 0041, code 0005 is two steps on: 43, padded
      // back to 0043, a C.
      letter = (Number.parseInt(first, 16) + step).toString(16).padStart(first.length, '0');
    }
    // The leading feff marks the digits as UTF-16, so one code may also stand for several letters.
    return letter ? PDFHexString.of(`feff${letter}`).decodeText() : UNKNOWN;
  }
  return (written: PDFString | PDFHexString) => {
    const codes = Buffer.from(written.asBytes()).toString('hex');
    return (codes.match(new RegExp(`.{1,${size}}`, 'g')) ?? []).map(letterFor).join('');
  };
}

function contentOf(stream: unknown): string {
  return Buffer.from(decoded(stream) ?? []).toString('latin1');
}

function withoutSpaces(text: string): string {
  return text.replace(/\s/g, '');
}
