/*
 * Draws one tile: a box that can be pressed, a glyph, a label below it and perhaps a count in the
 * corner. The press region comes first because its answer, whether the tile is hovered, decides
 * the colour of the box painted next.
 */
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { GlyphName } from '#xr/panels/glyphs/glyph-strokes.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { drawCountBadge } from './badges.ts';

export interface TileOptions {
  disabled?: boolean;
  active?: boolean;
  compact?: boolean;
  badge?: number | undefined;
}

/**
 * Rises are measured upwards: the glyph's from the middle of the tile, the label's from its lower
 * edge. In a full tile 172 high, the glyph's middle is at 64 and the label's at 134.
 */
const FULL = { glyph: 52, glyphRise: 22, labelRise: 38, text: 26 };
const COMPACT = { glyph: 40, glyphRise: 18, labelRise: 28, text: 23 };

/** An app's door: its glyph above its name. */
export function drawTile(
  painter: PanelPainter,
  id: string,
  rect: Rect,
  glyph: GlyphName,
  label: string,
  onPress: () => void,
  { disabled = false, active = false, compact = false, badge }: TileOptions = {},
): void {
  const { accent, accentSoft, edge, surfaceHover, surfaceRaised, text, faint } = panelColours;
  const isHovered = painter.hit(id, rect, disabled ? undefined : onPress, { radius: 24, disabled });
  const rest = isHovered ? surfaceHover : surfaceRaised;
  // Being active wins over being hovered, so an active tile does not change under the pointer.
  painter.box(rect, active ? accentSoft : rest, 24, active ? accent : edge);

  const size = compact ? COMPACT : FULL;
  const color = disabled ? faint : text;
  const x = rect.x + rect.w / 2;
  drawGlyph(painter, glyph, x, rect.y + rect.h / 2 - size.glyphRise, size.glyph, color);
  painter.text(label, x, rect.y + rect.h - size.labelRise, {
    size: size.text,
    weight: 600,
    color,
    align: 'center',
    maxWidth: rect.w - 20,
    strict: true,
  });
  drawCountBadge(painter, rect.x + rect.w - 62, rect.y + 32, badge);
}
