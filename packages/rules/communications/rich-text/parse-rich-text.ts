/*
 * Turns a message body into blocks and those blocks back into plain text. At each position,
 * parseRichText tries a fence, then a run of marked lines, and otherwise takes the line as
 * paragraph text. A finder returns its block with the number of lines it used up, or null to pass
 * the position on. Text within lines goes through parseInline, except in code, which is kept as
 * written.
 */
import { FENCE, type InlineNode, type MentionCandidate, parseInline } from './parse-inline.ts';

/** What a group call posts: words, and the address that they stand for. */
export const CALL_INVITATION = /^(📞 [^\n]+): (\S+\/meetings\?meeting=[\w-]+)$/u;

export type BlockNode =
  | { kind: 'p' | 'quote'; lines: InlineNode[][] }
  | { kind: 'pre'; v: string }
  | { kind: 'ul'; items: InlineNode[][] }
  | { kind: 'ol'; start: number; items: InlineNode[][] };

type Found = { block: BlockNode; lineCount: number } | null;

const LINE_MARKERS = [
  ['quote', /^>(?: |$)/],
  ['ul', /^[-*•] /],
  ['ol', /^\d{1,9}\. /],
] as const;

export function parseRichText(text: string, candidates: readonly MentionCandidate[]): BlockNode[] {
  const lines = text.split(/\r\n?|\n/);
  const blocks: BlockNode[] = [];
  let paragraph: InlineNode[][] = [];
  for (let at = 0; at < lines.length; ) {
    const line = lines[at] ?? '';
    const found = fenceAt(lines, at) ?? markedLinesAt(lines, at, candidates);
    at += found?.lineCount ?? 1;
    if (found) blocks.push(found.block);
    if (found || !line.trim()) {
      paragraph = [];
      continue;
    }
    // The array goes into its block while still empty, and later lines join it there. That is why
    // a break assigns a new array: emptying this one would wipe the paragraph already pushed.
    if (paragraph.length === 0) blocks.push({ kind: 'p', lines: paragraph });
    paragraph.push(parseInline(line, candidates));
  }
  return blocks;
}

function fenceAt(lines: readonly string[], at: number): Found {
  const opening = lines[at]?.trimStart();
  if (!opening?.startsWith(FENCE)) return null;
  const rest = opening.slice(FENCE.length);
  // A fence that opens and closes on one line must end that line and hold more than blanks;
  // otherwise the line is treated as ordinary text.
  if (rest.includes(FENCE)) {
    const code = beforeClosingFence(rest);
    return code?.trim() ? { block: { kind: 'pre', v: code }, lineCount: 1 } : null;
  }
  const code = rest.trim() ? [rest] : [];
  for (const [index, line] of lines.slice(at + 1).entries()) {
    const lastLine = beforeClosingFence(line);
    // A closing fence alone on its line adds no code line, while text before it does. Null means
    // that the line does not close the block, so it is kept whole, even when blank.
    if (lastLine !== '') code.push(lastLine ?? line);
    if (lastLine !== null) {
      return { block: { kind: 'pre', v: code.join('\n') }, lineCount: index + 2 };
    }
  }
  // Without a closing fence nothing is used up, and the lines are read as ordinary text.
  return null;
}

function beforeClosingFence(line: string): string | null {
  const trimmed = line.trimEnd();
  return trimmed.endsWith(FENCE) ? trimmed.slice(0, -FENCE.length) : null;
}

/** A quote or a list: the lines that begin as the first one does. */
function markedLinesAt(
  lines: readonly string[],
  at: number,
  candidates: readonly MentionCandidate[],
): Found {
  const first = lines[at] ?? '';
  const form = LINE_MARKERS.find(([, marker]) => marker.test(first));
  if (!form) return null;
  const [kind, marker] = form;
  let end = at + 1;
  while (marker.test(lines[end] ?? '')) end++;
  const items = lines
    .slice(at, end)
    .map((line) => parseInline(line.replace(marker, ''), candidates));
  const lineCount = items.length;
  if (kind === 'quote') return { block: { kind, lines: items }, lineCount };
  if (kind === 'ul') return { block: { kind, items }, lineCount };
  // Only the first number counts: "12. a" followed by "7. b" starts at 12 and reads as 12 and 13
  // in plain text.
  return { block: { kind, start: Number.parseInt(first, 10), items }, lineCount };
}

/** A body without its markers, for previews. */
export function richTextToPlain(text: string): string {
  const words = CALL_INVITATION.exec(text)?.[1];
  return words ?? parseRichText(text, []).flatMap(linesOf).join('\n');
}

function linesOf(block: BlockNode): string[] {
  switch (block.kind) {
    case 'pre':
      return [block.v];
    case 'ul':
      return block.items.map((item) => `• ${plainRun(item)}`);
    case 'ol':
      return block.items.map((item, index) => `${block.start + index}. ${plainRun(item)}`);
    default:
      return block.lines.map(plainRun);
  }
}

function plainRun(run: readonly InlineNode[]): string {
  return run.map((node) => ('c' in node ? plainRun(node.c) : node.v)).join('');
}
