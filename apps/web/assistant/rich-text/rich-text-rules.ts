/**
 * Cuts text into paragraphs, lists and tables, the shapes named by this type, and splits single
 * lines into plain and bold pieces. Blank lines part the blocks; a block with both a row and a
 * separator is cut again into runs, and each run becomes a table or a paragraph. plainLines goes
 * through the same two steps, so both presentations agree on what is formatting.
 */
export type RichBlock =
  | { kind: 'paragraph' | 'list'; lines: string[] }
  | { kind: 'table'; head: string[]; rows: string[][] };

/**
 * At least one cell needs two dashes and a closing pipe, so a lone "---" is no separator. A last
 * cell without a pipe may have one dash, as in "--- | :-:".
 */
const SEPARATOR = /^\|?(\s*:?-{2,}:?\s*\|)+(\s*:?-+:?)?$/;
const LIST_MARKER = /^\s*([-*•]|\d+[.)])\s+/;

const isRow = (line: string) => /^\|.*\|$/.test(line.trim());
const isSeparator = (line: string) => SEPARATOR.test(line.trim());
const isOfTable = (line: string) => isRow(line) || isSeparator(line);

export function richBlocks(text: string): RichBlock[] {
  return text.split(/\n{2,}/).flatMap((block): RichBlock[] => {
    const lines = block.split('\n');
    if (lines.some(isRow) && lines.some(isSeparator)) return runsOf(lines).map(blockOfRun);
    // One line without a marker makes the whole block a paragraph.
    if (lines.every((line) => LIST_MARKER.test(line))) {
      return [{ kind: 'list', lines: lines.map((line) => line.replace(LIST_MARKER, '')) }];
    }
    return [{ kind: 'paragraph', lines }];
  });
}

/** Every second piece, from the second on, is bold. */
export function boldPieces(line: string): string[] {
  // split keeps what the group captured, so bold text lands on odd indexes: "a **b** c" gives "a
  // ", "b", " c".
  return line.split(/\*\*([^*]+)\*\*/);
}

/** For places that know no formatting: a row of a table becomes a line. */
export function plainLines(text: string): string[] {
  const lines = richBlocks(text).flatMap((block) => {
    if (block.kind === 'table') return block.rows.map((row) => row.filter(Boolean).join(' · '));
    return block.kind === 'list' ? block.lines.map((line) => `• ${line}`) : block.lines;
  });
  return lines.map((line) => boldPieces(line).join(''));
}

function runsOf(lines: string[]): string[][] {
  const runs: string[][] = [];
  for (const line of lines) {
    const run = runs.at(-1);
    // Only the last line of the run is compared, which is enough because a run never mixes the two
    // sorts.
    if (run && run.slice(-1).some(isOfTable) === isOfTable(line)) run.push(line);
    else runs.push([line]);
  }
  return runs;
}

function blockOfRun(lines: string[]): RichBlock {
  if (!lines.some(isOfTable)) return { kind: 'paragraph', lines };
  // The first row is the head wherever the separator stands; a run of separators alone gets an
  // empty head.
  const [head = [], ...rows] = lines.filter((line) => !isSeparator(line)).map(cellsOf);
  return { kind: 'table', head, rows };
}

function cellsOf(row: string): string[] {
  return row
    .trim()
    .slice(1, -1)
    .split('|')
    .map((cell) => cell.trim());
}
