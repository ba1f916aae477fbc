/*
 * Puts a signature on a 2D canvas by strokes, by typed name or as a picture, and reads the result
 * back as a Base64 PNG. Coordinates are in the 600 by 200 units of PAD, so the canvas must have
 * that width and height, whatever size it is shown at. Nothing is remembered between calls. The
 * caller has to clear the surface before a name or a picture is drawn, or the new content lands on
 * top of the old.
 */
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { withoutTitle } from '#rules/texts/given-name.ts';
import { joinInitials } from '#rules/texts/initials.ts';
import { signatureFont } from './signature-font.ts';

export interface Point {
  x: number;
  y: number;
}

type Surface = CanvasRenderingContext2D;

export const PAD = { width: 600, height: 200 };
export const PICTURE_TYPES = ['image/png', 'image/jpeg', 'image/webp'];

const INK = '#1b2559';
const TEXT = { width: 560, largest: 72, smallest: 24, step: 4 };
/**
 * A chosen file may be four times the export limit, since it is redrawn at no more than 580 by 180
 * before exportPng measures the result.
 */
const PICTURE = { width: 580, height: 180, maxBytes: 4 * SIGN_LIMITS.maxSignatureImageBytes };
const USUAL_PRESSURE = 0.6;

export function initialsOf(name: string): string {
  // Spreading a word splits it by code point, so a first letter made of two UTF-16 units stays
  // whole. An empty word adds nothing.
  const firsts = withoutTitle(name)
    .split(/\s+/)
    .flatMap((word) => [...word].slice(0, 1));
  return joinInitials(firsts.slice(0, 4));
}

export function clearSurface(surface: Surface): void {
  surface.clearRect(0, 0, PAD.width, PAD.height);
}

/**
 * Scales from the shown size to PAD: on a canvas shown 300 wide, a pointer 150 from its left edge
 * gives x = 300.
 */
export function pointOn(canvas: Element, pointer: { clientX: number; clientY: number }): Point {
  const { left, top, width, height } = canvas.getBoundingClientRect();
  return {
    x: ((pointer.clientX - left) / width) * PAD.width,
    y: ((pointer.clientY - top) / height) * PAD.height,
  };
}

export function drawSegment(surface: Surface, from: Point, to: Point, pressure: number): void {
  surface.strokeStyle = INK;
  surface.lineCap = 'round';
  surface.lineJoin = 'round';
  // A pressure of 0 is read as 0.6, which gives 2.4 and is raised to 2.5. Full pressure gives 4.
  surface.lineWidth = Math.max(2.5, 4 * (pressure || USUAL_PRESSURE));
  surface.beginPath();
  surface.moveTo(from.x, from.y);
  surface.lineTo(to.x, to.y);
  surface.stroke();
}

export function drawName(surface: Surface, text: string): void {
  surface.fillStyle = INK;
  surface.textAlign = 'center';
  surface.textBaseline = 'middle';
  // Tries 72, 68 and so on down to 24. Text too wide even at 24 is squeezed by the last argument
  // of fillText.
  for (let size = TEXT.largest; size >= TEXT.smallest; size -= TEXT.step) {
    surface.font = signatureFont(size);
    if (surface.measureText(text).width <= TEXT.width) break;
  }
  // A name in both scripts reads in the order in which it was typed, as in its field.
  surface.fillText(isolateText(text), PAD.width / 2, PAD.height / 2, TEXT.width);
}

/** Null for a file of another type, one that is too large, and one that is no picture. */
export async function decodePicture(file: File): Promise<ImageBitmap | null> {
  if (!PICTURE_TYPES.includes(file.type) || file.size > PICTURE.maxBytes) return null;
  return createImageBitmap(file).catch(() => null);
}

export function drawPicture(surface: Surface, picture: ImageBitmap): void {
  // The 1 keeps small pictures from being enlarged: 1160 by 180 becomes 580 by 90, while 100 by 50
  // keeps its size.
  const scale = Math.min(PICTURE.width / picture.width, PICTURE.height / picture.height, 1);
  const [width, height] = [picture.width * scale, picture.height * scale];
  surface.drawImage(picture, (PAD.width - width) / 2, (PAD.height - height) / 2, width, height);
}

/** Null when it is larger than the service takes. */
export function exportPng({ canvas }: Surface): string | null {
  // Four Base64 characters carry three bytes, so the byte limit is converted to characters before
  // the comparison.
  const [, base64 = ''] = canvas.toDataURL('image/png').split(',');
  return base64.length > (SIGN_LIMITS.maxSignatureImageBytes * 4) / 3 ? null : base64;
}
