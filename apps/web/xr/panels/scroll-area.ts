import type { Rect } from './painter/hit-region.ts';
import type { PanelPainter } from './painter/panel-painter.ts';
import type { XrPanel } from './panel.ts';

/** Ties a clipped area to the panel's scrolling. The content starts at the y that it is given. */
export function scrollArea(
  painter: PanelPainter,
  panel: Pick<XrPanel, 'scroll' | 'maxScroll'>,
  rect: Rect,
  contentHeight: number,
  drawContent: (top: number) => void,
): void {
  panel.maxScroll = Math.max(0, contentHeight - rect.h);
  panel.scroll = Math.min(panel.scroll, panel.maxScroll);
  painter.clipped(rect, () => drawContent(rect.y - panel.scroll));
  painter.scrollbar(rect, panel.scroll, contentHeight);
}
