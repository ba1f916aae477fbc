/** What a form edits of a record, or somebody may see of it. The rest stays where it is. */
export function fieldsOf<Item extends object, Name extends keyof Item>(
  record: Item,
  ...names: Name[]
): Pick<Item, Name> {
  return Object.fromEntries(names.map((name) => [name, record[name]])) as Pick<Item, Name>;
}
