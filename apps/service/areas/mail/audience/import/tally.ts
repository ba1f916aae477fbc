import {
  IMPORT_COUNTS,
  type ImportCount,
  type ImportGaps,
  type ImportJob,
} from '#contracts/mail/audience/contact-imports.ts';

/** Enough to see what is wrong with a file. */
const EXAMPLES = 5;
const EXAMPLE_LENGTH = 80;

const IN_FULL: readonly ImportCount[] = ['rows', 'new', 'updated'];

/** Goes on counting where the last turn of an import ended. */
export function resumeTally({ totals: counted, gaps }: Pick<ImportJob, 'totals' | 'gaps'>) {
  const none = Object.fromEntries(IMPORT_COUNTS.map((count) => [count, 0]));
  const totals = { ...none, ...counted } as Record<ImportCount, number>;
  const { rows, cells, unreached, ...reach }: ImportGaps = structuredClone(
    gaps ?? { rows: {}, cells: [], reached: 0, unreached: { count: 0, examples: [] } },
  );
  const withOneMore = (examples: readonly string[], example: string) =>
    [...new Set([...examples, example.slice(0, EXAMPLE_LENGTH)])].slice(0, EXAMPLES);
  return {
    count(count: ImportCount, example = '') {
      totals[count]++;
      if (!IN_FULL.includes(count)) rows[count] = withOneMore(rows[count] ?? [], example);
    },
    misfit(column: string, example: string) {
      const known = cells.find((gap) => gap.column === column);
      const gap = known ?? { column, count: 0, examples: [] };
      if (!known) cells.push(gap);
      gap.count++;
      gap.examples = withOneMore(gap.examples, example);
    },
    reach(example: string, isReached: boolean) {
      if (isReached) {
        reach.reached++;
        return;
      }
      unreached.count++;
      unreached.examples = withOneMore(unreached.examples, example);
    },
    result: () => ({ totals, gaps: { rows, cells, unreached, ...reach } }),
  };
}
