import type { Clock } from '#service/frame/clock.ts';
import type { Store } from '#service/store/store.ts';

/**
 * The clock that areas are given. A timer is set only when its transaction is saved, and its task
 * runs in a transaction of its own, which does not wait for what the task awaits.
 */
export function turnTakingClock(clock: Clock, store: Store): Clock {
  return {
    now: () => clock.now(),
    after(delayMs, task) {
      let isWanted = true;
      let cancel = () => {};
      const takeTurn = async () => {
        if (!store.isOpen) return;
        try {
          const { rest } = await store.transaction(() => ({
            rest: Promise.resolve(isWanted && task()).catch(report),
          }));
          await rest;
        } catch (failure) {
          report(failure);
        }
      };
      store.afterCommit(() => {
        if (isWanted) cancel = clock.after(delayMs, takeTurn);
      });
      return () => {
        isWanted = false;
        cancel();
      };
    },
  };
}

function report(failure: unknown): void {
  console.error('A timer’s task failed:', failure);
}
