/** One line of `npm run bench`. A file in tests/bench exports `measure(): Promise<Figure[]>`. */
export interface Figure {
  name: string;
  value: number;
  unit: string;
  /** The same work without our code, measured in the same run. */
  baseline?: number;
}

/** The fastest of several runs: the one least disturbed by whatever else the machine does. */
export async function fastestMs(runs: number, work: () => unknown): Promise<number> {
  let fastest = Number.POSITIVE_INFINITY;
  for (let run = 0; run < runs; run++) {
    const startedAt = performance.now();
    await work();
    fastest = Math.min(fastest, performance.now() - startedAt);
  }
  return fastest;
}
