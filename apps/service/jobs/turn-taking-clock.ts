import { setImmediate as whatHasArrived } from 'node:timers/promises';
import type { Clock } from '#service/frame/clock.ts';
import { Line } from '#service/store/line.ts';
import type { Store } from '#service/store/store.ts';

/**
 * The clock that areas are given. A timer is set only when its transaction is saved, and its task
 * runs in a transaction of its own, which does not wait for what the task awaits.
 */
export function turnTakingClock(clock: Clock, store: Store): Clock {
  // Thousands can fall due at once, as when a long list enters a journey. One by one, and with a look
  // at what has arrived in between: Node would run them all before the next request.
  const line = new Line();
  return {
    now: () => clock.now(),
    after(delayMs, task) {
      let isWanted = true;
      let cancel = () => {};
      const runTask = () =>
        store.transaction(() => ({
          rest: Promise.resolve(isWanted && task()).catch(report),
        }));
      const takeTurn = async () => {
        try {
          const turn = await line.take(async () => {
            await whatHasArrived();
            return store.isOpen ? runTask() : undefined;
          });
          await turn?.rest;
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
