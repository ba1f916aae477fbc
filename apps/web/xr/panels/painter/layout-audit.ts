import type { Rect } from './hit-region.ts';

/** What was drawn where, kept only while a panel's layout is checked. */
export type LayoutMark =
  | { kind: 'box'; rect: Rect; clipped: boolean }
  | {
      kind: 'text';
      rect: Rect;
      clipped: boolean;
      text: string;
      truncated: boolean;
      /** Whoever drew it asked that it never be cut. */
      strict: boolean;
    };

type TextMark = Extract<LayoutMark, { kind: 'text' }>;

const SMALLEST_BOX_PX = 6;

/** Texts that were cut, that lie on each other, or that run across the edge of a shape. */
export function auditPanelLayout(marks: readonly LayoutMark[]): string[] {
  // What scrolls may be cut anywhere.
  const still = marks.filter((mark) => !mark.clipped);
  const texts = still.filter((mark) => mark.kind === 'text').filter((mark) => mark.text.trim());
  const boxes = still
    .filter((mark) => mark.kind === 'box')
    .map((mark) => mark.rect)
    .filter((rect) => rect.w >= SMALLEST_BOX_PX && rect.h >= SMALLEST_BOX_PX);

  return [
    ...texts.filter((mark) => mark.strict && mark.truncated).map((mark) => `cut: "${mark.text}"`),
    ...texts.flatMap((mark, index) => overlapsOf(mark, texts.slice(index + 1))),
    ...texts
      .filter((mark) => boxes.some((box) => crosses(mark, box)))
      .map((mark) => `edge: "${mark.text}" crosses a shape`),
  ];
}

function overlapsOf(mark: TextMark, later: readonly TextMark[]): string[] {
  return later
    .filter((other) => overlap(shrink(mark.rect, 2), shrink(other.rect, 2)))
    .map((other) => `overlap: "${mark.text}" / "${other.text}"`);
}

function crosses({ rect }: TextMark, box: Rect): boolean {
  const core = shrink(rect, 3);
  return overlap(core, box) && !contains(box, core) && !contains(rect, box);
}

function shrink({ x, y, w, h }: Rect, by: number): Rect {
  return { x: x + by, y: y + by, w: w - 2 * by, h: h - 2 * by };
}

function overlap(a: Rect, b: Rect): boolean {
  return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}

function contains(outer: Rect, inner: Rect): boolean {
  return (
    inner.x >= outer.x &&
    inner.y >= outer.y &&
    inner.x + inner.w <= outer.x + outer.w &&
    inner.y + inner.h <= outer.y + outer.h
  );
}
