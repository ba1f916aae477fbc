const MAX_SUGGESTED_LENGTH = 40;

/** A word for addresses, made from the name's Latin letters and digits and numbered until free. */
export function freeSlug(
  name: string,
  fallback: string,
  isTaken: (slug: string) => boolean,
): string {
  const plain = name
    .normalize('NFKD')
    .replace(/\p{M}|['’](?:s\b)?/gu, '')
    .toLowerCase();
  const words = plain.slice(0, MAX_SUGGESTED_LENGTH).match(/[a-z0-9]+/g);
  const stem = words?.join('-') ?? fallback;
  let slug = stem;
  for (let number = 2; isTaken(slug); number++) slug = `${stem}-${number}`;
  return slug;
}
