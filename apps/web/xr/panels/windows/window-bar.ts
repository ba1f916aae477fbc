/*
 * Draws the bar of one window and passes on what is done with it. The bar changes no window
 * itself: resizing goes to the `WindowResizing` it was given, closing to the context's actions,
 * and a drag is aimed at the window through `dragTarget`. Title and focus are set from outside,
 * and whoever sets them on a bar already drawn must also mark it dirty.
 */
import { APP_GLYPHS } from '#xr/panels/glyphs/app-glyphs.ts';
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';

export type ResizeStep = 1 | -1;

export interface WindowResizing {
  resize(id: string, step: ResizeStep): void;
  canResize(id: string, step: ResizeStep): boolean;
}

const BUTTON = 64;

/** Hangs below a window: its name, its buttons, and the handle to move it by. */
export class WindowBar extends XrPanel {
  readonly id: string;
  readonly windowId: string;
  override width = 560;
  override height = 84;
  title = '';
  focused = false;
  readonly #resizing: WindowResizing;

  constructor(windowId: string, resizing: WindowResizing) {
    super();
    // The window manager builds the same id to close and detach the bar, so both must agree.
    this.id = `bar:${windowId}`;
    this.windowId = windowId;
    this.dragTarget = windowId;
    this.#resizing = resizing;
  }

  draw(painter: PanelPainter, { actions }: PanelContext): void {
    const { width, height, windowId, focused } = this;
    const { surfaceTop, edge, accent, text, muted, faint } = panelColours;
    const middle = height / 2;
    const pill = { x: 1, y: 1, w: width - 2, h: height - 2 };
    // The whole pill is the handle. The buttons register their own regions after it.
    painter.hit('__drag', pill, undefined, { drag: true });
    painter.box(pill, surfaceTop, middle, focused ? accent : edge);
    drawGlyph(painter, 'grip', 40, middle, 32, faint);
    const glyph = APP_GLYPHS[windowId] ?? 'more';
    drawGlyph(painter, glyph, 84, middle, 32, focused ? accent : muted);
    painter.text(this.title, 114, middle, { size: 26, weight: 600, color: text, maxWidth: 230 });

    const buttonAt = (fromEnd: number) => {
      // Counted from the right end: at a width of 560 the third button starts at 354, and the
      // title, from 114 and at most 230 wide, ends at 344.
      const x = width - 14 - fromEnd * BUTTON;
      return { x, y: middle - BUTTON / 2, w: BUTTON, h: BUTTON };
    };
    painter.iconButton(
      '__smaller',
      buttonAt(3),
      'minus',
      () => this.#resizing.resize(windowId, -1),
      {
        disabled: !this.#resizing.canResize(windowId, -1),
      },
    );
    painter.iconButton('__bigger', buttonAt(2), 'plus', () => this.#resizing.resize(windowId, 1), {
      disabled: !this.#resizing.canResize(windowId, 1),
    });
    painter.iconButton('__close', buttonAt(1), 'close', () => actions.closePanel(windowId));
  }
}
