/** The same list when the item or its neighbour does not exist. */
export function moveItem<Item>(list: Item[], index: number, step: 1 | -1): Item[] {
  const [item, neighbour] = [list[index], list[index + step]];
  if (item === undefined || neighbour === undefined) return list;
  return list.with(index, neighbour).with(index + step, item);
}
