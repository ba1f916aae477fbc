/*
 * Paints a stone floor and an oak floor on a 2D canvas. Each painter starts from the same seed, so
 * neither picture depends on the other. Within a picture all helpers take their numbers from one
 * shared `draw`, so a call added or moved changes everything painted after it. For oak, `paintOak`
 * measures out the planks row by row, `drawPlank` settles how one looks and `paintPlank` puts it
 * on the canvas.
 */
import { FLOOR_PICTURES } from '#rules/office/catalogue/surface-pictures.ts';
import type { Pen } from '#world/scene/painting/canvas-texture.ts';
import { type Draw, seededDraws } from '#world/scene/painting/random.ts';
import { fillAll, fillArea, type Point, strokeLine } from '#world/scene/painting/strokes.ts';

export const SIZE_PX = 1024;
const SEED = 7;
const PLANK_WIDTH_M = 0.2;
const OAK_RGB = [218, 192, 156];
const GRAIN_CURVES = 26;

export const FLOOR_PAINTERS: Record<keyof typeof FLOOR_PICTURES, (pen: Pen) => void> = {
  stone: (pen) => paintStone(pen, seededDraws(SEED)),
  oak: (pen) => paintOak(pen, seededDraws(SEED)),
};

function paintStone(pen: Pen, draw: Draw): void {
  fillAll(pen, '#f1ece3');
  for (let blotch = 0; blotch < 60; blotch++) paintBlotch(pen, draw);
  for (let vein = 0; vein < 4; vein++) paintVein(pen, draw);
  // The lines at 0 and SIZE_PX lose half their width outside the canvas; where two copies meet,
  // the halves make one full joint.
  for (const at of [0, SIZE_PX / 2, SIZE_PX]) {
    strokeLine(pen, 'rgba(176,166,150,0.55)', 2, [
      [at, 0],
      [at, SIZE_PX],
    ]);
    strokeLine(pen, 'rgba(176,166,150,0.55)', 2, [
      [0, at],
      [SIZE_PX, at],
    ]);
  }
}

function paintBlotch(pen: Pen, draw: Draw): void {
  const x = draw() * SIZE_PX;
  const y = draw() * SIZE_PX;
  const radius = 60 + 120 * draw();
  const [rgb, alpha] = draw() > 0.5 ? ['228,216,198', 0.035] : ['252,249,243', 0.045];
  const fade = pen.createRadialGradient(x, y, 0, x, y, radius);
  fade.addColorStop(0, `rgba(${rgb},${alpha})`);
  fade.addColorStop(1, `rgba(${rgb},0)`);
  fillArea(pen, fade, [x - radius, y - radius, 2 * radius, 2 * radius]);
}

function paintVein(pen: Pen, draw: Draw): void {
  let x = draw() * SIZE_PX;
  let y = draw() * SIZE_PX;
  const points: Point[] = [[x, y]];
  for (let step = 0; step < 14; step++) {
    // A step goes 12 pixels to the right on average, so a vein drifts some 170 pixels over its 14
    // steps, while its height only wavers.
    x += (draw() - 0.3) * 60;
    y += (draw() - 0.5) * 40;
    points.push([x, y]);
  }
  strokeLine(pen, 'rgba(196,184,166,0.08)', 1, points);
}

/**
 * Measured in canvas pixels. The left edge is not kept here, because the same plank is painted at
 * two of them.
 */
interface Plank {
  top: number;
  length: number;
  width: number;
  colour: string;
  grain: GrainCurve[];
}

/**
 * The bends are offsets from `y`: the first two pull the curve on its way, the last is where it
 * ends.
 */
interface GrainCurve {
  y: number;
  colour: string;
  width: number;
  bends: readonly [number, number, number];
}

function paintOak(pen: Pen, draw: Draw): void {
  const pxPerMetre = SIZE_PX / FLOOR_PICTURES.oak.metres;
  // Only a whole number of rows lets the picture repeat downwards, so the width gives way. A
  // picture of 1.25 metres would have room for 6.25 planks; it gets 6, each about 0.208 metres
  // wide.
  const rows = Math.round(SIZE_PX / (PLANK_WIDTH_M * pxPerMetre));
  const width = SIZE_PX / rows;
  for (let row = 0; row < rows; row++) {
    const top = row * width;
    // A row starts anywhere and covers exactly one canvas width, so its last plank ends where its
    // first begins again.
    let x = draw() * SIZE_PX;
    const end = x + SIZE_PX;
    while (x < end) {
      const length = Math.min((1.1 + 0.9 * draw()) * pxPerMetre, end - x);
      // The looks are drawn once for both copies; new draws for the second would break the grain
      // at the picture's edge.
      const plank = drawPlank(draw, { top, length, width });
      // What leaves the canvas on the right comes in again on the left.
      paintPlank(pen, plank, x);
      paintPlank(pen, plank, x - SIZE_PX);
      x += length;
    }
    strokeLine(pen, 'rgba(140,110,78,0.32)', 1.2, [
      [0, top],
      [SIZE_PX, top],
    ]);
  }
}

function drawPlank(draw: Draw, place: Pick<Plank, 'top' | 'length' | 'width'>): Plank {
  const brightness = 0.94 + 0.1 * draw();
  const colour = `rgb(${OAK_RGB.map((part) => Math.min(255, part * brightness)).join()})`;
  const bend = (reach: number) => (draw() - 0.5) * 2 * reach;
  const grain = Array.from(
    { length: GRAIN_CURVES },
    (): GrainCurve => ({
      y: place.top + draw() * place.width,
      colour: draw() > 0.55 ? 'rgba(150,112,72,0.10)' : 'rgba(255,240,215,0.12)',
      width: 0.6 + 1.4 * draw(),
      bends: [bend(3), bend(3), bend(2)],
    }),
  );
  return { ...place, colour, grain };
}

function paintPlank(pen: Pen, plank: Plank, x: number): void {
  const { top, length } = plank;
  fillArea(pen, plank.colour, [x, top, length, plank.width]);
  for (const { y, colour, width, bends } of plank.grain) {
    pen.strokeStyle = colour;
    pen.lineWidth = width;
    pen.beginPath();
    pen.moveTo(x, y);
    const [first, second, last] = bends;
    pen.bezierCurveTo(
      x + 0.3 * length,
      y + first,
      x + 0.6 * length,
      y + second,
      x + length,
      y + last,
    );
    pen.stroke();
  }
  strokeLine(pen, 'rgba(140,110,78,0.35)', 1.4, [
    [x, top],
    [x, top + plank.width],
  ]);
}
