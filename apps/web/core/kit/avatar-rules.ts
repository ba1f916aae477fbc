const PALETTE = [
  '#5b7cfa',
  '#7c5cff',
  '#0ea5a4',
  '#f59e0b',
  '#ef6f8b',
  '#22a06b',
  '#3b82f6',
  '#a855f7',
] as const;

/** The same seed gives the same colour on every surface and device. */
export function avatarColor(seed: string): string {
  let hash = 0;
  for (let index = 0; index < seed.length; index++) {
    hash = (hash * 31 + seed.charCodeAt(index)) >>> 0;
  }
  return PALETTE[hash % PALETTE.length] ?? PALETTE[0];
}
