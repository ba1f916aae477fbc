import { PANEL_FONT, TYPE_SCALE } from '#xr/panels/panel-fonts.ts';

const RTL_SCRIPT = /[\u0590-\u08ff\ufb1d-\ufefc]/;
const ELLIPSIS = '…';

export interface TextOptions {
  size?: number;
  weight?: number;
  color?: string;
  align?: 'start' | 'center' | 'end';
  /** Shortens what is wider. */
  maxWidth?: number;
  /** The layout audit reports it when it had to be cut. */
  strict?: boolean;
}

export interface ParagraphOptions extends Omit<TextOptions, 'maxWidth'> {
  lineHeight?: number;
  maxLines?: number;
}

export function isRtlText(text: string): boolean {
  return RTL_SCRIPT.test(text);
}

export function sizeOf({ size = TYPE_SCALE.body }: TextOptions, minText: number): number {
  return Math.max(minText, size);
}

export function fontOf(options: TextOptions, text: string, minText: number): string {
  const asked = sizeOf(options, minText);
  // Arabic letters look smaller than Latin ones of the same size; in titles it does not matter.
  const size = isRtlText(text) && asked < 44 ? asked + 2 : asked;
  const weight = options.weight ?? (size <= 24 ? 500 : 400);
  return `${weight} ${size}px ${PANEL_FONT}`;
}

/** The text, or as much of it as fits with "…" after it, cut between words where little is lost. */
export function fitText(text: string, fits: (text: string) => boolean): string {
  if (fits(text)) return text;
  const characters = [...text];
  const firstOnes = (count: number) => characters.slice(0, count).join('');
  let shown = 0;
  let upperBound = characters.length;
  while (shown < upperBound) {
    const middle = Math.ceil((shown + upperBound) / 2);
    if (fits(firstOnes(middle) + ELLIPSIS)) shown = middle;
    else upperBound = middle - 1;
  }
  const space = characters.lastIndexOf(' ', shown);
  return firstOnes(space > shown * 0.6 ? space : shown).trimEnd() + ELLIPSIS;
}

/** At most `maxLines` lines. A word that is too wide by itself stands alone on its line. */
export function wrapText(
  text: string,
  maxLines: number,
  fits: (text: string) => boolean,
): string[] {
  const words = text.split(/\s+/).filter(Boolean);
  const lines: string[] = [];
  let open = '';
  for (const word of words) {
    const candidate = open ? `${open} ${word}` : word;
    if (!open || fits(candidate)) {
      open = candidate;
      continue;
    }
    lines.push(open);
    open = word;
    if (lines.length === maxLines) break;
  }
  if (open && lines.length < maxLines) lines.push(open);

  const isWhole = lines.join(' ') === words.join(' ');
  const last = lines.at(-1);
  if (last === undefined || isWhole) return lines;
  return [...lines.slice(0, -1), fitText(`${last} ${ELLIPSIS}`, fits)];
}
