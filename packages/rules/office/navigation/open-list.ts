interface Ranked {
  /** The cost so far plus the estimate of the rest. */
  total: number;
  /** Settles ties: the lower was opened earlier. */
  sequence: number;
}

/** A binary heap that gives the cheapest entry first. */
export class OpenList<Entry extends Ranked> {
  readonly #heap: Entry[] = [];

  add(entry: Entry): void {
    let index = this.#heap.length;
    while (index > 0) {
      const parentIndex = (index - 1) >> 1;
      const parent = this.#heap[parentIndex];
      if (!parent || !precedes(entry, parent)) break;
      this.#heap[index] = parent;
      index = parentIndex;
    }
    this.#heap[index] = entry;
  }

  take(): Entry | undefined {
    const first = this.#heap[0];
    const last = this.#heap.pop();
    if (last && last !== first) this.#sinkFromTop(last);
    return first;
  }

  #sinkFromTop(entry: Entry): void {
    let index = 0;
    for (;;) {
      const leftIndex = 2 * index + 1;
      const left = this.#heap[leftIndex];
      const right = this.#heap[leftIndex + 1];
      const child = left && right && precedes(right, left) ? right : left;
      if (!child || !precedes(child, entry)) break;
      this.#heap[index] = child;
      index = child === left ? leftIndex : leftIndex + 1;
    }
    this.#heap[index] = entry;
  }
}

function precedes(a: Ranked, b: Ranked): boolean {
  return a.total === b.total ? a.sequence < b.sequence : a.total < b.total;
}
