/*
 * Lays out furniture as tiles in five columns, each with a picture and a name below it.
 * `gridHeight` and the drawing share `tileSize`, so the scrolling height matches what is drawn.
 * Tiles outside the visible area are skipped. A thumbnail that is not there yet is replaced by a
 * glyph, and `repaint` is handed on for when it arrives.
 */
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { localName } from '#rules/texts/local-name.ts';
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { thumbnailImage } from './thumbnails.ts';

interface GridActions {
  placingId: string | undefined;
  disabled: boolean;
  choose(assetId: string): void;
  /** A picture has arrived. */
  repaint(): void;
}

const COLUMNS = 5;
const GAP = 14;
/**
 * Kept free to the right of the last column.
 */
const SCROLLBAR = 20;
const NAME = { height: 70, lineHeight: 28, padding: 8 };
const PICTURE_INSET = 10;

function tileSize(width: number): { w: number; h: number } {
  // At a width of 936: (936 - 20 - 4 * 14) / 5 = 172, which makes a tile 172 wide and 242 high
  // with its name.
  const w = (width - SCROLLBAR - (COLUMNS - 1) * GAP) / COLUMNS;
  return { w, h: w + NAME.height };
}

export function gridHeight(count: number, width: number): number {
  // The last row has no gap below it. Twelve assets at a width of 936 make three rows: 3 * (242 +
  // 14) - 14 = 754.
  return Math.ceil(count / COLUMNS) * (tileSize(width).h + GAP) - GAP;
}

/** Draws the tiles that can be seen in `area`, the first of them at the height `top`. */
export function drawFurnitureGrid(
  painter: PanelPainter,
  area: Rect,
  top: number,
  assets: readonly CatalogAsset[],
  actions: GridActions,
): void {
  const { w, h } = tileSize(area.w);
  for (const [index, asset] of assets.entries()) {
    const x = area.x + (index % COLUMNS) * (w + GAP);
    const y = top + Math.floor(index / COLUMNS) * (h + GAP);
    // Index 7 is in the third column of the second row. A tile partly in view is drawn whole. One
    // fully outside gets no hit region and does not ask for its thumbnail.
    if (y + h > area.y && y < area.y + area.h) drawTile(painter, { x, y, w, h }, asset, actions);
  }
}

function drawTile(
  painter: PanelPainter,
  rect: Rect,
  asset: CatalogAsset,
  { placingId, disabled, choose, repaint }: GridActions,
): void {
  const press = () => choose(asset.id);
  // Registers the tile for pressing and also tells whether it is being pointed at.
  const isHovered = painter.hit(`asset:${asset.id}`, rect, press, { disabled, radius: 20 });
  const { surfaceRaised, surfaceHover, surfaceDown, accent, muted } = panelColours;
  // The line must not be cut off where the list begins.
  const inner = { x: rect.x + 1, y: rect.y + 1, w: rect.w - 2, h: rect.h - 2 };
  // The piece being placed keeps its accent line even when hovered.
  if (asset.id === placingId) painter.box(inner, surfaceDown, 20, accent);
  else painter.box(rect, isHovered ? surfaceHover : surfaceRaised, 20);

  const side = rect.w - 2 * PICTURE_INSET;
  const square = { x: rect.x + PICTURE_INSET, y: rect.y + PICTURE_INSET, w: side, h: side };
  const picture = asset.thumbnail ? thumbnailImage(asset.thumbnail, repaint) : null;
  if (picture) {
    // `drawImage` goes to the canvas directly, past the painter, so the square must first be
    // converted to the canvas's own coordinates.
    const { x, y, w, h } = painter.physical(square);
    painter.ctx.drawImage(picture, x, y, w, h);
  } else {
    const middle = { x: square.x + side / 2, y: square.y + side / 2 };
    drawGlyph(painter, 'build', middle.x, middle.y, side * 0.4, muted);
  }
  const x = rect.x + rect.w / 2;
  // The picture area is as high as the tile is wide, so the name starts there and fills the
  // remaining 70. Two lines of 28 fit into it.
  const line = { x, y: rect.y + rect.w, w: rect.w - 2 * NAME.padding, h: NAME.height };
  const style = { size: 22, align: 'center', lineHeight: NAME.lineHeight, maxLines: 2 } as const;
  painter.paragraph(localName(painter.rtl ? 'ar' : 'en', asset), line, style);
}
