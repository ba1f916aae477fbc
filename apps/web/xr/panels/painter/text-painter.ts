/*
 * Adds measuring, shortening and wrapping of text to the shapes and regions of `ShapePainter`.
 * `paragraph` breaks its text into lines and hands each to `text`, which shortens, places and
 * draws it, and records a mark when an audit is on. Measuring sets the font of the shared canvas
 * context and leaves it there.
 */
import { panelColours } from '#xr/panels/theme.ts';
import type { Rect } from './hit-region.ts';
import { ShapePainter } from './shape-painter.ts';
import {
  fitText,
  fontOf,
  isRtlText,
  type ParagraphOptions,
  sizeOf,
  type TextOptions,
  wrapText,
} from './text-rules.ts';

type TextAlignment = 'left' | 'center' | 'right';

/** Writes on a panel. Each line reads in the direction of its own script, whatever the panel's. */
export class TextPainter extends ShapePainter {
  font(options: TextOptions, text: string): string {
    return fontOf(options, text, this.minText);
  }

  measure(text: string, options: TextOptions = {}): number {
    this.ctx.font = this.font(options, text);
    return this.ctx.measureText(text).width;
  }

  fit(text: string, maxWidth: number, options: TextOptions = {}): string {
    return fitText(text, (candidate) => this.measure(candidate, options) <= maxWidth);
  }

  /** One line, its middle at `y`. */
  text(text: string, x: number, y: number, options: TextOptions = {}): void {
    const { ctx } = this;
    const drawn = options.maxWidth ? this.fit(text, options.maxWidth, options) : text;
    const anchor = this.physicalX(x);
    const align = this.#alignment(options.align);
    // Set again after `fit`, which leaves the font of the last candidate it measured; a shortened
    // text may also have lost its Arabic letters and need another size.
    ctx.font = this.font(options, drawn);
    ctx.fillStyle = options.color ?? panelColours.text;
    ctx.textBaseline = 'middle';
    ctx.textAlign = align;
    ctx.direction = isRtlText(drawn) ? 'rtl' : 'ltr';
    ctx.fillText(drawn, anchor, y);
    if (!this.marks) return;

    const w = this.measure(drawn, options);
    const h = sizeOf(options, this.minText);
    // The anchor is already mirrored, so this leads straight to the left edge: a centred text 100
    // wide at 200 starts at 150.
    const before = { left: 0, center: w / 2, right: w }[align];
    this.marks.push({
      kind: 'text',
      rect: { x: anchor - before, y: y - h / 2, w, h },
      text: drawn,
      truncated: drawn !== text,
      strict: options.strict ?? false,
      clipped: this.isClipped,
    });
  }

  /** Wrapped from the top of the rectangle, whose height does not limit it; gives the height used. */
  paragraph(text: string, rect: Rect, options: ParagraphOptions = {}): number {
    const { lineHeight: askedHeight, maxLines = 99, ...style } = options;
    // At size 26 this gives lines of 42 for Arabic and 38 for Latin text.
    const spacing = isRtlText(text) ? 1.6 : 1.45;
    const lineHeight = askedHeight ?? Math.round(sizeOf(style, this.minText) * spacing);
    const lines = wrapText(text, maxLines, (line) => this.measure(line, style) <= rect.w);
    for (const [index, line] of lines.entries()) {
      const middle = rect.y + (index + 0.5) * lineHeight;
      // `maxWidth` shortens a single word that `wrapText` left wider than the rectangle.
      this.text(line, rect.x, middle, { ...style, maxWidth: rect.w });
    }
    return lines.length * lineHeight;
  }

  /**
   * Gives physical sides, because the canvas would resolve `start` by the direction of the text
   * and not by that of the panel.
   */
  #alignment(align: TextOptions['align'] = 'start'): TextAlignment {
    if (align === 'center') return 'center';
    return (align === 'start') === this.rtl ? 'right' : 'left';
  }
}
