import sharp, { type OverlayOptions } from 'sharp';
import { CATALOGUE } from '#content/furniture/catalogue.ts';
import { portraitOf } from '#content/furniture/produce.ts';
import { publicPath } from '#content/shared/public-folder.ts';

export interface PlacedPiece {
  /** From the furniture catalogue, as "VK-LN-003". */
  id: string;
  /** Its side, and the middle of its lower edge, in pixels of the picture. */
  size: number;
  x: number;
  y: number;
}

/** A part of one of the landscapes that lie around offices. */
interface Landscape {
  name: string;
  /** Of the landscape, which is 3200 by 1800. */
  crop: { left: number; top: number; width: number; height: number };
  /** Where it shows in the picture; everywhere when left out. */
  at?: { left: number; top: number; width: number; height: number };
}

export interface Scene {
  width: number;
  height: number;
  /** SVG, behind the pieces. */
  backdrop: string;
  landscape?: Landscape;
  /** SVG over the landscape, as the frame of a window. */
  frame?: string;
  pieces: readonly PlacedPiece[];
}

export async function drawScene(scene: Scene): Promise<Uint8Array> {
  const { width, height, backdrop, landscape, frame } = scene;
  const svg = (content: string) =>
    Buffer.from(
      `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${content}</svg>`,
    );
  const layers: OverlayOptions[] = [];
  if (landscape) layers.push(await drawLandscape(landscape, scene));
  if (frame) layers.push({ input: svg(frame) });
  for (const piece of scene.pieces) layers.push(await drawPiece(piece));
  const canvas = sharp({ create: { width, height, channels: 3, background: '#ffffff' } });
  const picture = canvas.composite([{ input: svg(backdrop) }, ...layers]);
  return picture.jpeg({ quality: 82, mozjpeg: true }).toBuffer();
}

async function drawLandscape(
  { name, crop, at }: Landscape,
  { width, height }: Scene,
): Promise<OverlayOptions> {
  const place = at ?? { left: 0, top: 0, width, height };
  const file = publicPath(`/worlds/backgrounds/${name}.jpg`);
  const input = await sharp(file).extract(crop).resize(place.width, place.height).png().toBuffer();
  return { input, left: place.left, top: place.top };
}

/** Pieces stand a little above the lower edge of their own picture. */
const FOOTROOM = 0.08;

async function drawPiece({ id, size, x, y }: PlacedPiece): Promise<OverlayOptions> {
  const piece = CATALOGUE.find((one) => one.id === id);
  if (!piece) throw new Error(`The catalogue has no ${id}`);
  const input = Buffer.from(await portraitOf(piece, size));
  return {
    input,
    left: Math.round(x - size / 2),
    top: Math.round(y - size * (1 - FOOTROOM)),
  };
}
