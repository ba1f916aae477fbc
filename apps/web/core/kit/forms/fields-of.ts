/** What a form edits of a record. The service may refuse the rest, were a save to send it back. */
export function fieldsOf<Item extends object, Name extends keyof Item>(
  record: Item,
  ...names: Name[]
): Pick<Item, Name> {
  return Object.fromEntries(names.map((name) => [name, record[name]])) as Pick<Item, Name>;
}
