import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { panelColours } from '#xr/panels/theme.ts';

/** How the last thing went that the wearer did in a panel. */
export interface Outcome {
  text: string;
  isError?: true;
}

/** On one line, from there to the end of the panel. */
export function drawOutcome(
  painter: PanelPainter,
  { text, isError }: Outcome,
  { x, y }: { x: number; y: number },
): void {
  const color = isError ? panelColours.danger : panelColours.success;
  const maxWidth = painter.width - x - 40;
  painter.text(text, x, y, { size: TYPE_SCALE.caption, weight: 600, color, maxWidth });
}
