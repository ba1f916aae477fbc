/** Which item a key leads to from the focused one, going round at the ends; none for other keys. */
export function itemAfter<Item extends Element>(
  items: readonly Item[],
  key: string,
  [earlier, later]: readonly [string, string],
): Item | undefined {
  const focused = items.findIndex((item) => item.matches(':focus'));
  if (key === 'Home') return items[0];
  if (key === 'End') return items.at(-1);
  if (key === later) return items[(focused + 1) % items.length];
  return key === earlier ? items.at(Math.max(focused, 0) - 1) : undefined;
}

/** The arrows that lead back and on in a row, which begins on the right in Arabic. */
export function arrowsAlong(row: Element): [earlier: string, later: string] {
  const isRightToLeft = getComputedStyle(row).direction === 'rtl';
  return isRightToLeft ? ['ArrowRight', 'ArrowLeft'] : ['ArrowLeft', 'ArrowRight'];
}
