/**
 * Turns one piece of chat text into a tree of inline nodes: code, links, mentions and nested
 * emphasis, with everything else kept as plain text. parseInline walks the text and asks
 * constructAt at each position; the matching helper returns a node and the index where it ends, or
 * null to leave the character literal. Emphasis parses its inner text again with parseInline. The
 * patterns are shared sticky expressions, so their lastIndex must be set before each use.
 */
export type InlineNode =
  | { kind: 'text' | 'code'; v: string }
  | { kind: 'strong' | 'em' | 'strike'; c: InlineNode[] }
  | { kind: 'link'; href: string; v: string }
  | { kind: 'mention'; v: string; self: boolean; broadcast: boolean };

/** What may follow an "@". */
export interface MentionCandidate {
  name: string;
  lower: string;
  self: boolean;
  broadcast?: true;
}

export interface MentionedPerson {
  userId: string;
  name: string;
}

/**
 * `end` is the index just after the construct, where scanning goes on.
 */
type Found = { node: InlineNode; end: number } | null;

export const FENCE = '```';

const BROADCASTS = ['all', 'here', 'الكل'].map(
  (name): MentionCandidate => ({ name, lower: name, self: false, broadcast: true }),
);
const EMPHASES = { '*': 'strong', _: 'em', '~': 'strike' } as const;
const WORD_AHEAD = /[\p{L}\p{N}\p{M}]/uy;
/**
 * Matches no characters itself; it asks whether a letter, digit or combining mark stands just
 * before the index.
 */
const WORD_BEHIND = /(?<=[\p{L}\p{N}\p{M}])/uy;
const SPACE = /[\s\u0085]/y;
const LINK = /(?:https?:\/\/|www\.)[^\s\u0085<>"`]+/iy;
const AFTER_LINK = `.,;:!?'"*_~،؛؟`;

/** Longest name first, so that "Omar Haddad" is not taken for "Omar". */
export function mentionCandidates(
  people: readonly MentionedPerson[],
  selfId?: string | null,
): MentionCandidate[] {
  // Blank names are dropped, since an empty one would match after a bare "@". The sort works on
  // the array made by map, so the caller's list keeps its order.
  return people
    .filter(({ name }) => name.trim())
    .map(({ userId, name }) => ({ name, lower: name.toLocaleLowerCase(), self: userId === selfId }))
    .sort((one, other) => other.name.length - one.name.length);
}

export function parseInline(text: string, candidates: readonly MentionCandidate[]): InlineNode[] {
  const nodes: InlineNode[] = [];
  // Belongs to this text alone. The nested call for emphasis starts its own set, because a
  // delimiter missing here says nothing about another string.
  const unclosed = new Set<string>();
  let literalFrom = 0;
  const keepLiteral = (end: number) => {
    if (end > literalFrom) nodes.push({ kind: 'text', v: text.slice(literalFrom, end) });
  };
  for (let at = 0; at < text.length; ) {
    const found = constructAt(text, at, candidates, unclosed);
    if (!found) {
      at++;
      continue;
    }
    keepLiteral(at);
    nodes.push(found.node);
    // Skips the whole construct, so its content is not scanned again. In 'hi *you* now' the star
    // at 3 ends at 8, giving 'hi ', a strong 'you' and ' now'.
    at = literalFrom = found.end;
  }
  keepLiteral(text.length);
  return nodes;
}

function constructAt(
  text: string,
  at: number,
  candidates: readonly MentionCandidate[],
  unclosed: Set<string>,
): Found {
  const first = text.charAt(at);
  // A construct may not start inside a word, which keeps 'mail@omar' and 'snake_case' as text. The
  // letters h and w are there for links.
  if (!'`hHwW@*_~'.includes(first) || holdsAt(WORD_BEHIND, text, at)) return null;
  if (first === '`') return codeAt(text, at);
  if (first === '@') return mentionAt(text, at, candidates);
  if (first !== '*' && first !== '_' && first !== '~') return linkAt(text, at);
  const span = emphasisAt(text, at, unclosed);
  if (!span) return null;
  return { node: { kind: EMPHASES[first], c: parseInline(span.inner, candidates) }, end: span.end };
}

function codeAt(text: string, at: number): Found {
  const delimiter = text.startsWith(FENCE, at) ? FENCE : '`';
  const from = at + delimiter.length;
  const close = text.indexOf(delimiter, from);
  const end = close + delimiter.length;
  // Covers a missing close, where indexOf gives -1, as well as empty code such as two backticks in
  // a row.
  if (close <= from || holdsAt(WORD_AHEAD, text, end)) return null;
  return { node: { kind: 'code', v: text.slice(from, close) }, end };
}

function linkAt(text: string, at: number): Found {
  LINK.lastIndex = at;
  const run = LINK.exec(text)?.[0];
  if (!run) return null;
  const typed = withoutPunctuation(run);
  const address = /^www\./i.test(typed) ? `https://${typed}` : typed;
  if (!/^https?:\/\//i.test(address) || !URL.canParse(address)) return null;
  const { href, hostname } = new URL(address);
  if (/^\.*$/.test(hostname)) return null;
  // The end is counted from the trimmed text, so the punctuation cut off stays in the message as
  // plain text.
  return { node: { kind: 'link', href, v: typed }, end: at + typed.length };
}

/** The sentence's own punctuation, and a bracket that was opened before the link. */
function withoutPunctuation(run: string): string {
  // For a run ending in '/c_(d)).' there is one surplus bracket. The dot and one ')' go, and the
  // loop stops at the next ')', leaving '/c_(d)'.
  let surplusBrackets = run.split(')').length - run.split('(').length;
  let length = run.length;
  for (; length > 0; length--) {
    const last = run.charAt(length - 1);
    if (last === ')' && surplusBrackets > 0) surplusBrackets--;
    else if (!AFTER_LINK.includes(last)) break;
  }
  return run.slice(0, length);
}

function mentionAt(text: string, at: number, candidates: readonly MentionCandidate[]): Found {
  const endOf = ({ name }: MentionCandidate) => at + 1 + name.length;
  const named = [...BROADCASTS, ...candidates].find(
    (one) =>
      text.slice(at + 1, endOf(one)).toLocaleLowerCase() === one.lower &&
      !holdsAt(WORD_AHEAD, text, endOf(one)),
  );
  if (!named) return null;
  const end = endOf(named);
  const { self, broadcast = false } = named;
  return { node: { kind: 'mention', v: text.slice(at, end), self, broadcast }, end };
}

/** A delimiter without a closing one is noted, or a line full of them would cost its square. */
function emphasisAt(text: string, at: number, unclosed: Set<string>) {
  const marker = text.charAt(at);
  // Stars and tildes may be doubled, an underscore may not; the second one then fails isContent
  // and '__a__' stays text.
  const delimiter = marker !== '_' && text[at + 1] === marker ? marker + marker : marker;
  const from = at + delimiter.length;
  const isContent = (index: number) => text[index] !== marker && !holdsAt(SPACE, text, index);
  if (text[at - 1] === marker || !isContent(from) || unclosed.has(delimiter)) return null;

  let close = text.indexOf(delimiter, from + 1);
  for (; close !== -1; close = text.indexOf(delimiter, close + 1)) {
    const end = close + delimiter.length;
    // A close needs content before it and no marker or word after it. In '*a *b*' the star at 3
    // follows a space and is passed over, so the one at 5 closes and the inner text is 'a *b'.
    if (isContent(close - 1) && text[end] !== marker && !holdsAt(WORD_AHEAD, text, end)) {
      return { inner: text.slice(from, close), end };
    }
  }
  // A later opener of the same kind would search a shorter rest of the same text, so it could not
  // find a close either.
  unclosed.add(delimiter);
  return null;
}

function holdsAt(stickyPattern: RegExp, text: string, at: number): boolean {
  stickyPattern.lastIndex = at;
  return stickyPattern.test(text);
}
