import type { Vec3 } from './vector.ts';

/** A colour text #rrggbb as the linear red, green and blue that glTF stores. */
export function linearColour(hex: string): Vec3 {
  const channel = (start: number) => {
    const value = Number.parseInt(hex.slice(start, start + 2), 16) / 255;
    return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
  };
  return [channel(1), channel(3), channel(5)];
}
