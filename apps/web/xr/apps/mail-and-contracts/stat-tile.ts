/*
 * Lays out a row of equally wide tiles, each with a large value over a small caption, and tells
 * the caller how far to move down. Values arrive as finished text, so formatting is done
 * beforehand.
 */
import { formatNumber } from '#xr/panels/formats.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { panelColours } from '#xr/panels/theme.ts';

export interface Figure {
  caption: string;
  value: string;
  color?: string | undefined;
}

const MARGIN = 32;
const GAP = 16;
const HEIGHT = 128;

function drawStatTile(
  painter: PanelPainter,
  x: number,
  y: number,
  width: number,
  { caption, value, color }: Figure,
): void {
  const { surfaceRaised, edge, muted } = panelColours;
  painter.box({ x, y, w: width, h: HEIGHT }, surfaceRaised, 20, edge);
  const maxWidth = width - 40;
  // The colour is left out altogether when the figure has none, instead of being passed as
  // undefined.
  painter.text(value, x + 20, y + 48, { size: 40, weight: 700, maxWidth, ...(color && { color }) });
  painter.text(caption, x + 20, y + 98, { size: 20, color: muted, maxWidth });
}

/** Side by side; gives the height used. */
export function drawFigures(painter: PanelPainter, y: number, figures: readonly Figure[]): number {
  // Four figures on a panel 1000 wide give (1000 - 64 - 48) / 4 = 222 each.
  const w = (painter.width - 2 * MARGIN - (figures.length - 1) * GAP) / figures.length;
  for (const [index, figure] of figures.entries()) {
    drawStatTile(painter, MARGIN + index * (w + GAP), y + 16, w, figure);
  }
  // The 24 are 16 above the tiles and 8 below.
  return HEIGHT + 24;
}

/** Of a fraction, such as "2.3%". */
export function formatRate(fraction: number | null): string {
  // Rounds to one decimal: 0.0234 becomes 23.4, then 23, then 2.3. Null gives a dash, which keeps
  // an unknown rate apart from 0%.
  return fraction === null ? '—' : `${formatNumber(Math.round(fraction * 1000) / 10)}%`;
}
