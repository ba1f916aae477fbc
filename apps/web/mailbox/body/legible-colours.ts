import { contrastRatio, mixColours } from '#rules/texts/colour.ts';

/** Pale footers are meant to be pale; below this, nobody reads them. The dark needs more. */
const MIN_CONTRAST = { onLight: 2, onDark: 3 };
/** Smaller letters are a preview for the list of mails, and not for its reader. */
const MIN_SIZE_PX = 5;
const [WHITE, BLACK] = ['#ffffff', '#000000'];

/**
 * Darkens or lightens letters that their background swallows. Many mails write white on a picture
 * that is withheld, or on a colour that only some programs show.
 */
export function keepLegible(body: HTMLElement): void {
  const backgroundOf = backgroundFinder();
  const texts = body.ownerDocument.createTreeWalker(body, NodeFilter.SHOW_TEXT);
  const owners = new Set<HTMLElement>();
  while (texts.nextNode()) {
    const { textContent, parentElement } = texts.currentNode;
    if (parentElement && /[\p{L}\p{N}\p{Sc}%]/u.test(textContent ?? '')) owners.add(parentElement);
  }
  const changes: [CSSStyleDeclaration, string][] = [];
  for (const element of owners) {
    const { fontSize, webkitTextFillColor } = getComputedStyle(element);
    const background = backgroundOf(element);
    const colour = background && paint(webkitTextFillColor, background);
    if (!colour || Number.parseFloat(fontSize) < MIN_SIZE_PX) continue;
    const isOnDark = contrastRatio(WHITE, background) > contrastRatio(BLACK, background);
    const wanted = isOnDark ? MIN_CONTRAST.onDark : MIN_CONTRAST.onLight;
    if (contrastRatio(colour, background) < wanted)
      changes.push([element.style, isOnDark ? WHITE : BLACK]);
  }
  for (const [style, colour] of changes)
    for (const property of ['color', '-webkit-text-fill-color'])
      style.setProperty(property, colour, 'important');
}

/** Finds null where a picture lies behind an element. */
function backgroundFinder() {
  const found = new Map<Element, string | null>();
  return function backgroundOf(element: Element | null): string | null {
    if (!element) return WHITE;
    const known = found.get(element);
    if (known !== undefined) return known;
    const { backgroundClip, backgroundColor, backgroundImage } = getComputedStyle(element);
    const behind = backgroundOf(element.parentElement);
    const isPicture =
      backgroundImage.includes('url(') || (backgroundClip === 'text' && backgroundImage !== 'none');
    const background = isPicture
      ? null
      : behind && (paint(backgroundImage, behind) ?? paint(backgroundColor, behind) ?? null);
    found.set(element, background);
    return background;
  };
}

/** The first colour in a computed value, which is also where a gradient begins, over another. */
function paint(value: string, behind: string): string | undefined {
  const [, inside] = /rgba?\(([^)]*)\)/.exec(value) ?? [];
  if (inside === undefined) return undefined;
  const [red = 0, green = 0, blue = 0, alpha = 1] = inside.split(/[\s,/]+/).map(Number);
  const hex = [red, green, blue].map((part) => Math.round(part).toString(16).padStart(2, '0'));
  return mixColours(`#${hex.join('')}`, behind, alpha);
}
