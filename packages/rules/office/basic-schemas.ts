import { z } from 'zod';
import { deepCopy, isRecord } from './plain-data.ts';

export const MAX_PLAN_SIZE_M = 500;
const MAX_OPEN_MAP_DEPTH = 32;
const OPEN_MAPS = ['properties', 'metadata'];
/** No list of the document lies deeper. */
const MAX_LIST_DEPTH = 6;

export const vec3Schema = z.object({ x: z.number(), y: z.number(), z: z.number() });

/** `x` and `z` are the centre; `width` runs along X, `depth` along Z. */
export const planRectSchema = z.object({
  x: z.number(),
  z: z.number(),
  width: z.number().positive().max(MAX_PLAN_SIZE_M),
  depth: z.number().positive().max(MAX_PLAN_SIZE_M),
});

/** Any keys and values, as long as they survive being written as JSON and read again. */
export const openMapSchema = z
  .custom<Record<string, unknown>>(isRecord, 'Expected a map of keys and values')
  .check((context) => {
    const message = findStorageFault(context.value, 0);
    if (message) context.issues.push({ code: 'custom', message, input: context.value });
  })
  .overwrite(deepCopy);

function findStorageFault(value: unknown, depth: number): string | undefined {
  if (typeof value === 'number' && !Number.isFinite(value)) return 'Numbers must be finite';
  if (typeof value !== 'object' || value === null) return undefined;
  if (depth > MAX_OPEN_MAP_DEPTH) return 'Values are nested too deeply';
  for (const inner of Object.values(value)) {
    const fault = findStorageFault(inner, depth + 1);
    if (fault) return fault;
  }
  return undefined;
}

/** Unlike the library's own limit, a list that is too long hides none of the other issues. */
export function atMost(entries: number) {
  return z.refine<unknown[]>((list) => list.length <= entries, {
    message: `Expected at most ${entries} entries`,
    when: ({ value }) => Array.isArray(value),
  });
}

/** The entries that validation would judge one by one: those of all lists outside open maps. */
export function countListEntries(value: unknown, depth = 0): number {
  if (depth > MAX_LIST_DEPTH) return 0;
  let count = 0;
  if (Array.isArray(value)) {
    for (const entry of value) count += 1 + countListEntries(entry, depth + 1);
  } else if (isRecord(value)) {
    for (const key in value) {
      if (!OPEN_MAPS.includes(key)) count += countListEntries(value[key], depth + 1);
    }
  }
  return count;
}
