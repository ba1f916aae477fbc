/** Whether the query's characters occur in the text in their order, whatever lies between. */
export function fuzzyMatch(query: string, text: string): boolean {
  const wanted = [...query.trim().toLowerCase()];
  let found = 0;
  for (const character of text.toLowerCase()) {
    if (character === wanted[found]) found++;
  }
  return found === wanted.length;
}
