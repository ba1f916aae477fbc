/** The product's own initial stands in for an empty name. */
export function firstLetter(name: string): string {
  const [letter = 'V'] = name.trim();
  return letter;
}
