/** For ids that are typed by hand. Each comes once. */
export function splitIdList(text: string): string[] {
  return [...new Set(text.split(/[\s,]+/).filter(Boolean))];
}

/** In whole percent of all who were due; null where that is unknown or nobody was. */
export function noShowPercent(admitted: number, noShows: number | null): number | null {
  if (noShows === null) return null;
  const due = Number(admitted) + Number(noShows); // counts may arrive as digit texts
  return due > 0 ? Math.round((noShows * 100) / due) : null;
}
