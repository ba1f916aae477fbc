/*
 * Draws a guide to the controls, five rows to a page, with dots for the position and buttons to
 * move on. The rows depend on whether the wearer uses bare hands. Paging stores the new page and
 * marks the panel dirty, and the next draw builds rows, dots and buttons from it. Closing the
 * header and confirming the last page both end in onDone.
 */
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';
import {
  CONTROLLER_CONTROLS,
  drawControlRow,
  HAND_CONTROLS,
} from '#xr/panels/widgets/control-row.ts';

const ROWS_PER_PAGE = 5;

/** Welcomes whoever wears the headset for the first time. */
export class ControlsGuidePanel extends XrPanel {
  readonly id = 'onboarding';
  override readonly width = 1000;
  override readonly height = 760;
  /** The wearer uses bare hands. */
  hands = false;
  page = 0;
  onDone: () => void = () => undefined;

  override draw(painter: PanelPainter, context: PanelContext): void {
    const { t } = context;
    const { width } = this;
    const rows = this.hands ? HAND_CONTROLS : CONTROLLER_CONTROLS;
    const pages = Math.ceil(rows.length / ROWS_PER_PAGE);
    // The two lists may differ in length, so a stored page beyond the current list falls back to
    // its last one.
    const page = Math.min(this.page, pages - 1);
    painter.background();
    // Looks up onDone when pressed, so a handler assigned after drawing still counts.
    const onClose = () => this.onDone();
    const top = painter.header(t('welcome'), { subtitle: t('controlsTitle'), onClose });
    const shown = rows.slice(page * ROWS_PER_PAGE, (page + 1) * ROWS_PER_PAGE);
    for (const [index, row] of shown.entries()) {
      drawControlRow(painter, context, row, 40, top + 56 + index * 80, width - 80);
    }
    if (pages > 1) this.#drawDots(painter, page, pages);
    this.#drawButtons(painter, context, page, page === pages - 1);
  }

  #drawDots(painter: PanelPainter, page: number, pages: number): void {
    const { accent, faint } = panelColours;
    for (let index = 0; index < pages; index++) {
      // Centres the dots: two pages put them 12 left and right of the middle, three at -24, 0 and
      // 24.
      const x = this.width / 2 + (index - (pages - 1) / 2) * 24;
      painter.dot(x, this.height - 136, 6, index === page ? accent : faint);
    }
  }

  #drawButtons(painter: PanelPainter, { t }: PanelContext, page: number, isLast: boolean): void {
    const middle = this.width / 2;
    const row = { y: this.height - 104, h: 72 };
    const isAlone = page === 0;
    // Alone, the button is centred from 330 to 670; otherwise back takes 210 to 490 and this one
    // 510 to 790.
    const main = isAlone ? { x: middle - 170, w: 340, ...row } : { x: middle + 10, w: 280, ...row };
    if (!isAlone) {
      const back = { x: middle - 290, w: 280, ...row };
      painter.button('guide-back', back, t('back'), () => this.#show(page - 1));
    }
    const variant = { variant: 'primary' } as const;
    if (isLast) painter.button('gotit', main, t('gotIt'), () => this.onDone(), variant);
    else painter.button('guide-next', main, t('nextPage'), () => this.#show(page + 1), variant);
  }

  #show(page: number): void {
    this.page = page;
    this.dirty = true;
  }
}
