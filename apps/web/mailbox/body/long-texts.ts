const PART_LENGTH = 50_000;
/** Ends with a line where it can, else with a word. */
const PARTS = new RegExp(
  `[^]{1,${PART_LENGTH}}(?:(?<=\\n)|$)|[^]{1,${PART_LENGTH}}(?<=\\s)|[^]{${PART_LENGTH}}`,
  'gu',
);

/** Blocks that a browser lays out only once they are seen: a megabyte at once takes it a second. */
export function partsOf(text: string): string[] {
  return text.length > PART_LENGTH ? (text.match(PARTS) ?? []) : [text];
}

/** The same for each endless text of a mail. Nothing in a template is loaded or run. */
export function withParts(html: string): string {
  if (html.length <= PART_LENGTH) return html;
  const mail = document.createElement('template');
  mail.innerHTML = html;
  const texts = document.createTreeWalker(mail.content, NodeFilter.SHOW_TEXT);
  const long: Text[] = [];
  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    if (text.length > PART_LENGTH && text.parentElement?.tagName !== 'STYLE') long.push(text);
  }
  if (long.length === 0) return html;
  for (const text of long) text.replaceWith(...partsOf(text.data).map(wrapPart));
  return mail.innerHTML;
}

function wrapPart(text: string): HTMLElement {
  // A paragraph may not hold any other block.
  const part = document.createElement('span');
  part.dataset.part = '';
  part.append(text);
  return part;
}
