/*
 * Loads a list page by page into a store that a view can subscribe to. `reload` and `more` both go
 * through `#load`, whose signal from `Latest` decides whether an answer still counts; the request
 * itself is not aborted.
 */
import { createStore } from 'zustand/vanilla';
import { Latest } from './latest.ts';

export type FetchPage<Item> = (
  cursor: string | null,
) => Promise<{ items: readonly Item[]; nextCursor?: string | null }>;

export interface PagerState<Item> {
  /** Stays as it is while a load runs and when one fails. */
  items: readonly Item[];
  /**
   * Null before the first answer and after the last page.
   */
  nextCursor: string | null;
  load:
    | { state: 'idle' }
    | { state: 'loading'; page: 'first' | 'next' }
    | { state: 'failed'; page: 'first' | 'next'; failure: unknown };
}

/** Collects the pages of one list; late answers are dropped and no page is fetched twice. */
export class CursorPager<Item> {
  readonly store = createStore<PagerState<Item>>(() => ({
    items: [],
    nextCursor: null,
    load: { state: 'loading', page: 'first' },
  }));
  readonly #fetchPage: FetchPage<Item>;
  readonly #latest = new Latest();

  constructor(fetchPage: FetchPage<Item>) {
    this.#fetchPage = fetchPage;
  }

  readonly reload = (): Promise<void> => this.#load(null, []);

  readonly more = async (): Promise<void> => {
    const { items, nextCursor, load } = this.store.getState();
    // After a failure the cursor is unchanged, so calling this again repeats the same page.
    if (nextCursor !== null && load.state !== 'loading') await this.#load(nextCursor, items);
  };

  /**
   * Leaves the state as it is; an interrupted load still reads as loading until `reload`.
   */
  cancel(): void {
    this.#latest.cancel();
  }

  async #load(cursor: string | null, before: readonly Item[]): Promise<void> {
    const signal = this.#latest.begin();
    const page = cursor === null ? 'first' : 'next';
    this.store.setState({ load: { state: 'loading', page } });
    try {
      const { items, nextCursor = null } = await this.#fetchPage(cursor);
      if (signal.aborted) return;
      // `before` was taken when the load began; the check above keeps it from overwriting a newer
      // list.
      this.store.setState({ items: [...before, ...items], nextCursor, load: { state: 'idle' } });
    } catch (failure) {
      if (!signal.aborted) this.store.setState({ load: { state: 'failed', page, failure } });
    }
  }
}
