/** By template, the file with the models around its entrance. Only a build has it. */
declare const ENTRANCE_MODELS: Record<string, string> | undefined;

const addresses = typeof ENTRANCE_MODELS === 'undefined' ? {} : ENTRANCE_MODELS;
const INDEX_END = '\n'.charCodeAt(0);
const SPACE = ' '.charCodeAt(0);
const ALIGNMENT = 4;

export type Models = Map<string, Uint8Array>;

/** A line of JSON with each model's path and length, then the models. */
export function packModels(models: Models): Uint8Array {
  const index = JSON.stringify([...models].map(([path, { length }]) => [path, length]));
  const line = new TextEncoder().encode(index);
  // The numbers in a model can be read in place only where its bytes start at a multiple of four.
  const padded = new Uint8Array(ALIGNMENT * Math.ceil((line.length + 1) / ALIGNMENT)).fill(SPACE);
  padded.set(line);
  padded[padded.length - 1] = INDEX_END;
  const parts = [padded, ...models.values()];
  const packed = new Uint8Array(parts.reduce((sum, { length }) => sum + length, 0));
  let at = 0;
  for (const part of parts) {
    packed.set(part, at);
    at += part.length;
  }
  return packed;
}

export function unpackModels(packed: Uint8Array): Models {
  let at = packed.indexOf(INDEX_END) + 1;
  const index: [string, number][] = JSON.parse(new TextDecoder().decode(packed.subarray(0, at)));
  const models: Models = new Map();
  for (const [path, length] of index) {
    models.set(path, packed.subarray(at, at + length));
    at += length;
  }
  return models;
}

/** Whatever was rearranged since: most of a company's furniture stands where its template has it. */
export async function fetchEntranceModels(
  templateId: unknown,
  signal: AbortSignal,
): Promise<Models> {
  const address = new Map(Object.entries(addresses)).get(String(templateId));
  if (!address) return new Map();
  const answer = await fetch(address, { signal });
  if (!answer.ok) throw new Error(`${address}: ${answer.status}`);
  return unpackModels(new Uint8Array(await answer.arrayBuffer()));
}
