/** A project that has no name here is one that the reader may not open. */
export function projectLabel(
  id: string | null | undefined,
  name: string | null | undefined,
  text: (key: 'noProject' | 'privateProject') => string,
): string {
  return name || text(id ? 'privateProject' : 'noProject');
}
