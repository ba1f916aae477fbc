const LOWEST_EXPONENT = -15;
const MANTISSA_STEPS = 512;

/** Red, green and blue as nine bits each of a common power of two. The fourth value is left out. */
export function packTexels(rgba: Float32Array): Uint32Array {
  const packed = new Uint32Array(rgba.length / 4);
  for (let texel = 0; texel < packed.length; texel++) {
    const [red = 0, green = 0, blue = 0] = rgba.subarray(4 * texel, 4 * texel + 3);
    packed[texel] = packTexel(red, green, blue);
  }
  return packed;
}

function packTexel(red: number, green: number, blue: number): number {
  const largest = Math.max(red, green, blue);
  let exponent = Math.max(LOWEST_EXPONENT, Math.floor(Math.log2(largest)) + 1);
  // Rounding may carry the largest over.
  if (Math.round((largest / 2 ** exponent) * MANTISSA_STEPS) === MANTISSA_STEPS) exponent++;
  const part = (value: number) => Math.round((value / 2 ** exponent) * MANTISSA_STEPS);
  const bits = (exponent - LOWEST_EXPONENT) * 2 ** 27 + part(blue) * 2 ** 18;
  return bits + part(green) * 2 ** 9 + part(red);
}
