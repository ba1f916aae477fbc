/** Far below what the stack bears, far above what any office needs. */
const MAX_COPY_DEPTH = 200;

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** A number, or a text that reads as one; anything else gives the fallback. */
export function numberOr(value: unknown, fallback: number): number {
  const number = typeof value === 'string' && value.trim() !== '' ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : fallback;
}

/**
 * Copies a tree of records, lists and plain values, several times faster than `structuredClone`.
 * Safe on hostile input: "__proto__" keys are left out, and what lies absurdly deep is not
 * followed (validation refuses or drops it).
 */
export function deepCopy<T>(value: T): T {
  return copyAt(value, 0) as T;
}

function copyAt(value: unknown, depth: number): unknown {
  if (depth > MAX_COPY_DEPTH) return value;
  if (Array.isArray(value)) return value.map((item) => copyAt(item, depth + 1));
  if (!isRecord(value)) return value;
  const copy = { ...value };
  for (const key in copy) {
    const field = copy[key];
    if (key === '__proto__') delete copy[key];
    else if (typeof field === 'object' && field !== null) copy[key] = copyAt(field, depth + 1);
  }
  return copy;
}
