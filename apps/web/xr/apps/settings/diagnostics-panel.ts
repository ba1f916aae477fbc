/*
 * Shows the headset's measurements as a plain table of labels and values, or a loading state until
 * the store has metrics. Each tick marks the panel dirty without comparing anything, and draw then
 * takes the latest metrics and lets metricRows turn them into text and colours.
 */
import { xrStore } from '#world/state/xr-store.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { metricRows } from './metric-rows.ts';

/**
 * The rows are placed without scrolling: 18 of them take 702 of the panel's 820, which leaves 118
 * for the header and the gap of 10.
 */
const ROW_HEIGHT = 39;

/** How smoothly the headset shows the office. */
export class XrDiagnosticsPanel extends XrPanel {
  readonly id = 'diagnostics';
  override width = 760;
  override height = 820;

  override tick(): void {
    this.dirty = true;
  }

  draw(painter: PanelPainter, { t, actions }: PanelContext): void {
    painter.background();
    const onClose = () => actions.closePanel(this.id);
    const top = painter.header(t('diagnostics'), { onClose }) + 10;
    const { metrics } = xrStore.getState();
    if (!metrics) {
      const area = { x: 0, y: top, w: this.width, h: this.height - top };
      painter.state(area, t('loading'), undefined, undefined, 'chart');
      return;
    }
    const { muted, text } = panelColours;
    for (const [index, { label, value, color = text }] of metricRows(metrics).entries()) {
      const middle = top + (index + 0.5) * ROW_HEIGHT;
      painter.text(label, 40, middle, { size: 22, color: muted });
      painter.text(value, this.width - 40, middle, { size: 22, weight: 700, align: 'end', color });
    }
  }
}
