// A bright room with two rows of windows, as a picture with high dynamic range. It is what glass,
// metal and polished floors reflect.
import { clamp, toDegrees } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';

type Radiance = readonly [red: number, green: number, blue: number];

/** A soft rectangle on the sky, in degrees. */
interface Opening {
  azimuth: readonly [from: number, to: number];
  elevation: readonly [from: number, to: number];
  soft: number;
}

const WIDTH_PX = 512;
const HEIGHT_PX = 256;
const WINDOW_BRIGHTNESS = 2.6;
const WARMTH = 0.55;
const WINDOWS: readonly Opening[] = [
  { azimuth: [-55, 40], elevation: [2, 38], soft: 9 },
  { azimuth: [55, 130], elevation: [2, 38], soft: 9 },
];
const SUN_PATCH: Opening = { azimuth: [30, 60], elevation: [38, 58], soft: 6 };
const GREEN_BOUNCE: Opening = { azimuth: [-170, -100], elevation: [-6, 10], soft: 10 };
const LOW_WALL: Radiance = [0.62, 0.6, 0.56];
const HIGH_WALL: Radiance = [0.8, 0.77, 0.7];
const FLOOR: Radiance = [0.5, 0.44, 0.37];

/**
 * Colour of the room in one direction: floor blends into wall just below the horizon, then the
 * window, sun and bounce light is added on top. Straight ahead along +z is azimuth 0, and +x is
 * 90.
 */
function studioRadiance({ x, y, z }: Vec3): Radiance {
  const azimuth = toDegrees(Math.atan2(x, z));
  const elevation = toDegrees(Math.asin(clamp(y, -1, 1)));
  const through = (opening: Opening) => windowMask(azimuth, elevation, opening);

  const wall = blend(LOW_WALL, HIGH_WALL, ramp(-0.15, 0.35, y));
  let light = blend(FLOOR, wall, ramp(-0.25, 0.02, y));
  // The soft edges of the two windows overlap between azimuth 46 and 49. Taking the larger mask
  // instead of the sum keeps that strip from counting twice.
  light = add(light, [1, 0.99, 0.96], WINDOW_BRIGHTNESS * Math.max(...WINDOWS.map(through)));
  // At azimuth 45 and elevation 48 the patch mask is 1 and the windows give 0, so red becomes 0.8
  // + 5.5 = 6.3, far above what a plain 8-bit picture could hold.
  light = add(light, [1, 0.93 - 0.08 * WARMTH, 0.84 - 0.16 * WARMTH], 5.5 * through(SUN_PATCH));
  return add(light, [0.5, 0.72, 0.55], 0.18 * through(GREEN_BOUNCE));
}

/** An equirectangular Radiance file, without run-length encoding. */
export function studioPanoramaFile(): Blob {
  const pixels = new Uint8Array(WIDTH_PX * HEIGHT_PX * 4);
  for (let row = 0; row < HEIGHT_PX; row++) {
    const polar = ((row + 0.5) / HEIGHT_PX) * Math.PI;
    for (let column = 0; column < WIDTH_PX; column++) {
      const longitude = ((2 * (column + 0.5)) / WIDTH_PX - 1) * Math.PI;
      const radiance = studioRadiance({
        x: Math.sin(polar) * Math.cos(longitude),
        y: Math.cos(polar),
        z: -Math.sin(polar) * Math.sin(longitude),
      });
      pixels.set(withSharedExponent(radiance), 4 * (row * WIDTH_PX + column));
    }
  }
  // The pixels are flat although the format name mentions run lengths. Each row here starts with a
  // red byte of at least 128, so it can't be taken for the 2, 2 that opens an encoded row.
  const header = `#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n\n-Y ${HEIGHT_PX} +X ${WIDTH_PX}\n`;
  return new Blob([header, pixels]);
}

/**
 * Scales the brightest part into 128 to 255 and stores the power of two in a fourth byte. Red 6.3
 * has exponent 3, hence 6.3 * 256 / 8 = 201.6, cut to 201 in the byte array, and 131 as the last
 * byte. At least one part must be above zero, or the logarithm is infinite.
 */
function withSharedExponent(radiance: Radiance): number[] {
  const exponent = Math.floor(Math.log2(Math.max(...radiance))) + 1;
  return [...radiance.map((part) => (part * 256) / 2 ** exponent), exponent + 128];
}

function windowMask(azimuth: number, elevation: number, opening: Opening): number {
  const [left, right] = opening.azimuth;
  const [bottom, top] = opening.elevation;
  const edge = (at: number, value: number) => ramp(at - opening.soft, at + opening.soft, value);
  const half = (right - left) / 2;
  // Signed distance from the opening's middle, wrapped into -180 to 180; the 540 keeps the
  // remainder's operand positive. For the green bounce, centred on -135, azimuth 170 gives 845 %
  // 360 - 180 = -55, the short way round the back.
  const offset = ((azimuth - (left + right) / 2 + 540) % 360) - 180;
  const across = edge(-half, offset) * (1 - edge(half, offset));
  return across * edge(bottom, elevation) * (1 - edge(top, elevation));
}

/**
 * Eases from 0 to 1 with level ends and stays flat outside the range. An opening's mask is
 * therefore exactly half at its nominal edge.
 */
function ramp(from: number, to: number, value: number): number {
  const share = clamp((value - from) / (to - from), 0, 1);
  return share * share * (3 - 2 * share);
}

function blend(from: Radiance, to: Radiance, share: number): Radiance {
  return add(add(from, from, -share), to, share);
}

function add(base: Radiance, light: Radiance, strength: number): Radiance {
  return [
    base[0] + light[0] * strength,
    base[1] + light[1] * strength,
    base[2] + light[2] * strength,
  ];
}
