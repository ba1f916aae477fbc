/*
 * Checks the store through a small collection of notes, with each test opening its own database in
 * memory. The first group follows writes, effects and timers through nested, refused and competing
 * transactions. The second fills in a fixed set of notes and compares what filters, counts and
 * pages find, naming the results by their joined one-letter ids.
 */
import { stat } from 'node:fs/promises';
import { setImmediate as pause } from 'node:timers/promises';
import { describe, expect, onTestFinished, test } from 'vitest';
import { systemClock } from '#service/frame/clock.ts';
import type { CursorPage } from '#service/frame/cursor-pages.ts';
import { turnTakingClock } from '#service/jobs/turn-taking-clock.ts';
import { MovableClock } from '#service/testing/movable-clock.ts';
import { type Conditions, companyCollection } from './collection.ts';
import { IN_MEMORY, Store } from './store.ts';

interface Note {
  id: string;
  rank: number;
  topic?: string | null;
  isRead?: boolean;
}

const notesOf = companyCollection<Note>('notes', { indexes: [['topic', 'rank']] });
const idsOf = (notes: Note[]) => notes.map(({ id }) => id).join('');

function open() {
  const store = new Store(IN_MEMORY);
  onTestFinished(() => store.close());
  const notes = notesOf({ store, organizationId: 'ours' });
  const time = new MovableClock();
  const write = (id: string) => notes.save({ id, rank: 0 });
  // Does the work in a transaction and then throws, so that all of it is undone. The error is
  // expected here, so the promise it gives resolves and callers can go on.
  const refusedAfter = (work: () => unknown) =>
    expect(
      store.transaction(async () => {
        await work();
        throw new Error('refused');
      }),
    ).rejects.toThrow('refused');
  return { store, notes, time, clock: turnTakingClock(time, store), write, refusedAfter };
}

describe('transactions', () => {
  test('a nested one is undone alone, and saved only with the outer one', async () => {
    const { store, notes, write, refusedAfter } = open();
    const told: string[] = [];
    const writeAndTell = (id: string) => {
      write(id);
      store.afterCommit(() => told.push(id));
    };
    await store.transaction(async () => {
      await store.transaction(() => writeAndTell('a'));
      await refusedAfter(() => writeAndTell('b'));
      // The effect of `a` has passed to the outer transaction by now and waits for its commit;
      // that of `b` was dropped with its rollback.
      expect(told).toEqual([]);
    });
    // The inner transaction succeeds here, yet its write and its effect are lost with the outer
    // one.
    await refusedAfter(() => store.transaction(() => writeAndTell('c')));
    expect([idsOf(notes.all()), told]).toEqual(['a', ['a']]);
  });

  test('what arrives from outside does not wait for all timers that are due', async () => {
    const { store } = open();
    const clock = turnTakingClock(systemClock, store);
    const MOST = 100;
    let done = 0;
    const heardAfter = new Promise<number>((resolve) => {
      const work = () => {
        const end = performance.now() + 2;
        while (performance.now() < end);
        // The first task asks the file system for something. Each task is busy for 2 ms and sets
        // another until the hundredth, so if due timers ran back to back, the answer would be
        // heard only after 100 or more.
        if (++done === 1) void stat('.').then(() => resolve(done));
        if (done < MOST) clock.after(0, work);
      };
      for (let count = 0; count < MOST; count++) clock.after(0, work);
    });
    expect(await heardAfter).toBeLessThan(MOST);
  });

  test('another’s refusal takes no timer’s write along, and a bare write is turned away', async () => {
    const { notes, time, clock, write, refusedAfter } = open();
    clock.after(10, () => write('a'));
    const refused = refusedAfter(pause);
    // The refused transaction is already open, since `run` begins at once when the line is empty,
    // and it stays open while `pause` waits. This write comes from outside it, so it throws
    // instead of joining it.
    expect(() => write('b')).toThrow('store.transaction');
    await Promise.all([time.advance(10), refused]);
    expect(idsOf(notes.all())).toBe('a');
  });

  test('a timer that a refused one has set never fires', async () => {
    const { notes, time, clock, write, refusedAfter } = open();
    await refusedAfter(() => clock.after(10, () => write('a')));
    await time.advance(10);
    expect(notes.all()).toEqual([]);
  });
});

describe('lists', () => {
  // `x` belongs to another company and must turn up in no result. `c` has a null topic and `e` has
  // none, so a search for null finds both. Three notes share rank 9, so that pages of two must
  // split them.
  function filled() {
    const { store, notes } = open();
    notesOf({ store, organizationId: 'theirs' }).save({ id: 'x', rank: 1, topic: 'tea' });
    notes.save({ id: 'a', rank: 10, topic: 'tea', isRead: true });
    notes.save({ id: 'b', rank: 9, topic: 'tea', isRead: false });
    notes.save({ id: 'c', rank: 9, topic: null });
    notes.save({ id: 'd', rank: 9, topic: "it's" });
    notes.save({ id: 'e', rank: 2 });
    return notes;
  }

  test.each<[Conditions<Note>, string]>([
    [{ topic: undefined }, 'abcde'],
    [{ topic: 'tea' }, 'ab'],
    [{ topic: "it's" }, 'd'],
    [{ topic: null }, 'ce'],
    [{ isRead: false }, 'b'],
    [{ rank: { above: 2, upTo: 9 } }, 'bcd'],
    [{ rank: { from: 2, below: 9 } }, 'e'],
  ])('%j finds and counts %s', (fields, ids) => {
    const notes = filled();
    expect([idsOf(notes.where(fields)), notes.count(fields)]).toEqual([ids, ids.length]);
  });

  // Ascending, the order is e, b, c, d, a; descending is its exact reverse, as `position` turns
  // round as well.
  test.each([
    { descending: false, pages: ['eb', 'cd', 'a'] },
    { descending: true, pages: ['ad', 'cb', 'e'] },
  ])('pages $pages miss nothing among equals, though read ones go', ({ descending, pages }) => {
    const notes = filled();
    const order = { orderBy: 'rank', descending } as const;
    expect(idsOf(notes.where({}, { ...order, limit: 2 }))).toBe(pages[0]);
    let cursor: string | null = '';
    for (const ids of pages) {
      const page: CursorPage<Note> = notes.page({}, order, { limit: '2', cursor: cursor ?? '' });
      expect(idsOf(page.items)).toBe(ids);
      // Removes the very note at which the cursor stands. With `b` gone, skipping two notes would
      // pass over `c`; going on from the place of `b` does not.
      notes.remove(ids.slice(-1));
      cursor = page.nextCursor;
    }
    expect(cursor).toBeNull();
    expect(() => notes.page({}, order, { cursor: 'forged' })).toThrow('cursor');
  });
});
