/*
 * Paints one named glyph onto a canvas by moving the 24-unit grid to the wanted place and size,
 * then drawing its strokes in grid units. The canvas state is saved first and restored at the end,
 * so nothing leaks to the next drawing.
 */
import { clamp } from '#rules/office/geometry/plane.ts';
import { GLYPHS, type GlyphName, type GlyphStroke, MIRRORED_GLYPHS } from './glyph-strokes.ts';

/** The little that a glyph needs of a painter. */
export interface GlyphGround {
  readonly ctx: CanvasRenderingContext2D;
  readonly width: number;
  readonly rtl: boolean;
}

const GRID = 24;

/** Centred on the point, `size` canvas pixels across. Its x counts from the leading edge. */
export function drawGlyph(
  { ctx, width, rtl }: GlyphGround,
  name: GlyphName,
  x: number,
  y: number,
  size: number,
  colour: string,
): void {
  const unit = size / GRID;
  const flip = rtl && MIRRORED_GLYPHS.has(name) ? -1 : 1;
  ctx.save();
  ctx.translate(rtl ? width - x : x, y);
  ctx.scale(unit * flip, unit);
  // Moves the middle of the grid, 12 and 12, onto the point, so that the flip above mirrors a
  // glyph in place.
  ctx.translate(-GRID / 2, -GRID / 2);
  // Clamped in canvas pixels, then divided by the unit because the scale multiplies it again. At
  // size 24 the 1.6 becomes 2.5 pixels; at 48 it is 3.2 pixels, or 1.6 grid units.
  ctx.lineWidth = clamp(1.6 * unit, 2.5, 3.2) / unit;
  ctx.lineCap = 'round';
  ctx.lineJoin = 'round';
  ctx.strokeStyle = colour;
  ctx.fillStyle = colour;
  for (const stroke of GLYPHS[name]) drawStroke(ctx, stroke);
  ctx.restore();
}

function drawStroke(ctx: CanvasRenderingContext2D, stroke: GlyphStroke): void {
  ctx.beginPath();
  switch (stroke.kind) {
    case 'line':
      // Points come in pairs. The first lineTo of a fresh path only sets the starting point.
      for (let at = 0; at < stroke.points.length; at += 2) {
        ctx.lineTo(stroke.points[at] ?? 0, stroke.points[at + 1] ?? 0);
      }
      break;
    case 'frame':
      ctx.rect(stroke.x, stroke.y, stroke.w, stroke.h);
      break;
    default:
      ctx.arc(stroke.x, stroke.y, stroke.r, stroke.from, stroke.to);
  }
  if (stroke.kind === 'disc') ctx.fill();
  else ctx.stroke();
}
