/*
 * Draws the panel with the address and code that the wearer enters on another device. It holds
 * plain fields that others write from outside: show-codes.ts sets status, code, url and remaining
 * together with the dirty flag. Each draw reads those fields afresh, and status decides whether
 * the box shows the code or a message. The buttons hand presses back through onNewCode and
 * onEmail.
 */
import { formatNumber } from '#xr/panels/formats.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';

type Status = 'starting' | 'pending' | 'expired' | 'denied' | 'error';

const CODE_FONT = '700 104px "Velkari XR", monospace';

/** The code that signs this headset in from another device. */
export class PairingPanel extends XrPanel {
  readonly id = 'pairing';
  override readonly width = 1100;
  override readonly height = 760;
  code = '';
  /** Where to enter it. */
  url = '';
  status: Status = 'starting';
  /** Seconds that the code has left. */
  remaining = 0;
  error: string | null = null;
  onNewCode: () => void = () => undefined;
  onEmail: (() => void) | undefined;

  override draw(painter: PanelPainter, context: PanelContext): void {
    const { t } = context;
    const { width } = this;
    const { muted, accentText } = panelColours;
    const line = { align: 'center', maxWidth: width - 80 } as const;
    painter.background();
    painter.hit('__drag', { x: 0, y: 0, w: width, h: 100 }, undefined, { drag: true });
    painter.text(t('pairTitle'), width / 2, 74, { ...line, size: 40, weight: 700 });
    painter.text(t('pairStep1'), width / 2, 146, { ...line, color: muted });
    // The scheme is left out, as the wearer has to type this by hand.
    const address = this.url.replace(/^https?:\/\//, '');
    painter.text(address, width / 2, 200, { ...line, size: 34, weight: 700, color: accentText });
    painter.text(t('pairStep2'), width / 2, 254, { ...line, color: muted });
    this.#drawCode(painter, context, { x: 40, y: 294, w: width - 80, h: 190 });
    if (this.status === 'pending') this.#drawWaiting(painter, context);
    this.#drawButtons(painter, context);
  }

  #drawCode(painter: PanelPainter, context: PanelContext, box: Rect): void {
    const { well, accent, text } = panelColours;
    painter.box(box, well, 30, accent);
    const [x, y] = [box.x + box.w / 2, box.y + box.h / 2];
    // An ended code disappears from the panel even though the code field still holds it.
    if (this.status !== 'pending') {
      const style = { size: 32, weight: 600, align: 'center', maxWidth: box.w - 40 } as const;
      painter.text(this.#message(context), x, y, style);
      return;
    }
    // Drawn by hand: it reads from the left in every language, and is never shortened.
    const { ctx } = painter;
    ctx.font = CODE_FONT;
    ctx.fillStyle = text;
    ctx.textAlign = 'center';
    ctx.textBaseline = 'middle';
    ctx.direction = 'ltr';
    // Spreading splits by character, so 'AB12' is drawn as 'A B 1 2'.
    ctx.fillText([...this.code].join(' '), x, y);
  }

  #message({ t }: PanelContext): string {
    if (this.status === 'expired') return t('pairExpired');
    if (this.status === 'denied') return t('pairDenied');
    // Only null falls back to the general text. The last return covers 'starting', since draw()
    // asks for no message while pending.
    if (this.status === 'error') return this.error ?? t('error');
    return t('loading');
  }

  #drawWaiting(painter: PanelPainter, { t }: PanelContext): void {
    // With 125.7 seconds left, minutes are 2 and seconds 5, padded to give 2:05.
    const minutes = formatNumber(Math.floor(this.remaining / 60));
    const seconds = String(Math.floor(this.remaining % 60)).padStart(2, '0');
    const text = `${t('pairWaiting')}  ${minutes}:${seconds}`;
    const size = 26;
    // Centres dot and text as one group, with 32 kept for the dot and its gap. A text 400 wide
    // starts the group at (1100 - 400 - 32) / 2 = 334, and the text runs from 366 to 766, which
    // leaves 334 on the right too.
    const start = (this.width - painter.measure(text, { size }) - 32) / 2;
    painter.dot(start + 9, 536, 9, panelColours.warning);
    painter.text(text, start + 32, 536, { size });
  }

  #drawButtons(painter: PanelPainter, { t }: PanelContext): void {
    const row = { y: this.height - 128, h: 80 };
    // The arrow function looks up onNewCode at the press, because show-codes.ts replaces that
    // handler for each code it follows.
    painter.button('newcode', { x: 40, w: 300, ...row }, t('pairNewCode'), () => this.onNewCode());
    const { onEmail } = this;
    if (!onEmail) return;
    // Fills the row beside the first button, which ends at 340: from 360 to 1060, leaving the same
    // margin of 40 on the right.
    const rest = { x: 360, w: this.width - 400, ...row };
    painter.button('email', rest, t('emailSignIn'), onEmail, { variant: 'primary' });
  }
}
