import { type ReactNode, useEffect, useRef, useState } from 'react';
import type { WorkTask } from '#contracts/work/work.ts';

const CARDS_AT_A_TIME = 20;
const NEAR = '600px';

interface LaneCardsProps {
  tasks: readonly WorkTask[];
  /** Such a card is drawn however far down it lies. */
  isNeeded(id: string): boolean;
  drawCard(task: WorkTask): ReactNode;
}

/** A long lane is drawn as far as it is scrolled, so that five hundred cards cost what fifty do. */
export function LaneCards({ tasks, isNeeded, drawCard }: LaneCardsProps) {
  const [reached, setReached] = useState(CARDS_AT_A_TIME);
  const count = Math.max(reached, tasks.findIndex(({ id }) => isNeeded(id)) + 1);
  const hasMore = count < tasks.length;
  const end = useRef<HTMLDivElement>(null);

  useEffect(() => {
    if (!hasMore || !end.current) return;
    const observer = new IntersectionObserver(
      (changes) => changes.at(-1)?.isIntersecting && setReached(count + CARDS_AT_A_TIME),
      { root: end.current.parentElement, rootMargin: NEAR },
    );
    observer.observe(end.current);
    return () => observer.disconnect();
  }, [count, hasMore]);

  return (
    <>
      {tasks.slice(0, count).map(drawCard)}
      {hasMore && <div ref={end} />}
    </>
  );
}
