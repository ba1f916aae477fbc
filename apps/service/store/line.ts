/** Work that takes turns, such as the transactions of a store or those nested in one of them. */
export class Line {
  #waiting = 0;
  /** Settles once all who stand in line now are done. */
  end: Promise<unknown> = Promise.resolve();

  get isEmpty(): boolean {
    return this.#waiting === 0;
  }

  async take<Result>(work: () => Promise<Result>): Promise<Result> {
    const before = this.end;
    let leave = () => {};
    this.end = new Promise<void>((resolve) => (leave = resolve));
    if (this.#waiting++ > 0) await before;
    try {
      return await work();
    } finally {
      this.#waiting--;
      leave();
    }
  }
}
