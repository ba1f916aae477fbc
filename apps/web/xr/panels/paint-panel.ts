import type { HitRegion } from './painter/hit-region.ts';
import { auditPanelLayout } from './painter/layout-audit.ts';
import { PanelPainter } from './painter/panel-painter.ts';
import type { XrPanel } from './panel.ts';
import type { PanelContext } from './panel-context.ts';

export interface PaintedPanel {
  /** All that can be pressed until the next painting. */
  hits: readonly HitRegion[];
  /** What the layout audit found, if it was asked for. */
  problems: readonly string[];
}

/** Draws the whole panel on a canvas that has its density in pixels. */
export function paintPanel(
  panel: XrPanel,
  canvas: CanvasRenderingContext2D,
  context: PanelContext,
  { audit = false } = {},
): PaintedPanel {
  const { width, height, density, minText, windowed } = panel;
  panel.dirty = false;
  canvas.save();
  canvas.scale(density, density);
  canvas.clearRect(0, 0, width, height);
  // No pointer is named: a highlight in front of the panel shows where it is.
  const looks = { minText, windowed, audit };
  const painter = new PanelPainter(canvas, width, height, context.rtl, undefined, undefined, looks);
  panel.draw(painter, context);
  canvas.restore();
  return { hits: painter.hits, problems: auditPanelLayout(painter.marks ?? []) };
}
