/*
 * Draws a short message in a pill that fits its text. Showing another text marks the panel dirty,
 * and drawing then measures it to choose between one line and a smaller paragraph.
 */
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import { panelColours } from '#xr/panels/theme.ts';

const TEXT = { size: 34, weight: 600, align: 'center' } as const;
const LONG_TEXT = { ...TEXT, size: 28, lineHeight: 38, maxLines: 2 } as const;

/** One line in a pill, or two for what would be cut. Pointers pass through it, unless it can be pressed. */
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
    // A caller may show the same text every frame, and that must not cause a new drawing each
    // time.
    if (text === this.text) return;
    this.text = text;
    this.dirty = true;
  }

  override draw(painter: PanelPainter): void {
    const { width, height } = this;
    const textWidth = painter.measure(this.text, TEXT);
    // At a width of 640, a text of 300 gives a pill of 372, and none grows beyond 632.
    const w = Math.min(width - 8, textWidth + 72);
    const pill = { x: (width - w) / 2, y: 10, w, h: height - 20 };
    if (this.interactive) painter.hit('press', pill, this.#onPress, { radius: 50 });
    painter.box(pill, panelColours.surfaceTop, 50, panelColours.edge);
    // At a width of 640, texts up to 580 stay on one line.
    if (textWidth <= width - 60) {
      painter.text(this.text, width / 2, height / 2, TEXT);
      return;
    }
    const h = LONG_TEXT.maxLines * LONG_TEXT.lineHeight;
    painter.paragraph(
      this.text,
      { x: width / 2, y: (height - h) / 2, w: width - 60, h },
      LONG_TEXT,
    );
  }
}
