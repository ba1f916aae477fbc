/*
 * Draws a row of equal segments in a rounded well and registers a press region for each. It keeps
 * no state: the caller passes the selected value, learns of a press through `onSelect`, and must
 * draw again to show the new choice.
 */
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { panelColours } from '#xr/panels/theme.ts';

export interface SegmentedOption<Value> {
  value: Value;
  label: string;
}

/** One choice out of a few, side by side in a well. */
export function drawSegmented<Value extends string | number | boolean | null>(
  painter: PanelPainter,
  idPrefix: string,
  rect: Rect,
  options: readonly SegmentedOption<Value>[],
  selected: Value,
  onSelect: (value: Value) => void,
): void {
  const { well, edge, accent, accentSoft, text, muted } = panelColours;
  painter.box(rect, well, rect.h / 2, edge);
  const width = rect.w / options.length;
  for (const [index, { value, label }] of options.entries()) {
    // Inset by 4 on each side. Three options in a well 520 wide get about 173 each, of which 165
    // is the segment.
    const segment = { x: rect.x + index * width + 4, y: rect.y + 4, w: width - 8, h: rect.h - 8 };
    const radius = segment.h / 2;
    const isSelected = value === selected;
    // The value is part of the id, so values must differ as text too. The selected segment can be
    // pressed as well and reports its value again.
    painter.hit(`${idPrefix}:${value}`, segment, () => onSelect(value), { radius });
    if (isSelected) painter.box(segment, accentSoft, radius, accent);
    painter.text(label, segment.x + segment.w / 2, segment.y + radius, {
      size: 24,
      weight: isSelected ? 600 : 500,
      color: isSelected ? text : muted,
      align: 'center',
      maxWidth: segment.w - 16,
      strict: true,
    });
  }
}
