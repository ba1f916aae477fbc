// A list of vertex indices as short text. Each is written as its step from the one before, five
// bits to a character, because neighbours in a mesh have nearly the same number.

const DIGITS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_';
/** A digit of this value or more says that another follows. */
const BASE = DIGITS.length / 2;

export function packIndices(indices: readonly number[]): string {
  return indices
    .map((index, at) => {
      const step = index - (indices[at - 1] ?? 0);
      return digitsOf(step < 0 ? -2 * step - 1 : 2 * step);
    })
    .join('');
}

function digitsOf(value: number): string {
  if (value < BASE) return DIGITS.charAt(value);
  return DIGITS.charAt(BASE + (value % BASE)) + digitsOf(Math.floor(value / BASE));
}

export function unpackIndices(text: string): number[] {
  const indices: number[] = [];
  let value = 0;
  let weight = 1;
  for (const character of text) {
    const digit = DIGITS.indexOf(character);
    value += (digit % BASE) * weight;
    weight *= BASE;
    if (digit >= BASE) continue;
    indices.push((indices.at(-1) ?? 0) + (value % 2 === 0 ? value / 2 : -(value + 1) / 2));
    value = 0;
    weight = 1;
  }
  return indices;
}
