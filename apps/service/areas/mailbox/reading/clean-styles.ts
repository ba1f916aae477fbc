/** One without an end goes as far as the sheet: looked for anew, it would cost its length each time. */
const COMMENTS = /\/\*[\s\S]*?(?:\*\/|$)|<!--|-->/g;
/** With the comma before it, so that a gradient beside a picture holds on. */
const ADDRESSES = /(?:,\s*)?url\(\s*(?:"[^"]*"\s*\)|'[^']*'\s*\)|[^)]*(?:\)|$))/gi;
/** What would fetch something, and escapes, which could spell it. */
const FETCHING = /(?:url|src|image|image-set|cross-fade)\s*\(|\\/i;
/** A mail is shown in light colours, whatever the reader's theme is. */
const THEMING = /^\s*(?:supported-)?color-schemes?\s*:/i;
const THEMES = /prefers-color-scheme\s*:\s*(dark|light)/gi;
/** Moves words out of sight, for a picture that is withheld. */
const REMOVING = /^\s*text-indent\s*:\s*-\d{3}/i;
const GROUPS = /^\s*@(?:media|supports|(?:-\w+-)?keyframes)\b/i;

/** Of a `style` attribute. A background keeps its colour when it loses its picture. */
export function cleanDeclarations(style: string): string {
  return withoutAddresses(style)
    .split(';')
    .filter((one) => !isUnwanted(one) && !/:\s*$/.test(one))
    .join(';');
}

/** Of a `<style>` element. The block of a rule that lost its selector holds for nothing. */
export function cleanSheet(css: string): string {
  const pieces = withoutAddresses(css).match(/[^{};]*[{};]?/g) ?? [];
  return pieces.map(cleanPiece).join('').replaceAll('<', '');
}

function cleanPiece(piece: string): string {
  const end = /[{}]$/.exec(piece)?.[0] ?? '';
  if (isUnwanted(piece)) return end;
  if (!piece.includes('@')) return piece.trim() === ';' ? '' : piece;
  if (end !== '{' || !GROUPS.test(piece)) return end;
  return piece.replace(THEMES, (_, theme) => (/dark/i.test(theme) ? 'max-width:0' : 'min-width:0'));
}

const isUnwanted = (piece: string) =>
  [FETCHING, THEMING, REMOVING].some((pattern) => pattern.test(piece));

function withoutAddresses(css: string): string {
  return css.replace(COMMENTS, '').replace(ADDRESSES, '').replace(/:\s*,/g, ':');
}
