import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import { panelColours } from '#xr/panels/theme.ts';

const TEXT = { size: 34, weight: 600, align: 'center' } as const;

/** One line in a pill, which pointers pass through. */
export class ToastPanel extends XrPanel {
  readonly id: string;
  override readonly height = 120;
  override readonly interactive = false;
  override readonly curved = false;
  text = '';

  constructor(id: string, width = 640) {
    super();
    this.id = id;
    this.width = width;
  }

  show(text: string): void {
    if (text === this.text) return;
    this.text = text;
    this.dirty = true;
  }

  override draw(painter: PanelPainter): void {
    const { width, height } = this;
    const w = Math.min(width - 8, painter.measure(this.text, TEXT) + 72);
    const pill = { x: (width - w) / 2, y: 10, w, h: height - 20 };
    painter.box(pill, panelColours.surfaceTop, 50, panelColours.edge);
    painter.text(painter.fit(this.text, width - 60, TEXT), width / 2, height / 2, TEXT);
  }
}
