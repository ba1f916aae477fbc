/*
 * Draws a row of tabs, each with a label and, if given, a glyph and a count. A first pass measures
 * what each tab would like, one factor then scales them all, and a second pass registers and draws
 * them from left to right. `drawTab` centres the content within the width it was given, using the
 * same room for glyph and count as the measuring did. The caller owns the selection and adds the
 * returned height to its own position.
 */
import { formatNumber } from '#xr/panels/formats.ts';
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { GlyphName } from '#xr/panels/glyphs/glyph-strokes.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { panelColours } from '#xr/panels/theme.ts';

export interface PanelTab<Value extends string> {
  value: Value;
  label: string;
  glyph?: GlyphName;
  count?: number | undefined;
}

const HEIGHT = 64;
const GAP = 4;
const NARROWEST = 96;
const GLYPH_ROOM = 40;
const COUNT_TEXT = { size: 22, weight: 700 };

/** Gives the height used. Few tabs grow a little; many shrink until they fit. */
export function drawTabs<Value extends string>(
  painter: PanelPainter,
  idPrefix: string,
  y: number,
  tabs: readonly PanelTab<Value>[],
  selected: Value,
  onSelect: (value: Value) => void,
  { x = 32, w = painter.width - 2 * x }: { x?: number; w?: number } = {},
): number {
  const natural = tabs.map((tab) => {
    // Measured in the bolder weight even when not selected, so tabs keep their widths when the
    // selection moves.
    const label = painter.measure(tab.label, { size: 26, weight: 600 });
    return label + 48 + (tab.glyph ? GLYPH_ROOM : 0) + countRoom(painter, tab);
  });
  const sum = natural.reduce((total, width) => total + width, 0);
  // Tabs that want 200 and 300 get 250 and 375 in a width of 1000, since growth stops at 1.25. In
  // a width of 400 the factor is 0.8, which gives 160 and 240.
  const stretch = Math.min(1.25, w / sum);

  let start = x;
  for (const [index, tab] of tabs.entries()) {
    // The lower limit applies after scaling: a tab scaled down to 80 still gets 96.
    const width = Math.max(NARROWEST, (natural[index] ?? 0) * stretch);
    const rect = { x: start, y, w: width, h: HEIGHT };
    painter.hit(`${idPrefix}:${tab.value}`, rect, () => onSelect(tab.value), { radius: 16 });
    drawTab(painter, rect, tab, tab.value === selected);
    start += width + GAP;
  }
  painter.divider(y + HEIGHT + 2);
  // The 4 makes room for the divider, which lies 2 below the tabs.
  return HEIGHT + 4;
}

function drawTab(painter: PanelPainter, rect: Rect, tab: PanelTab<string>, isSelected: boolean) {
  const { accent, accentSoft, text, muted } = panelColours;
  if (isSelected) {
    painter.box(rect, accentSoft, 16);
    painter.box({ x: rect.x + 20, y: rect.y + 60, w: rect.w - 40, h: 4 }, accent, 2);
  }
  const glyphRoom = tab.glyph ? GLYPH_ROOM : 0;
  const badgeRoom = countRoom(painter, tab);
  const style = { size: 26, weight: isSelected ? 600 : 500 };
  // What is left for the label after 16 on either side, the glyph and the count. The label alone
  // gives way when a tab is narrow.
  const room = rect.w - 32 - badgeRoom - glyphRoom;
  const labelWidth = Math.min(painter.measure(tab.label, style), room);
  // Centres glyph, label and count as one group. In a tab 250 wide with a label of 100, a glyph
  // room of 40 and a count room of 60, it starts 25 from the left.
  const start = rect.x + (rect.w - labelWidth - badgeRoom - glyphRoom) / 2;
  const middle = rect.y + HEIGHT / 2;
  const color = isSelected ? text : muted;
  if (tab.glyph) drawGlyph(painter, tab.glyph, start + 14, middle, 28, color);
  const label = { ...style, color, maxWidth: labelWidth, strict: true };
  painter.text(tab.label, start + glyphRoom, middle, label);
  if (!tab.count) return;
  const pill = { x: start + glyphRoom + labelWidth + 10, y: middle - 16, w: badgeRoom - 8, h: 32 };
  drawCount(painter, pill, tab.count, isSelected);
}

function drawCount(painter: PanelPainter, pill: Rect, count: number, isSelected: boolean): void {
  const { accent, surfaceRaised, surfaceBottom, text } = panelColours;
  painter.box(pill, isSelected ? accent : surfaceRaised, 16);
  painter.text(formatNumber(count), pill.x + pill.w / 2, pill.y + pill.h / 2, {
    ...COUNT_TEXT,
    align: 'center',
    color: isSelected ? surfaceBottom : text,
  });
}

/**
 * Zero takes no room, in line with `drawTab`, which draws no pill for it. Text and style must be
 * those of `drawCount`, or the pill would not fit its number.
 */
function countRoom(painter: PanelPainter, { count }: PanelTab<string>): number {
  return count ? painter.measure(formatNumber(count), COUNT_TEXT) + 30 : 0;
}
