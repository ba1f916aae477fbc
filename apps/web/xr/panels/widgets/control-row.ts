/*
 * Lists the controls of controllers and hands, and draws one of them as a row with its cap on the
 * left and its meaning on the right. The lists hold text keys and not texts, so translation
 * happens at each drawing. `round` decides how a cap is read: a round one is a letter drawn as it
 * stands, any other is a key to translate.
 */
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';

/** A button of the controller, or a gesture, and what it does. */
export type ControlItem =
  | { round?: false; cap: XrTextKey; text: XrTextKey }
  /** The letter on the button, the same in every language. */
  | { round: true; cap: 'A' | 'B' | 'X' | 'Y'; text: XrTextKey };

export const CONTROLLER_CONTROLS: readonly ControlItem[] = [
  { cap: 'ctlCapTrigger', text: 'ctlSelect' },
  { cap: 'ctlCapGrip', text: 'ctlGrab' },
  { cap: 'A', text: 'ctlInteract', round: true },
  { cap: 'B', text: 'ctlBack', round: true },
  { cap: 'X', text: 'ctlMic', round: true },
  { cap: 'Y', text: 'ctlDock', round: true },
  { cap: 'ctlCapLStick', text: 'ctlWalk' },
  { cap: 'ctlCapRStick', text: 'ctlTurn' },
  { cap: 'ctlCapLClick', text: 'ctlView' },
  { cap: 'ctlCapRClick', text: 'ctlRecenter' },
];

export const HAND_CONTROLS: readonly ControlItem[] = [
  { cap: 'ctlCapPinch', text: 'ctlHandSelect' },
  { cap: 'ctlCapPinchDrag', text: 'ctlHandDrag' },
  { cap: 'ctlCapPalm', text: 'ctlHandDock' },
];

/**
 * Narrower than `TEXT_START` by 16, so even the widest cap leaves a gap before the text, and the
 * texts of all rows line up.
 */
const WIDEST_CAP = 236;
const TEXT_START = 252;

/** Its middle is at `y`. */
export function drawControlRow(
  painter: PanelPainter,
  { t }: Pick<PanelContext, 't'>,
  item: ControlItem,
  x: number,
  y: number,
  width: number,
): void {
  const { surfaceRaised, edge } = panelColours;
  if (item.round) {
    painter.box({ x, y: y - 26, w: 52, h: 52 }, surfaceRaised, 26, edge);
    painter.text(item.cap, x + 26, y, { size: 24, weight: 700, align: 'center' });
  } else {
    const style = { size: 22, weight: 600, align: 'center', strict: true } as const;
    const cap = t(item.cap);
    // The cap grows with its translation up to the limit. A text 100 wide gives a cap of 132; one
    // 300 wide would give 332 and is held at 236, with 220 left for the text.
    const w = Math.min(WIDEST_CAP, painter.measure(cap, style) + 32);
    painter.box({ x, y: y - 22, w, h: 44 }, surfaceRaised, 22, edge);
    painter.text(cap, x + w / 2, y, { ...style, maxWidth: w - 16 });
  }
  painter.text(t(item.text), x + TEXT_START, y, { size: 24, maxWidth: width - TEXT_START });
}
