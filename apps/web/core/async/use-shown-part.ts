import { useState } from 'react';

/** A list that has come whole and is shown bit by bit, as a pager for `LoadMore`. */
export function useShownPart<Item>(all: readonly Item[], atOnce: number) {
  const [count, setCount] = useState(atOnce);
  return {
    items: all.slice(0, count),
    nextCursor: count < all.length ? String(count) : null,
    more: async () => setCount(count + atOnce),
  };
}
