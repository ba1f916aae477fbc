interface TextRun {
  str: string;
  dir: string;
  width: number;
  transform: number[];
}

/** How far the next line may lie below, in heights of its letters, to belong to the paragraph. */
const LINE_STEP = 1.9;
const BRACKETS = '()[]{}«»';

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
  return paragraphs.map((text) =>
    text
      .normalize('NFKC')
      .replace(/\s+(?=\p{M})/gu, '')
      .replace(/\s+/g, ' ')
      // No word is an alef alone: this is "not", torn apart.
      .replace(/ل ا(?!\p{L})/gu, 'لا')
      .trim(),
  );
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
  const lettersIn = (runs: TextRun[]) =>
    runs.reduce((count, { str }) => count + (str.match(/\p{L}/gu)?.length ?? 0), 0);
  const arabic = line.filter(isArabic);
  const isMostlyArabic = lettersIn(arabic) > lettersIn(line) / 2;
  return isMostlyArabic ? fromRight(line) : turnEach(line, isArabic, hasLatinLetters, fromRight);
}

/** What is Latin in it, and each number, is still read from the left. */
function fromRight(runs: TextRun[]): TextRun[] {
  // Two letters of one shape lie in one place, with a blank of no width between them.
  const written = runs.filter((run) => run.str.trim() || run.width > placeOf(run).size / 10);
  const start = (run: TextRun) => placeOf(run).along;
  const [first, second] = written.filter(isArabic);
  const isDrawnFromLeft = first && second && start(first) <= start(second);
  // A mark over a letter begins behind the letter's left end, and is read after it.
  const place = (run: TextRun) => {
    const isOver = (letter: TextRun) =>
      letter.str.trim() && start(letter) <= start(run) && start(run) < start(letter) + letter.width;
    const letter = /^\p{M}+$/u.test(run.str.trim()) && written.find(isOver);
    return letter ? start(letter) - 0.01 : start(run);
  };
  const sorted = (isDrawnFromLeft ? written.toReversed() : written)
    .map((run) => {
      const turned = isLatin(run) ? withStopBehind(run.str) : withTurnedBrackets(run.str);
      return { ...run, str: turned };
    })
    .sort((a, b) => place(b) - place(a));
  // Cells of a table have no blank between them.
  const spaced = sorted.flatMap((run, at) => {
    const before = sorted[at - 1];
    const isApart = before && start(before) - start(run) - run.width > placeOf(run).size;
    return isApart ? [{ ...run, dir: 'ltr', str: ' ' }, run] : [run];
  });
  return turnEach(spaced, isLatin, isArabic, (latin) => latin.reverse());
}

/** Turns each stretch from a run that `isMeant` to the last such run before one that `isOther`. */
function turnEach(
  runs: TextRun[],
  isMeant: (run: TextRun) => boolean,
  isOther: (run: TextRun) => boolean,
  turn: (stretch: TextRun[]) => TextRun[],
): TextRun[] {
  const from = runs.findIndex(isMeant);
  if (from === -1) return runs;
  const next = runs.findIndex((run, at) => at > from && isOther(run));
  const to = runs.slice(0, next === -1 ? undefined : next).findLastIndex(isMeant) + 1;
  const rest = turnEach(runs.slice(to), isMeant, isOther, turn);
  return [...runs.slice(0, from), ...turn(runs.slice(from, to)), ...rest];
}

/** They are named by their shape, and an opening bracket has the other one here. */
function withTurnedBrackets(text: string): string {
  const turned = (bracket: string) => BRACKETS[BRACKETS.indexOf(bracket) ^ 1] ?? bracket;
  return text.replace(/[()[\]{}«»]/g, turned);
}

/** A number that ends a sentence is drawn with the full stop on its left. */
function withStopBehind(text: string): string {
  return text.replace(/^([.,:])(\d[\d.,/]*)$/, '$2$1');
}

const isArabic = ({ dir }: TextRun) => dir === 'rtl';
const isLatin = (run: TextRun) => !isArabic(run) && /[\p{L}\p{N}]/u.test(run.str);
const hasLatinLetters = (run: TextRun) => !isArabic(run) && /\p{L}/u.test(run.str);

/** Along and across the writing, which may run up a turned page. */
function placeOf({ transform: [a = 0, b = 0, , , x = 0, y = 0] }: TextRun) {
  const size = Math.hypot(a, b);
  const unit = size || 1;
  return { size, along: (a * x + b * y) / unit, baseline: (a * y - b * x) / unit };
}
