/*
 * Splits HTML into tokens and lays them out again, two spaces deeper for each open block element.
 * `formatHtml` sorts the tokens into raw elements, other tags and text, and `Lines` collects the
 * output together with the depth and whether the last token was inline. Order matters, because
 * each token is placed by looking at the line written before it.
 */
import { INLINE_TAGS } from '#mail/design/import/inline-tags.ts';

/**
 * Comments come first, so that a tag inside one is not a token; an unclosed comment runs to the
 * end. The lone `<` at the end catches what no other branch takes, so no character is lost.
 */
const TOKENS = /<!--[\s\S]*?(?:-->|$)|<[^>]*>|[^<]+|</g;
const NAME = /^<\/?([a-z][a-z0-9:-]*)/i;
const RAW = new Set(['pre', 'style', 'script']);
const VOID = new Set('area base br col embed hr img input link meta source track wbr'.split(' '));
/** Text that is longer stands on a line of its own. */
const SHORT = 80;

/** Indents HTML, and changes nothing of how it looks. Inline elements stay on their text's line. */
export function formatHtml(html: string): string {
  const lines = new Lines();
  let isRaw = false;
  for (const token of html.match(TOKENS) ?? []) {
    const name = NAME.exec(token)?.[1]?.toLowerCase() ?? '';
    const isClosing = token.startsWith('</');
    // Asked before `isRaw`, or the closing tag would be added as raw text and the raw stretch
    // would not end.
    if (RAW.has(name)) {
      lines.isInline = false;
      if (isClosing) lines.depth -= 1;
      lines.begin(token);
      if (!isClosing) lines.depth += 1;
      isRaw = !isClosing;
    } else if (isRaw) lines.addAsIs(token);
    else if (name) lines.addTag(token, name, isClosing);
    else lines.addText(token);
  }
  return lines.toString();
}

class Lines {
  readonly #lines: string[] = [];
  #depth = 0;
  /** The last token was text or an inline tag, so that a blank after it counts. */
  isInline = false;

  get depth(): number {
    return this.#depth;
  }
  set depth(depth: number) {
    // With `</div></div>` and nothing open the depth stays 0. A negative one would make `repeat`
    // throw.
    this.#depth = Math.max(0, depth);
  }

  get #last(): string {
    return this.#lines.at(-1) ?? '';
  }

  begin(token: string): void {
    this.#lines.push('  '.repeat(this.#depth) + token);
  }

  addAsIs(token: string): void {
    this.#lines.push(token);
  }

  addText(token: string): void {
    const text = trimmed(token);
    if (text === '') {
      // Several blanks between inline elements shrink to one, as a browser shows them. After a
      // block tag they are dropped.
      if (this.isInline && !this.#last.endsWith(' ')) this.#append(' ');
      return;
    }
    const isComment = token.startsWith('<');
    const written = isComment || !/[ \t\r\n\f]$/.test(token) ? text : `${text} `;
    if (!isComment && this.isInline && this.#lines.length > 0) {
      this.#append(/^[ \t\r\n\f]/.test(token) ? ` ${written}` : written);
      this.#lines.push((this.#lines.pop() ?? '').replace(/ {2,}$/, ' '));
      return;
    }
    this.isInline = !isComment;
    const fits = /<[^>]*>$/.test(this.#last) && !this.#last.startsWith('</');
    // Text of 79 characters still joins the tag before it, as in `<td>Word`; from 80 on it begins
    // a line.
    if (fits && text.length < SHORT) this.#append(written);
    else this.begin(written);
  }

  addTag(token: string, name: string, isClosing: boolean): void {
    this.isInline = INLINE_TAGS.has(name);
    if (this.isInline && this.#lines.length > 0) {
      this.#append(token);
      return;
    }
    if (isClosing) {
      // Lowered before the tag is written, so that it lines up with its opening tag.
      this.depth -= 1;
      if (this.#isOpenedOnLastLine(name)) this.#append(token);
      else this.begin(token);
      return;
    }
    this.begin(token);
    // Void elements have no closing tag that could lower the depth again.
    if (!token.endsWith('/>') && !VOID.has(name)) this.depth += 1;
  }

  /**
   * True for `<td>Word`, so that `</td>` joins it. After `<div></div>` it is false, as that line
   * already holds its own closing tag, and the outer `</div>` begins a new line.
   */
  #isOpenedOnLastLine(name: string): boolean {
    const line = this.#last.trim().toLowerCase();
    return NAME.exec(line)?.[1] === name && !line.includes(`</${name}`) && !line.startsWith('</');
  }

  #append(text: string): void {
    this.#lines.push((this.#lines.pop() ?? '') + text);
  }

  toString(): string {
    return this.#lines.join('\n');
  }
}

/** Without HTML's own white space. A no-break space is text. */
function trimmed(token: string): string {
  return token.replace(/^[ \t\r\n\f]+|[ \t\r\n\f]+$/g, '');
}
