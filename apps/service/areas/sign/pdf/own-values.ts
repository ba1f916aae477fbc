/*
 * Draws a field's value or a typed comment onto the page: background and border first, then the
 * text, all within the box that `enterTurned` returns. Each setting is looked up in the
 * annotation, then its parents, then the form. The words come from `shownText`, which draws
 * nothing and can be asked on its own.
 */
import { grayscale, type PDFDict, type PDFPage, popGraphicsState } from '@cantoo/pdf-lib';
import { type Box, boundsOf, enterTurned, quarterTurn } from './boxes.ts';
import {
  colorOf,
  entry,
  inheritedEntry,
  listOf,
  name,
  numberOf,
  numbersIn,
  textOf,
} from './pdf-entries.ts';
import type { Pen } from './pdf-writing.ts';
import { writeInBox } from './text-in-box.ts';

const FLAGS = { multiline: 1 << 12, password: 1 << 13, pushButton: 1 << 16, comb: 1 << 24 };
/**
 * Indexed by the field's Q: 0 and unknown numbers leave the place to `writeInBox`.
 */
const PLACES = [undefined, 'centre', 'right'] as const;
const USUAL_SIZE = 12;
const PADDING = 2;

type Style = Omit<Parameters<typeof writeInBox>[4], 'largestSize'>;

/** Of a form field without a picture, or with an outdated one. A typed comment is drawn likewise. */
export function drawValue(page: PDFPage, pen: Pen, annotation: PDFDict, form: unknown): void {
  const { own, has } = settingsOf(annotation, form);
  const looks = entry(annotation, 'MK');
  const turn = quarterTurn(numberOf(entry(looks, 'R')));
  const box = enterTurned(page, boundsOf(numbersIn(entry(annotation, 'Rect'))), turn);
  // Without a field type it is a typed comment, which changes the background's source and where
  // the text starts.
  const kind = own('FT');
  // A comment may be there to cover what stood beneath it.
  const background = kind ? entry(looks, 'BG') : entry(annotation, 'C');
  const [color, borderColor] = [colorOf(background), colorOf(entry(looks, 'BC'))];
  // A width counts only together with a border colour, and is 1 when none is given.
  const borderWidth = borderColor ? numberOf(entry(entry(annotation, 'BS'), 'W'), 1) : 0;
  if (color || borderColor) page.drawRectangle({ ...box, color, borderColor, borderWidth });

  const setting = textOf(own('DA'));
  // "/F1 9.5 Tf" gives 9.5. A size of 0 or a missing one falls back to 12.
  const largestSize = Number(setting.match(/([\d.]+)\s+Tf/)?.[1]) || USUAL_SIZE;
  // Takes the numbers before a fill operator: "0 0 1 rg" gives three parts, hence blue. Without a
  // match the ink is black.
  const ink = setting.match(/([\d.\s]+)\s(?:g|rg|k)\b/)?.[1];
  page.setFontColor(colorOf(ink?.trim().split(/\s+/)) ?? grayscale(0));
  const write = (text: string, within: Box, style: Style = {}) =>
    writeInBox(page, pen, text, within, { largestSize, ...style });

  const text = shownText(annotation, form);
  const place = PLACES[numberOf(own('Q'))];
  const cells = has('comb') ? numberOf(own('MaxLen')) : 0;
  if (kind === name('Btn')) {
    const state = textOf(entry(annotation, 'AS') ?? own('V'));
    // A state's own name is not written: whatever is not Off becomes an X.
    if (state && state !== 'Off' && !has('pushButton')) write('X', box, { place: 'centre' });
  } else if (cells > 0) {
    // A box 100 wide with a MaxLen of 5 has cells of 20, so the third letter's cell begins 40 from
    // the left.
    const width = box.width / cells;
    for (const [at, letter] of [...text].entries())
      write(letter, { ...box, x: box.x + at * width, width }, { place: 'centre' });
  } else {
    // Keeps the width positive in a box narrower than its padding.
    const inner = { ...box, x: box.x + PADDING, width: Math.max(box.width - 2 * PADDING, 1) };
    write(text, inner, { place, fromTop: !kind || has('multiline') });
  }
  // The font colour belongs to the page object, so restoring the graphics state would not reset
  // it.
  page.setFontColor(grayscale(0));
  page.pushOperators(popGraphicsState());
}

/** Of a field or a typed comment, whatever its picture shows. */
export function shownText(annotation: PDFDict, form: unknown): string {
  const { own, has } = settingsOf(annotation, form);
  if (!own('FT')) return textOf(entry(annotation, 'Contents'));
  const typed = shownChoices(own('V'), own('Opt'));
  return has('password') ? '*'.repeat(typed.length) : typed;
}

function settingsOf(annotation: PDFDict, form: unknown) {
  const own = (key: string) => inheritedEntry(annotation, key) ?? entry(form, key);
  const has = (flag: keyof typeof FLAGS) => (numberOf(own('Ff')) & FLAGS[flag]) !== 0;
  return { own, has };
}

/** A list keeps other words than it shows. */
function shownChoices(value: unknown, options: unknown): string {
  // Maps the kept word to the shown one: with the pair "de" and "Germany", a value of "de" is
  // shown as "Germany". An option that is no pair matches nothing, and the value stands as it is.
  const shown = new Map(
    listOf(options).map((option) => {
      const [kept, text] = listOf(option).map(textOf);
      return [kept, text] as const;
    }),
  );
  // Several chosen values are shown one below the other.
  const chosen = listOf(value).length > 0 ? listOf(value).map(textOf) : [textOf(value)];
  return chosen.map((one) => shown.get(one) ?? one.replace(/\r\n?/g, '\n')).join('\n');
}
