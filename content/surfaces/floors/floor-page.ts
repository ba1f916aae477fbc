/*
 * Gives the page one global function, which `drawFloors` calls from outside the browser: it paints
 * the named floor on a new square canvas and returns it as a PNG.
 */
import { FLOOR_PAINTERS, SIZE_PX } from './floor-painting.ts';

declare global {
  interface Window {
    /** A picture as a data address. */
    paintFloor(name: keyof typeof FLOOR_PAINTERS): string;
  }
}

window.paintFloor = (name) => {
  const canvas = document.createElement('canvas');
  canvas.width = SIZE_PX;
  canvas.height = SIZE_PX;
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('No 2D canvas');
  FLOOR_PAINTERS[name](pen);
  return canvas.toDataURL();
};
