/*
 * Draws the keys of the VR keyboard and ties each one to the action it has on the keyboard panel.
 * The rows of the current layout and the fixed last row become `Key` objects, which `drawRow`
 * spreads over the width and `drawKey` paints and makes pressable. Nothing is kept here between
 * two drawings: layout, shift and kind are read from the panel, and a press writes to the panel
 * and marks it dirty.
 */
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { GlyphName } from '#xr/panels/glyphs/glyph-strokes.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { KEYBOARD_LAYOUTS, type KeyboardLayout, runsRightToLeft } from './keyboard-layouts.ts';
import type { XrKeyboardPanel } from './keyboard-panel.ts';

interface Key {
  id: string;
  /** The space key takes what the others leave. */
  width?: number;
  label?: string;
  glyph?: GlyphName;
  variant?: 'active' | 'primary' | 'ghost';
  press(): void;
}

const GAP = 10;
const HIGHEST_KEY = 94;
const LEAST_SPACE = 64;
const ROWS_TOP = 192;
const LAST_ROW = { top: 650, height: 80 };

export function drawKeys(painter: PanelPainter, context: PanelContext, keyboard: XrKeyboardPanel) {
  // `type()` and `erase()` change the text without marking the panel dirty, so each press has to
  // come through this wrapper. The mark follows the press, when the new state is in place.
  const pressed = (press: () => void) => () => {
    press();
    context.actions.haptic(0.15);
    keyboard.dirty = true;
  };
  const rows = KEYBOARD_LAYOUTS[keyboard.layout];
  // Eleven keys with ten gaps of 10 fit between margins of 40: at a width of 1000 a key is 820 /
  // 11, about 74.5 wide, and the full row takes 920.
  const width = Math.min(100, (keyboard.width - 180) / 11);
  const room = LAST_ROW.top - ROWS_TOP;
  // The room is 458 high. Four rows would allow 104.5 each and are held to 94, starting at 213;
  // five rows get 81.6 and fill the room from 192.
  const height = Math.min(HIGHEST_KEY, room / rows.length - GAP);
  // The last row keeps its place, so that its keys stay under the pointer that switches layouts.
  const top = ROWS_TOP + (room - rows.length * (height + GAP)) / 2;

  for (const [index, characters] of rows.entries()) {
    const keys = characters.map(
      (character): Key => ({
        id: `key:${character}`,
        width,
        label: keyboard.shift ? character.toUpperCase() : character,
        press: pressed(() => keyboard.type(character)),
      }),
    );
    // A row is turned round when its script and the panel run in different directions. Digits in
    // an Arabic panel are reversed here and so still read from left to right. `reverse()` works in
    // place, but on the fresh array from `map`, not on the shared layout.
    const isMirrored = runsRightToLeft(keyboard.layout, index) !== painter.rtl;
    drawRow(painter, isMirrored ? keys.reverse() : keys, top + index * (height + GAP), height);
  }

  const last = lastRow(context, keyboard).map((key) => ({ ...key, press: pressed(key.press) }));
  drawRow(painter, last, LAST_ROW.top, LAST_ROW.height);
}

function lastRow({ t }: PanelContext, keyboard: XrKeyboardPanel): Key[] {
  const { kind, layout, shift } = keyboard;
  const switchTo = (next: KeyboardLayout) => () => {
    keyboard.layout = next;
  };
  const language: Key =
    layout === 'ar'
      ? { id: 'language', width: 96, label: 'EN', press: switchTo('en') }
      : { id: 'language', width: 96, label: 'ع', press: switchTo('ar') };
  // Kinds other than text get this key in place of the language key, and the way back from the
  // symbols leads to the Latin letters.
  const symbols: Key =
    layout === 'sym'
      ? { id: 'symbols', width: 96, label: 'abc', press: switchTo('en') }
      : { id: 'symbols', width: 96, label: '#+=', press: switchTo('sym') };
  const typing = (text: string, width: number): Key => ({
    id: `key:${text}`,
    width,
    label: text,
    press: () => keyboard.type(text),
  });
  const shiftKey: Key = {
    id: 'shift',
    width: 96,
    glyph: 'shift',
    ...(shift && { variant: 'active' }),
    press() {
      // The new value comes from the state at the time of drawing, so a second press switches back
      // only after the keys were drawn again.
      keyboard.shift = !shift;
    },
  };
  return [
    kind === 'text' ? language : symbols,
    ...(kind === 'email' ? [typing('@', 80), typing('.com', 100)] : []),
    ...(layout === 'en' ? [shiftKey] : []),
    { id: 'space', press: () => keyboard.type(' ') },
    { id: 'backspace', width: 110, glyph: 'backspace', press: () => keyboard.erase() },
    {
      id: 'cancel',
      width: 140,
      label: t('cancel'),
      variant: 'ghost',
      press: () => keyboard.cancel(),
    },
    {
      id: 'done',
      width: 150,
      label: t('done'),
      variant: 'primary',
      press: () => keyboard.finish(true),
    },
  ];
}

function drawRow(painter: PanelPainter, keys: readonly Key[], y: number, h: number): void {
  const gaps = GAP * (keys.length - 1);
  // A key without a width counts as 0 here and gets the remainder below. For plain text in the
  // English layout, 592 of keys and 50 of gaps leave 1000 - 80 - 642 = 278 for the space key. An
  // e-mail address adds two keys, which leaves 78.
  const taken = keys.reduce((sum, { width = 0 }) => sum + width, gaps);
  const space = Math.max(LEAST_SPACE, painter.width - 80 - taken);
  const widths = keys.map(({ width = space }) => width);
  const total = widths.reduce((sum, width) => sum + width, gaps);
  let x = (painter.width - total) / 2;
  for (const [index, key] of keys.entries()) {
    const w = widths[index] ?? 0;
    drawKey(painter, key, { x, y, w, h });
    x += w + GAP;
  }
}

function drawKey(
  painter: PanelPainter,
  { id, label = '', glyph, variant, press }: Key,
  rect: { x: number; y: number; w: number; h: number },
): void {
  // These two variants are left to the painter's own button, which gets the press as well; the
  // other keys register their hit area themselves.
  if (variant === 'primary' || variant === 'ghost') {
    painter.button(id, rect, label, press, { variant });
    return;
  }
  const { surfaceRaised, accentSoft, accent, edge, text } = panelColours;
  const isOn = variant === 'active';
  painter.hit(id, rect, press, { radius: 18 });
  painter.box(rect, isOn ? accentSoft : surfaceRaised, 18, isOn ? accent : edge);
  const [x, y] = [rect.x + rect.w / 2, rect.y + rect.h / 2];
  if (glyph) drawGlyph(painter, glyph, x, y, 36, text);
  painter.text(label, x, y, { size: 32, weight: 500, align: 'center' });
}
