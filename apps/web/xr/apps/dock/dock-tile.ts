/*
 * Draws one tile of the dock and registers its press area. The tile's data says what to show, and
 * optional parts are left out when their value is missing. Layers go from back to front: fill,
 * ring, then glyph, dot, label and badge.
 */
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { GlyphName } from '#xr/panels/glyphs/glyph-strokes.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { drawCountBadge } from '#xr/panels/widgets/badges.ts';

export interface DockTile {
  id: string;
  glyph: GlyphName;
  label: string;
  /**
   * Handed over without its tile, so it must not use `this`.
   */
  press(): void;
  fill?: string | undefined;
  color?: string | undefined;
  /** Below the glyph: something of it is open. */
  hasDot?: boolean;
  count?: number;
  /** Around the tile. */
  ring?: string | undefined;
}

const RADIUS = 24;
const GLYPH_SIZE = 46;
const LABEL_STYLE = { size: 18, weight: 600, align: 'center' } as const;

export function drawDockTile(painter: PanelPainter, tile: DockTile, rect: Rect): void {
  // The default also covers a colour passed as undefined, as the exit tile does while it is not
  // armed.
  const { fill, color = panelColours.text, ring } = tile;
  painter.hit(tile.id, rect, tile.press, { radius: RADIUS });
  if (fill) painter.box(rect, fill, RADIUS);
  if (ring) {
    // Inset by 4 with a radius smaller by 4, so the ring's corners run parallel to those of the
    // fill.
    const inside = { x: rect.x + 4, y: rect.y + 4, w: rect.w - 8, h: rect.h - 8 };
    painter.box(inside, 'transparent', RADIUS - 4, ring);
  }
  const middle = rect.x + rect.w / 2;
  drawGlyph(painter, tile.glyph, middle, rect.y + 54, GLYPH_SIZE, color);
  if (tile.hasDot) painter.dot(middle, rect.y + 92, 4, panelColours.accent);
  painter.text(tile.label, middle, rect.y + 118, { ...LABEL_STYLE, color, maxWidth: rect.w - 4 });
  drawCountBadge(painter, rect.x + rect.w - 44, rect.y + 24, tile.count);
}
