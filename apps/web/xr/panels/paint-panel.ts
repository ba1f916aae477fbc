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
  const newPainter = () => {
    // No pointer is named: a highlight in front of the panel shows where it is.
    const looks = { minText, windowed, audit };
    return new PanelPainter(canvas, width, height, context.rtl, undefined, undefined, looks);
  };
  panel.dirty = false;
  canvas.save();
  canvas.scale(density, density);
  canvas.clearRect(0, 0, width, height);
  let painter = newPainter();
  try {
    panel.draw(painter, context);
  } catch (failure) {
    // Thrown on, it would end the frames of the headset, and the wearer would see nothing move.
    reportError(failure);
    painter = newPainter();
    drawFailure(painter, context, panel);
  }
  canvas.restore();
  return { hits: painter.hits, problems: auditPanelLayout(painter.marks ?? []) };
}

function drawFailure(painter: PanelPainter, { t }: PanelContext, panel: XrPanel): void {
  const again = () => {
    panel.dirty = true;
  };
  const whole = { x: 0, y: 0, w: panel.width, h: panel.height };
  painter.background();
  painter.state(whole, t('error'), undefined, { label: t('retry'), run: again }, 'alert');
}
