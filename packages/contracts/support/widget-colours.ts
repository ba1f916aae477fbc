export const DEFAULT_WIDGET_ACCENT = '#0f7a52';

const [WHITE, BLACK] = ['#ffffff', '#000000'];

export function isWidgetColour(colour: string | null | undefined): colour is string {
  return /^#[0-9a-f]{6}$/i.test(colour ?? '');
}

/** As WCAG 2 measures it, from 1 to 21. */
export function contrastRatio(foreground: string, background: string): number {
  const lights = [luminance(foreground), luminance(background)];
  return (Math.max(...lights) + 0.05) / (Math.min(...lights) + 0.05);
}

export function contrastLevel(ratio: number): 'aa' | 'large' | 'fail' {
  if (ratio >= 4.5) return 'aa';
  return ratio >= 3 ? 'large' : 'fail';
}

/** One of the two always reaches the level "aa". */
export function readableForeground(background: string): string {
  return contrastLevel(contrastRatio(WHITE, background)) === 'aa' ? WHITE : BLACK;
}

function luminance(colour: string): number {
  const light = (at: number) => {
    const share = Number.parseInt(colour.slice(at, at + 2), 16) / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  };
  return 0.2126 * light(1) + 0.7152 * light(3) + 0.0722 * light(5);
}
