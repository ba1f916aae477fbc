/** What the public door compares with the difficulty of its challenge. */
export function leadingZeroBits(bytes: Iterable<number>): number {
  let bits = 0;
  for (const byte of bytes) {
    if (byte !== 0) return bits + Math.clz32(byte) - 24;
    bits += 8;
  }
  return bits;
}
