/*
 * Paints the keyboard's input area from the state of the keyboard panel: drag strip, title, text
 * box and, for passwords, a button that switches between bullets and plain text. A text too long
 * for the box is cut at its start, so that the caret stays in sight.
 */
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { isRtlText } from '#xr/panels/painter/text-rules.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';
import type { XrKeyboardPanel } from './keyboard-panel.ts';

const BOX = { x: 40, y: 88, w: 920, h: 84 };
const REVEAL_WIDTH = 150;
const STYLE = { size: 34, weight: 500 };
/** At that side of its room where the text before it ends. */
const caretAfter = (text: string) => (isRtlText(text) ? '▕' : '▏');

/** What is being typed, below the strip that carries the keyboard away. */
export function drawInput(painter: PanelPainter, { t }: PanelContext, keyboard: XrKeyboardPanel) {
  const { width, title, kind, reveal } = keyboard;
  const { scroll, muted: color, well, line } = panelColours;
  painter.hit('__drag', { x: 0, y: 0, w: width, h: 76 }, undefined, { drag: true });
  painter.box({ x: width / 2 - 40, y: 16, w: 80, h: 6 }, scroll, 3);
  painter.text(title, BOX.x, 54, { size: 24, color, maxWidth: BOX.w });

  painter.box(BOX, well, 20, line);
  const isPassword = kind === 'password';
  const room = BOX.w - (isPassword ? REVEAL_WIDTH : 0);
  painter.text(shownEnd(painter, keyboard, room), BOX.x + 28, BOX.y + BOX.h / 2, STYLE);
  if (!isPassword) return;
  const button = { x: BOX.x + room, y: BOX.y + 8, w: REVEAL_WIDTH - 8, h: BOX.h - 16 };
  const label = t(reveal ? 'hidePassword' : 'showPassword');
  painter.button('reveal', button, label, () => toggleReveal(keyboard), {
    variant: 'ghost',
    size: 24,
  });
}

function toggleReveal(keyboard: XrKeyboardPanel): void {
  keyboard.reveal = !keyboard.reveal;
  keyboard.dirty = true;
}

/** A long text shows its end, where the caret is. */
function shownEnd(painter: PanelPainter, keyboard: XrKeyboardPanel, room: number): string {
  const { value, kind, reveal } = keyboard;
  const isHidden = kind === 'password' && !reveal;
  // With `u` and `s` the dot matches whole code points, line breaks included, so a simple emoji
  // becomes one bullet and not two.
  const shown = isHidden ? value.replace(/./gsu, '•') : value;
  const characters = [...shown, caretAfter(shown)];
  const text = characters.join('');
  const width = painter.measure(text, STYLE);
  if (width <= room - 60) return text;
  // Estimated from the average width: 100 characters, 1680 wide in a room of 920, keep floor(100 ×
  // 840 / 1680) = 50, the caret among them. The 80 leave space for the indent and the ellipsis.
  const kept = Math.floor((characters.length * (room - 80)) / width);
  return `…${characters.slice(-kept).join('')}`;
}
