/*
 * Reads the stylesheets below apps/web as plain text and names the files in which a single rule
 * breaks one of three habits. Nothing is rendered, so declarations that clash only across two
 * rules are not noticed.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { PROJECT_ROOT } from '#scripts/settings.ts';

const WEB = join(PROJECT_ROOT, 'apps/web');
const STAYS = /position: (sticky|fixed)/;
/** Over the office, these colours let through what lies behind. */
const SEE_THROUGH = /background[^;]*--app-(canvas|surface)/;

const styles = readdirSync(WEB, { recursive: true, encoding: 'utf8' }).filter((file) =>
  file.endsWith('.css'),
);
/**
 * Splitting at the braces leaves one piece for each block of declarations, so the conditions have
 * to meet within one block.
 */
const filesWith = (isFaulty: (declared: string) => boolean) =>
  styles.filter((file) => readFileSync(join(WEB, file), 'utf8').split(/[{}]/).some(isFaulty));

test('what sticks or floats hides what passes below it, over the office too', () => {
  expect(filesWith((rule) => STAYS.test(rule) && SEE_THROUGH.test(rule))).toEqual([]);
});

test('a line that ends in dots is cut at its end only, never through the dots of a final yeh', () => {
  // This cuts at the bottom as well as at the end of the line.
  const hides = /overflow: hidden/;
  expect(filesWith((rule) => rule.includes('text-overflow') && hides.test(rule))).toEqual([]);
});

test('a text that ends after some lines has lines high enough for those dots', () => {
  const isLow = (rule: string) =>
    rule.includes('line-clamp') && !rule.includes('line-height: 1.75');
  expect(filesWith(isLow)).toEqual([]);
});
