// Arithmetic on colours written "#rrggbb".

function channels(colour: string): number[] {
  return [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16));
}

/** Keeps `weight` (0 to 1) of the first colour. */
export function mixColours(colour: string, into: string, weight: number): string {
  const ground = channels(into);
  const mixed = channels(colour).map((value, index) =>
    Math.round(value * weight + (ground[index] ?? 0) * (1 - weight)),
  );
  return `#${mixed.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
}

/** As WCAG 2 defines it. */
export function relativeLuminance(colour: string): number {
  const [red = 0, green = 0, blue = 0] = channels(colour).map((value) => {
    const share = value / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/** As WCAG 2 measures it, from 1 to 21. */
export function contrastRatio(one: string, other: string): number {
  const luminances = [relativeLuminance(one), relativeLuminance(other)];
  return (Math.max(...luminances) + 0.05) / (Math.min(...luminances) + 0.05);
}

export function contrastLevel(ratio: number): 'aa' | 'large' | 'fail' {
  if (ratio >= 4.5) return 'aa';
  return ratio >= 3 ? 'large' : 'fail';
}

export function isReadable(letters: string, ground: string): boolean {
  return contrastLevel(contrastRatio(letters, ground)) === 'aa';
}

/** White or black. One of the two always reaches the level "aa". */
export function readableForeground(background: string): string {
  const white = '#ffffff';
  return isReadable(white, background) ? white : '#000000';
}

/** The CSS expression for `percent` of a colour mixed into another, which may be any CSS colour. */
export function cssMix(colour: string, percent: number, into: string): string {
  return `color-mix(in srgb, ${colour} ${percent}%, ${into})`;
}
