/** Stands in for chance, so that every visitor sees the same arrangement. */
export function hashId(id: string): number {
  let hash = 0;
  for (const character of id) hash = (hash * 31 + character.charCodeAt(0)) >>> 0;
  return hash;
}
