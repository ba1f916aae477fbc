/**
 * The guard against late answers. Each run gets a signal that is aborted when the next run begins
 * or the owner goes away; after every `await`, ask the signal before changing anything.
 */
export class Latest {
  #run = new AbortController();

  begin(): AbortSignal {
    this.cancel();
    this.#run = new AbortController();
    return this.#run.signal;
  }

  cancel(): void {
    this.#run.abort();
  }
}
