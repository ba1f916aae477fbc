import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import { panelColours } from '#xr/panels/theme.ts';

const TEXT = { size: 34, weight: 600, align: 'center' } as const;

/** One line in a pill. Pointers pass through it, unless it can be pressed. */
export class ToastPanel extends XrPanel {
  readonly id: string;
  override readonly height = 120;
  override readonly curved = false;
  override interactive = false;
  text = '';
  readonly #onPress: (() => void) | undefined;

  constructor(id: string, width = 640, onPress?: () => void) {
    super();
    this.id = id;
    this.width = width;
    this.#onPress = onPress;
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
    if (this.interactive) painter.hit('press', pill, this.#onPress, { radius: 50 });
    painter.box(pill, panelColours.surfaceTop, 50, panelColours.edge);
    painter.text(painter.fit(this.text, width - 60, TEXT), width / 2, height / 2, TEXT);
  }
}
