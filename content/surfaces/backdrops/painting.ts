import { type Random, seededRandom } from '#content/shared/random.ts';
import type { Vec2 } from '#content/shared/vector.ts';

export const WIDTH = 1600;
export const HEIGHT = 900;
/** Around a viewer, this row of the picture lies at eye level. */
export const HORIZON = 0.4 * HEIGHT;

/** A share of the way, a colour, and its opacity. */
export type Stop = readonly [share: number, colour: string, opacity?: number];

type Attributes = Record<string, string | number>;

/** A vector picture that is painted from the back to the front. */
export class Painting {
  readonly random: Random;
  readonly #definitions: string[] = [];
  readonly #shapes: string[] = [];

  constructor(seed: number) {
    this.random = seededRandom(seed);
  }

  between(least: number, most: number): number {
    return least + (most - least) * this.random();
  }

  oneOf(colours: readonly string[]): string {
    return colours[Math.floor(this.random() * colours.length)] ?? 'none';
  }

  add(tag: string, attributes: Attributes): void {
    this.#shapes.push(element(tag, attributes));
  }

  polygon(points: readonly Vec2[], fill: string, more: Attributes = {}): void {
    this.add('polygon', { points: points.join(' '), fill, ...more });
  }

  /** What `paint` adds has its origin at the point, and is scaled and turned about it. */
  placed([x, y]: Vec2, { size = 1, degrees = 0 }, paint: () => void): void {
    this.#shapes.push(`<g transform="translate(${x} ${y}) rotate(${degrees}) scale(${size})">`);
    paint();
    this.#shapes.push('</g>');
  }

  /** A fill that runs from the top of whatever it fills to its bottom. */
  downwards(...stops: Stop[]): string {
    return this.#gradient('linearGradient', { x2: 0, y2: 1 }, stops);
  }

  /** A fill that runs from the middle of whatever it fills to its rim. */
  outwards(...stops: Stop[]): string {
    return this.#gradient('radialGradient', {}, stops);
  }

  toSvg(): string {
    const frame = { xmlns: 'http://www.w3.org/2000/svg', viewBox: `0 0 ${WIDTH} ${HEIGHT}` };
    return element(
      'svg',
      frame,
      element('defs', {}, this.#definitions.join('')) + this.#shapes.join(''),
    );
  }

  #gradient(tag: string, attributes: Attributes, stops: readonly Stop[]): string {
    const id = `fill-${this.#definitions.length}`;
    const content = stops.map(([offset, colour, opacity = 1]) =>
      element('stop', { offset, 'stop-color': colour, 'stop-opacity': opacity }),
    );
    this.#definitions.push(element(tag, { id, ...attributes }, content.join('')));
    return `url(#${id})`;
  }
}

function element(tag: string, attributes: Attributes, content = ''): string {
  const written = Object.entries(attributes).map(([name, value]) => ` ${name}="${value}"`);
  return `<${tag}${written.join('')}>${content}</${tag}>`;
}
