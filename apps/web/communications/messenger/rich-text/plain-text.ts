/*
 * Turns a message body into plain text for previews by parsing it and joining the lines of its
 * blocks. Nested inline nodes are flattened to their words.
 */
import type { InlineNode } from './parse-inline.ts';
import { type BlockNode, parseRichText } from './parse-rich-text.ts';

/** A body without its markers, for previews. */
export function richTextToPlain(text: string): string {
  return parseRichText(text, []).flatMap(linesOf).join('\n');
}

function linesOf(block: BlockNode): string[] {
  switch (block.kind) {
    case 'pre':
      return [block.v];
    case 'ul':
      return block.items.map((item) => `• ${plainRun(item)}`);
    case 'ol':
      // Counted from the first number, as the drawn list is: 4, 9 gives 4, 5.
      return block.items.map((item, index) => `${block.start + index}. ${plainRun(item)}`);
    default:
      return block.lines.map(plainRun);
  }
}

function plainRun(run: readonly InlineNode[]): string {
  return run.map((node) => ('c' in node ? plainRun(node.c) : node.v)).join('');
}
