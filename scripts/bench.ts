/*
 * Runs the chosen benchmark modules one after another and prints a line for each figure, with its
 * ratio to the baseline if it has one.
 */
import type { Figure } from '#tests/support/figures/figure.ts';
import { chosenModules } from './chosen-modules.ts';

for await (const { module } of chosenModules<{ measure(): Promise<Figure[]> }>('tests/bench')) {
  for (const figure of await module.measure()) console.log(describe(figure));
}

function describe({ name, value, unit, baseline }: Figure): string {
  const line = `${name} ${rounded(value)} ${unit}`;
  if (baseline === undefined) return line;
  // Avoids dividing by a zero baseline.
  const ratio = baseline === 0 ? '–' : rounded(value / baseline);
  return `${line} (baseline ${rounded(baseline)}, ${ratio})`;
}

function rounded(value: number): number {
  // Three significant digits: 1234.5 becomes 1230.
  return Number(value.toPrecision(3));
}
