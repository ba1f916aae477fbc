import { useEffect, useRef, useState } from 'react';
import type { Deal } from '#contracts/customers/customers.ts';

const NEAR = '600px';
/** Enough for the first picture, before it is known which cards are near. */
const FIRST_CARDS = 8;

/** Which cards of a column have ever been on the screen or near it: the others need few elements. */
export function useCardsNear(deals: readonly Deal[]) {
  const list = useRef<HTMLUListElement>(null);
  const [known, setKnown] = useState<ReadonlySet<string>>(new Set());

  useEffect(() => {
    if (!list.current) return;
    const idOf = new Map([...list.current.children].map((card, at) => [card, deals[at]?.id ?? '']));
    const observer = new IntersectionObserver(
      (changes) => {
        const near = changes.filter(({ isIntersecting }) => isIntersecting);
        setKnown((ids) => new Set([...ids, ...near.map(({ target }) => idOf.get(target) ?? '')]));
      },
      { rootMargin: NEAR, scrollMargin: NEAR },
    );
    for (const card of idOf.keys()) observer.observe(card);
    return () => observer.disconnect();
  }, [deals]);

  return { list, hasBeenNear: (id: string, at: number) => at < FIRST_CARDS || known.has(id) };
}
