/** Drops what is unset or switched off. Without an entry left there is nothing to store. */
export function withoutEmptyEntries<Item extends object>(item: Item): Item | undefined {
  const entries = Object.entries(item).filter(
    ([, value]) => value !== undefined && value !== false,
  );
  return entries.length > 0 ? (Object.fromEntries(entries) as Item) : undefined;
}
