/*
 * Builds the parts that panels share, such as buttons, rows, headers and placeholders, from the
 * shapes, texts and press regions of its base classes. A pressable part first records its region
 * with `hit`, whose answer helps to choose the colours, and then draws itself. Regions are kept in
 * drawing order and `hitAt` takes the last match, so a part drawn later wins the press. Positions
 * count from the leading edge, and the base classes mirror them for right-to-left panels.
 */
import { initials } from '#rules/texts/initials.ts';
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { GlyphName } from '#xr/panels/glyphs/glyph-strokes.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { BUTTON_LOOKS, type ButtonVariant } from './button-looks.ts';
import type { Rect } from './hit-region.ts';
import { TextPainter } from './text-painter.ts';

export interface IconButtonOptions {
  /**
   * When left out, `button` takes `secondary` and `iconButton` takes `ghost`.
   */
  variant?: ButtonVariant;
  disabled?: boolean;
  /** Of the text; of the glyph where there is no text. */
  size?: number;
}

export interface ButtonOptions extends IconButtonOptions {
  glyph?: GlyphName;
}

export interface HeaderOptions {
  subtitle?: string | undefined;
  onBack?: (() => void) | undefined;
  /**
   * Has no effect on a windowed panel, whose header gets no close button.
   */
  onClose?: (() => void) | undefined;
  /** Without the line below. */
  flush?: boolean;
}

/** What a panel draws itself with: the parts that all panels have in common. */
export class PanelPainter extends TextPainter {
  /** This and the other parts that can be pressed tell whether a pointer is on them. */
  button(
    id: string,
    rect: Rect,
    label: string,
    onPress?: () => void,
    options: ButtonOptions = {},
  ): boolean {
    const { variant = 'secondary', disabled = false, size = TYPE_SCALE.item } = options;
    const look = BUTTON_LOOKS[variant];
    const radius = rect.h / 2;
    const isHovered = this.hit(id, rect, onPress, { disabled, radius, tone: look.tone });
    // `hit` answers false for a disabled region, so a disabled button keeps its rest fill even
    // under a pointer.
    const isDown = isHovered && this.pressedId === id;
    // Only the drawn body shrinks; the region was recorded with the full rectangle, so the target
    // keeps its size while pressed.
    const inset = isDown ? 2 : 0;
    const body = {
      x: rect.x + inset,
      y: rect.y + inset,
      w: rect.w - 2 * inset,
      h: rect.h - 2 * inset,
    };
    const fill = look.fills[isDown ? 'down' : isHovered ? 'hovered' : 'rest'];

    this.ctx.save();
    // Multiplied, so that a fade already set on the canvas still counts; `restore` below ends it
    // before the next part is drawn.
    if (disabled) this.ctx.globalAlpha *= 0.4;
    const stroke = look.stroke && panelColours[look.stroke];
    this.box(body, fill ? panelColours[fill] : 'transparent', radius, stroke);
    const colour = look.ink ?? (disabled ? 'faint' : 'text');
    this.#buttonContent(rect, label, options.glyph, size, panelColours[colour]);
    this.ctx.restore();
    return isHovered;
  }

  iconButton(
    id: string,
    rect: Rect,
    glyph: GlyphName,
    onPress?: () => void,
    { size, ...options }: IconButtonOptions = {},
  ): boolean {
    // A button draws its glyph larger than its text.
    const glyphSize = size ?? Math.round(Math.min(rect.w, rect.h) * 0.4);
    // `button` multiplies by the same factor again: a 72 px square gives a glyph of 29, passed on
    // as about 25.2 and drawn at 29.
    return this.button(id, rect, '', onPress, {
      variant: 'ghost',
      ...options,
      glyph,
      size: glyphSize / GLYPH_TO_TEXT,
    });
  }

  /** Draw the row's content afterwards. */
  row(id: string, rect: Rect, onPress?: () => void, active = false): boolean {
    const isHovered = this.hit(id, rect, onPress, { radius: 20, disabled: !onPress });
    // The active fill wins over the hover fill, yet the result still tells whether the row is
    // hovered.
    if (active) this.box(rect, panelColours.accentSoft, 20);
    else if (isHovered) this.box(rect, panelColours.surfaceHover, 20);
    return isHovered;
  }

  /**
   * `x` is the circle's leading edge, but `y` is its middle.
   */
  avatar(name: string, x: number, y: number, r: number, fill: string = panelColours.accentSoft) {
    this.dot(x + r, y, r, fill);
    const size = r * 0.9;
    this.text(initials(name), x + r, y, { size, weight: 600, align: 'center' });
  }

  /** Gives its height. The whole strip carries the panel; its buttons lie on top. */
  header(title: string, { subtitle, onBack, onClose, flush }: HeaderOptions = {}): number {
    const height = subtitle ? 112 : 96;
    // Must be recorded before the buttons: after them, `hitAt` would find this strip first and
    // they could not be pressed.
    this.hit('__drag', { x: 0, y: 0, w: this.width, h: height }, undefined, { drag: true });
    if (onBack) {
      this.iconButton('__back', { x: 20, y: 12, w: 72, h: 72 }, 'back', onBack, { size: 32 });
    }
    const closes = onClose && !this.windowed;
    if (closes) {
      const corner = { x: this.width - 92, y: 12, w: 72, h: 72 };
      this.iconButton('__close', corner, 'close', onClose, { size: 30 });
    }

    const x = onBack ? 104 : 40;
    // On a panel 800 wide with both buttons this is 800 - 104 - 120 = 576, so the title ends 28
    // short of the close button.
    const maxWidth = this.width - x - (closes ? 120 : 40);
    this.text(title, x, subtitle ? 46 : 50, { size: TYPE_SCALE.title, weight: 700, maxWidth });
    if (subtitle) {
      const { muted: color } = panelColours;
      this.text(subtitle, x, 86, { size: TYPE_SCALE.caption, color, maxWidth });
    }
    if (!flush) this.divider(height);
    return height;
  }

  /** In the middle of the rectangle: nothing is there, or something failed. */
  state(
    rect: Rect,
    title: string,
    detail?: string,
    action?: { label: string; run: () => void },
    glyph?: GlyphName,
  ): void {
    // Adds up the steps by which `y` moves below, so both must change together: glyph, title and
    // action give 104 + 48 + 104 = 256. Content taller than the rectangle starts at its top and
    // runs out below.
    const height = (glyph ? 104 : 0) + 48 + (detail ? 44 : 0) + (action ? 104 : 0);
    const x = rect.x + rect.w / 2;
    let y = rect.y + Math.max(0, (rect.h - height) / 2);
    const { muted, surfaceRaised } = panelColours;
    const line = { align: 'center', maxWidth: rect.w - 40 } as const;
    if (glyph) {
      this.dot(x, y + 40, 40, surfaceRaised);
      drawGlyph(this, glyph, x, y + 40, 40, muted);
      y += 104;
    }
    this.text(title, x, y + 24, { ...line, size: TYPE_SCALE.item, weight: 600 });
    y += 48;
    if (detail) {
      this.text(detail, x, y + 22, { ...line, size: TYPE_SCALE.caption, color: muted });
      y += 44;
    }
    if (action) {
      const button = { x: x - 150, y: y + 32, w: 300, h: 72 };
      this.button('__state-action', button, action.label, action.run, { variant: 'primary' });
    }
  }

  /** Stands where rows will be once they are loaded. */
  skeleton(rect: Rect, rows = 5, rowHeight = 96): void {
    const { skeleton } = panelColours;
    const x = rect.x + 88;
    const widest = rect.w - 120;
    // The last row may stick out by up to 24: a height of 360 still holds four rows of 96, since
    // 384 <= 384.
    for (let row = 0; row < rows && (row + 1) * rowHeight <= rect.h + 24; row++) {
      const top = rect.y + row * rowHeight + 12;
      this.dot(rect.x + 32, top + 32, 32, skeleton);
      this.box({ x, y: top + 8, w: Math.min(440, widest), h: 22 }, skeleton, 11);
      // The second bars repeat the widths 280, 230 and 180, unless the rectangle is narrower.
      const second = Math.min(280 - (row % 3) * 50, widest);
      this.box({ x, y: top + 42, w: second, h: 18 }, skeleton, 9);
    }
  }

  #buttonContent(
    rect: Rect,
    label: string,
    glyph: GlyphName | undefined,
    size: number,
    color: string,
  ) {
    const glyphSize = Math.round(size * GLYPH_TO_TEXT);
    const glyphRoom = glyph ? glyphSize + (label ? 12 : 0) : 0;
    const labelWidth = label ? this.measure(label, { size, weight: 600 }) : 0;
    const room = rect.w - 24;
    // Centres glyph and label as one block. In a 200 wide button at size 28, a label of 80 makes
    // 32 + 12 + 80 = 124, so the block starts 38 in. Longer content starts 12 in, and the label is
    // cut.
    const start = rect.x + (rect.w - Math.min(room, glyphRoom + labelWidth)) / 2;
    const middle = rect.y + rect.h / 2;
    if (glyph) drawGlyph(this, glyph, start + glyphSize / 2, middle, glyphSize, color);
    if (!label) return;
    const maxWidth = room - glyphRoom;
    const style = { size, weight: 600, color, maxWidth, strict: true };
    this.text(label, start + glyphRoom, middle, style);
  }
}

/**
 * Methods read this only when they are called, after the module has run, so it may stand below the
 * class.
 */
const GLYPH_TO_TEXT = 1.15;
