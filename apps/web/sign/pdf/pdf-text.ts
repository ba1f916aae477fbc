interface TextRun {
  str: string;
  dir: string;
  transform: number[];
}

/** How far the next line may lie below, in heights of its letters, to belong to the paragraph. */
const LINE_STEP = 1.9;

/** For those who listen: a document's text in its own order, without the breaks of its lines. */
export function paragraphsOf(items: readonly TextRun[]): string[] {
  const paragraphs: string[] = [];
  let before = Number.NaN;
  for (const item of linesOf(items).flatMap(inReadingOrder)) {
    const { size, baseline } = placeOf(item);
    if (size === 0 || !item.str.trim()) {
      if (paragraphs.length > 0) paragraphs[paragraphs.length - 1] += ' ';
      continue;
    }
    const step = (before - baseline) / size;
    if (step > -0.5 && step < LINE_STEP)
      paragraphs[paragraphs.length - 1] += (step > 0.5 ? ' ' : '') + item.str;
    else paragraphs.push(item.str);
    before = baseline;
  }
  // Some fonts name the shapes of Arabic letters, which are not read out as the letters.
  return paragraphs.map((text) => text.normalize('NFKC').replace(/\s+/g, ' ').trim());
}

function linesOf(items: readonly TextRun[]): TextRun[][] {
  const lines: TextRun[][] = [];
  let before = Number.NaN;
  for (const item of items) {
    const { size, baseline } = placeOf(item);
    const isOnLine = size === 0 || Math.abs(before - baseline) < size / 2;
    if (isOnLine && lines.length > 0) lines.at(-1)?.push(item);
    else lines.push([item]);
    if (size > 0) before = baseline;
  }
  return lines;
}

/** Many programs draw Arabic from the left, word by word or even letter by letter. */
function inReadingOrder(line: TextRun[]): TextRun[] {
  const isArabic = ({ dir }: TextRun) => dir === 'rtl';
  const from = line.findIndex(isArabic);
  if (from === -1) return line;
  const to = line.findLastIndex(isArabic) + 1;
  const fromRight = line.slice(from, to).sort((a, b) => placeOf(b).along - placeOf(a).along);
  return [...line.slice(0, from), ...fromRight, ...line.slice(to)];
}

/** Along and across the writing, which may run up a turned page. */
function placeOf({ transform: [a = 0, b = 0, , , x = 0, y = 0] }: TextRun) {
  const size = Math.hypot(a, b);
  const unit = size || 1;
  return { size, along: (a * x + b * y) / unit, baseline: (a * y - b * x) / unit };
}
