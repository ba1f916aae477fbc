/*
 * Draws the waiting screen on the way into an office: a fixed emblem, name and tagline above, and
 * below them either a progress bar or an error. Which of the two appears depends on `error` alone.
 * The panel works nothing out by itself: its owner assigns the fields from outside and marks it
 * dirty to have them drawn.
 */
import { formatNumber } from '#xr/panels/formats.ts';
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { panelColours } from '#xr/panels/theme.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';

const BAR_HEIGHT = 14;

/** How far the office is, or why it does not open. */
export class LoadingPanel extends XrPanel {
  readonly id = 'loading';
  override readonly width = 1000;
  override readonly height = 560;
  /** In percent. */
  progress = 0;
  /** Usually the office's name; without one stands `detail`. */
  title = '';
  /**
   * A text key, translated when drawn, whereas `title` and `error` are shown as they are.
   */
  detail: XrTextKey = 'loadingOffice';
  error: string | null = null;
  /**
   * Without it an error stands alone, with no button.
   */
  onRetry: (() => void) | undefined;

  override draw(painter: PanelPainter, context: PanelContext): void {
    const { t } = context;
    const { accent, muted } = panelColours;
    const middle = this.width / 2;
    painter.background();
    drawGlyph(painter, 'ailune', middle, 104, 72, accent);
    painter.text('Velkari', middle, 188, {
      size: TYPE_SCALE.display,
      weight: 700,
      align: 'center',
    });
    painter.text(t('tagline'), middle, 240, { size: 26, color: muted, align: 'center' });
    // An error replaces the progress even if some was made; it has to be set back to null for the
    // bar to return.
    if (this.error) this.#drawError(painter, context, this.error);
    else this.#drawProgress(painter, context);
  }

  #drawError(painter: PanelPainter, { t }: PanelContext, error: string): void {
    const middle = this.width / 2;
    const style = { size: 24, color: panelColours.danger, align: 'center' } as const;
    painter.text(error, middle, 330, { ...style, maxWidth: this.width - 80 });
    if (!this.onRetry) return;
    const button = { x: middle - 160, y: 392, w: 320, h: 72 };
    painter.button('retry', button, t('retry'), this.onRetry, { variant: 'primary' });
  }

  #drawProgress(painter: PanelPainter, { t }: PanelContext): void {
    const { width, progress } = this;
    const { skeleton, accent, muted } = panelColours;
    const title = { size: 28, weight: 600, align: 'center', maxWidth: width - 80 } as const;
    painter.text(this.title || t(this.detail), width / 2, 340, title);
    const track = { x: 120, y: 400, w: width - 240, h: BAR_HEIGHT };
    painter.box(track, skeleton, BAR_HEIGHT / 2);
    // The track is 760 wide, so 25 percent fills 190. Anything above 100 is held at the full
    // width.
    const filled = (track.w * Math.min(100, progress)) / 100;
    // At least as wide as it is high: at 0 percent a dot of 14 by 14 is left, since a narrower box
    // could not hold its rounded ends of radius 7.
    painter.box({ ...track, w: Math.max(BAR_HEIGHT, filled) }, accent, BAR_HEIGHT / 2);
    const percent = `${formatNumber(Math.round(progress))}%`;
    painter.text(percent, width / 2, 456, { size: 22, color: muted, align: 'center' });
  }
}
