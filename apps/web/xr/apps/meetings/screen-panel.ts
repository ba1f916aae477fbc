/*
 * Shows one person's shared screen on a large flat panel and closes it once the share has been
 * gone for more than three seconds. Opening stores whose share it is; each tick looks that
 * identity up among the peers in the communications store, counts the time without a share and
 * asks for a new drawing when the answer flips. While the share is live, drawing leaves the
 * picture area alone, and otherwise fills it with a notice.
 */
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';
import type { ScreenPanel } from '#xr/surroundings/screen-video.ts';

/** A share that breaks off for a moment keeps its panel. */
const STAYS_OPEN_S = 3;

/** One person's shared screen, large. The picture itself is laid over `window` by `ScreenVideo`. */
export class XrScreenPanel extends XrPanel implements ScreenPanel {
  readonly id = 'screen';
  override readonly width = 1760;
  override readonly height = 1100;
  override readonly viewDistance = 2.2;
  override readonly curved = false;
  /**
   * Starts below the 100 high drag strip and keeps about 16:9, as 1700 × 9 / 16 is 956.25.
   */
  readonly window = { x: 30, y: 110, w: 1700, h: 956 };
  identity: string | null = null;
  name = '';
  /** Seconds since the share was last seen. */
  endedFor = 0;
  #shownLive = false;

  get live(): boolean {
    const { peers } = communicationsPanelStore.getState();
    return peers.some(({ identity, screen }) => screen && identity === this.identity);
  }

  override onOpen(_context: PanelContext, argument?: unknown): void {
    // `Object()` turns a missing argument into an empty object, so taking it apart cannot throw. A
    // field that is no string leaves the earlier value in place.
    const { identity, name } = Object(argument) as { identity?: unknown; name?: unknown };
    if (typeof identity === 'string') this.identity = identity;
    if (typeof name === 'string') this.name = name;
    this.endedFor = 0;
    this.dirty = true;
  }

  override tick({ actions }: PanelContext, elapsedS: number): void {
    const { live } = this;
    // The largest panel of all is drawn again only when it would look different.
    if (live !== this.#shownLive) this.dirty = true;
    this.#shownLive = live;
    // Any live tick starts the count anew, so two gaps of 2 s with the share back in between do
    // not add up to a closing.
    this.endedFor = live ? 0 : this.endedFor + elapsedS;
    if (this.endedFor <= STAYS_OPEN_S) return;
    // Without this, a further tick would ask for the closing again at once.
    this.endedFor = 0;
    actions.closePanel(this.id);
  }

  override draw(painter: PanelPainter, { t, actions }: PanelContext): void {
    const { width, window } = this;
    painter.background();
    painter.hit('__drag', { x: 0, y: 0, w: width, h: 100 }, undefined, { drag: true });
    drawGlyph(painter, 'screen', 72, 55, 44, panelColours.meeting);
    const title = this.name ? `${this.name} ${t('sharing')}` : t('viewScreen');
    painter.text(title, 116, 55, { size: 36, weight: 600, maxWidth: width - 260 });
    const corner = { x: width - 110, y: 15, w: 80, h: 80 };
    painter.iconButton('__close', corner, 'close', () => actions.closePanel(this.id));
    if (this.live) return;
    painter.box(window, panelColours.well, 0);
    const middle = window.y + window.h / 2;
    painter.text(t('screenEnded'), width / 2, middle, { size: 44, weight: 600, align: 'center' });
  }
}
