interface TextRun {
  str: string;
  transform: number[];
}

/** How far the next line may lie below, in heights of its letters, to belong to the paragraph. */
const LINE_STEP = 1.9;

/** For those who listen: a document's text in its own order, without the breaks of its lines. */
export function paragraphsOf(items: readonly TextRun[]): string[] {
  const paragraphs: string[] = [];
  let before = Number.NaN;
  for (const { str, transform } of items) {
    const [a = 0, b = 0, , , x = 0, y = 0] = transform;
    const size = Math.hypot(a, b);
    if (size === 0 || !str.trim()) {
      if (paragraphs.length > 0) paragraphs[paragraphs.length - 1] += ' ';
      continue;
    }
    // Measured across the writing, which may run up a turned page.
    const baseline = (a * y - b * x) / size;
    const step = (before - baseline) / size;
    if (step > -0.5 && step < LINE_STEP)
      paragraphs[paragraphs.length - 1] += (step > 0.5 ? ' ' : '') + str;
    else paragraphs.push(str);
    before = baseline;
  }
  return paragraphs.map((text) => text.replace(/\s+/g, ' ').trim());
}
