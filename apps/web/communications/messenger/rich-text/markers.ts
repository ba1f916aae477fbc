/*
 * Computes what a text field holds after a formatting button is pressed. The value is cut into the
 * parts before, inside and after the selection, a marker is added or taken away, and the parts are
 * joined again with the new selection. Nothing here touches the field: the caller has to apply the
 * text and the selection.
 */
import { FENCE } from '#rules/communications/rich-text/parse-inline.ts';

/** A field's new text, and the selection to put back. */
export interface TextEdit {
  value: string;
  start: number;
  end: number;
}

interface Selection {
  before: string;
  selected: string;
  after: string;
}

export function toggleInlineMarker(
  value: string,
  selectionStart: number,
  selectionEnd: number,
  marker: string,
): TextEdit {
  const { before, selected, after } = cut(value, selectionStart, selectionEnd);
  const size = marker.length;
  // Markers inside the selection. Something must be left between them, so a selection of '**'
  // alone is not taken as a marked text.
  if (selected.length > 2 * size && selected.startsWith(marker) && selected.endsWith(marker)) {
    return selecting(before, selected.slice(size, -size), after);
  }
  // Markers just outside the selection, as they lie after a first press; a second press thus
  // undoes it.
  if (selected && before.endsWith(marker) && after.startsWith(marker)) {
    return selecting(before.slice(0, -size), selected, after.slice(size));
  }
  const words = selected.trim();
  // Only blanks selected: they are dropped, and the caret ends up between the two markers, ready
  // for typing.
  if (!words) return selecting(before + marker, '', marker + after);
  // Markers have to touch the words, so outer blanks stay outside: ' b ' becomes ' *b* '.
  const leading = selected.slice(0, selected.indexOf(words));
  const trailing = selected.slice(leading.length + words.length);
  return selecting(before + leading + marker, words, marker + trailing + after);
}

export function toggleBlockMarker(
  value: string,
  selectionStart: number,
  selectionEnd: number,
  marker: string,
): TextEdit {
  const selection = cut(value, selectionStart, selectionEnd);
  return marker === FENCE ? toggleFence(selection) : toggleLineMarker(selection, marker);
}

/** Puts `text` in the selection's place, and the caret after it. */
export function replaceSelection(
  value: string,
  start: number,
  end: number,
  text: string,
): TextEdit {
  const { before, after } = cut(value, start, end);
  return selecting(before + text, '', after);
}

function toggleFence({ before, selected, after }: Selection): TextEdit {
  const code = /^```\n(.*)\n```$/s.exec(selected)?.[1];
  if (code !== undefined) return selecting(before, code, after);
  // A fence needs a line of its own; a break is added only where there is none yet.
  const above = !before || before.endsWith('\n') ? before : `${before}\n`;
  const below = !after || after.startsWith('\n') ? after : `\n${after}`;
  return selecting(`${above}${FENCE}\n`, selected, `\n${FENCE}${below}`);
}

function toggleLineMarker({ before, selected, after }: Selection, marker: string): TextEdit {
  const value = before + selected + after;
  const from = before.lastIndexOf('\n') + 1;
  // A selection that ends with a line break does not draw in the next line. The added break gives
  // the last line an end to be found.
  const to = `${value}\n`.indexOf('\n', before.length + selected.replace(/\n$/, '').length);
  const changed = toggledLines(value.slice(from, to).split('\n'), marker).join('\n');
  const edit = selecting(value.slice(0, from), changed, value.slice(to));
  if (selected) return edit;
  // The caret moves by as much as the text grew or shrank, but not past the line's start: in 'x\n>
  // a' at 3, removal gives 1, so it is set to 2.
  const caret = Math.max(from, before.length + edit.value.length - value.length);
  return { ...edit, start: caret, end: caret };
}

function toggledLines(lines: readonly string[], marker: string): string[] {
  const written = lines.filter((line) => line.trim());
  if (written.length > 0 && written.every((line) => line.startsWith(marker))) {
    return lines.map((line) => (line.startsWith(marker) ? line.slice(marker.length) : line));
  }
  // Blank lines among others stay blank, but a lone empty line gets the marker, so that a list can
  // be started there.
  return lines.map((line) => (line.trim() || lines.length === 1 ? marker + line : line));
}

function cut(value: string, one: number, other: number): Selection {
  // The two ends may come in either order, and a negative one counts as 0.
  const start = Math.max(0, Math.min(one, other));
  const end = Math.max(start, one, other);
  return {
    before: value.slice(0, start),
    selected: value.slice(start, end),
    after: value.slice(end),
  };
}

function selecting(before: string, selected: string, after: string): TextEdit {
  return {
    value: before + selected + after,
    start: before.length,
    end: before.length + selected.length,
  };
}
