import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { scrollArea } from '#xr/panels/scroll-area.ts';
import { panelColours } from '#xr/panels/theme.ts';

const MARGIN = 32;
const ROW_GAP = 8;
const SCROLLBAR_ROOM = 20;

/** From there to the bottom of the panel, but for what is kept free below. */
export function areaBelow({ width, height }: PanelPainter, y: number, kept = 0): Rect {
  const top = y + 12;
  return { x: MARGIN, y: top, w: width - 2 * MARGIN, h: height - top - 24 - kept };
}

/** A list that scrolls. Only what is in sight is drawn. */
export function drawRows<Item>(
  painter: PanelPainter,
  panel: XrPanel,
  area: Rect,
  items: readonly Item[],
  height: number | ((item: Item) => number),
  draw: (item: Item, row: Rect) => void,
): void {
  const heights = items.map((item) => (typeof height === 'number' ? height : height(item)));
  const total = heights.reduce((sum, rowHeight) => sum + rowHeight, 0);
  scrollArea(painter, panel, area, total, (top) => {
    let y = top;
    for (const [index, item] of items.entries()) {
      const rowHeight = heights[index] ?? 0;
      const isInSight = y < area.y + area.h && y + rowHeight > area.y;
      const row = { x: area.x, y, w: area.w - SCROLLBAR_ROOM, h: rowHeight - ROW_GAP };
      if (isInSight) draw(item, row);
      y += rowHeight;
    }
  });
}

/** What a row is about, and below it, smaller, what else is to say. */
export function drawTwoLines(
  painter: PanelPainter,
  { x, middle, maxWidth }: { x: number; middle: number; maxWidth: number },
  title: string,
  detail: string,
  { weight = 600, color = panelColours.muted }: { weight?: number; color?: string } = {},
): void {
  const rise = detail ? 18 : 0;
  painter.text(title, x, middle - rise, { size: TYPE_SCALE.item, weight, maxWidth });
  if (!detail) return;
  painter.text(detail, x, middle + 20, { size: TYPE_SCALE.caption, color, maxWidth });
}

/** Above a part of a panel; gives its height. */
export function drawHeading(
  painter: PanelPainter,
  text: string,
  y: number,
  color: string = panelColours.muted,
): number {
  painter.text(text, MARGIN + 8, y + 24, { size: TYPE_SCALE.caption, weight: 600, color });
  return 44;
}
