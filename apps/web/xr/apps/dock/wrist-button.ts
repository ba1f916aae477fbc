/*
 * Draws a round button with a caption beneath it and passes a press on to the callback received at
 * construction. The hit region, disc, glyph and label share one centre line, and the panel keeps
 * no state about whether the dock is open.
 */
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';

const DIAMETER = 92;

/** Above the palm of a bare hand, which has no button for the dock. */
export class WristButton extends XrPanel {
  readonly id = 'wrist';
  override width = 120;
  override height = 120;
  override viewDistance = 0.45;
  override curved = false;
  readonly onPress: () => void;

  constructor(onPress: () => void) {
    super();
    this.onPress = onPress;
  }

  draw(painter: PanelPainter, { t }: PanelContext): void {
    const { surfaceTop, accent, text } = panelColours;
    const middle = this.width / 2;
    // With a width of 120 the centre is 60, so the disc runs from x 14 to 106 and from y 2 to 94.
    // That leaves the strip around y 108 for the label.
    const disc = { x: middle - DIAMETER / 2, y: 2, w: DIAMETER, h: DIAMETER };
    painter.hit('toggle', disc, this.onPress, { radius: DIAMETER / 2 });
    painter.box(disc, surfaceTop, DIAMETER / 2, accent);
    drawGlyph(painter, 'more', middle, disc.y + DIAMETER / 2, 44, text);
    const label = { size: 16, weight: 600, align: 'center', maxWidth: this.width - 4 } as const;
    painter.text(t('wristMenu'), middle, 108, label);
  }
}
