import { z } from 'zod';
import { deepCopy, isRecord } from './plain-data.ts';

export const MAX_PLAN_SIZE_M = 500;
const MAX_OPEN_MAP_DEPTH = 32;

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
