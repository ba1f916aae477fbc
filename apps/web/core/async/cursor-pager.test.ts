/*
 * Checks how `CursorPager` behaves when answers overlap, arrive late or fail. A fetch stays open
 * until the test answers it by its place in `calls`, which makes the order of answers exact.
 */
import { expect, test } from 'vitest';
import { CursorPager } from './cursor-pager.ts';

function slowList() {
  const calls: { answer(items: string[], nextCursor?: string): void; fail(): void }[] = [];
  const pager = new CursorPager<string>(
    () =>
      new Promise((resolve, reject) => {
        calls.push({
          answer: (items, nextCursor) => resolve({ items, nextCursor }),
          fail: () => reject(new Error('offline')),
        });
      }),
  );
  // The fetch starts within `reload` itself, so `calls[0]` exists before anything is awaited.
  const first = pager.reload();
  calls[0]?.answer(['a'], 'after-a');
  return first.then(() => ({ pager, calls }));
}

test('asking for more twice fetches the page once', async () => {
  const { pager, calls } = await slowList();
  // The first call has set the state to loading before the second one looks.
  const asked = [pager.more(), pager.more()];
  calls[1]?.answer(['b']);
  await Promise.all(asked);
  expect(calls).toHaveLength(2);
  expect(pager.store.getState()).toMatchObject({ items: ['a', 'b'], nextCursor: null });
});

test('a page that arrives after a reload is dropped', async () => {
  const { pager, calls } = await slowList();
  const asked = [pager.more(), pager.reload()];
  // Call 2 is the reload, and call 1 the page it overtook, answered last here.
  calls[2]?.answer(['new']);
  calls[1]?.answer(['b']);
  await Promise.all(asked);
  expect(pager.store.getState().items).toEqual(['new']);
});

test('a failed page keeps the list and can be asked for again', async () => {
  const { pager, calls } = await slowList();
  const failing = pager.more();
  calls[1]?.fail();
  await failing;
  // `nextCursor` is still `after-a`, which lets the next `more` ask again.
  expect(pager.store.getState()).toMatchObject({ items: ['a'], load: { state: 'failed' } });
  const again = pager.more();
  calls[2]?.answer(['b']);
  await again;
  expect(pager.store.getState().items).toEqual(['a', 'b']);
});
