type Move = 'PUSH' | 'REPLACE' | 'POP';

/** Where an opening leads. A detail that is no path of the area, such as a room's id, is ignored. */
export function requestedPath(area: string, detail: string | null): string {
  return detail?.startsWith(`${area}/`) || detail?.startsWith(`${area}?`) ? detail : area;
}

export function placeInSheet(pathname: string, homePath: string) {
  const path = pathname.startsWith(homePath) ? pathname.slice(homePath.length + 1) : '';
  const segments = path.split('/').filter(Boolean);
  return {
    path,
    area: segments[0] ?? 'home',
    isBelowArea: path.includes('/'),
    isDetail: segments.length >= 3,
  };
}

/** The router's entries that "back" may return to, the present one last. */
export function historyAfter(keys: readonly string[], move: Move, key: string): readonly string[] {
  if (keys.at(-1) === key) return keys;
  if (move === 'PUSH') return [...keys, key];
  if (move === 'REPLACE') return [...keys.slice(0, -1), key];
  return keys.includes(key) ? keys.slice(0, keys.indexOf(key) + 1) : [key];
}
