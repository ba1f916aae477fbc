/*
 * Plays five releases into one temporary folder and checks which bundle files `putInPlace` leaves
 * there after each.
 */
import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { DAY_MS } from '#contracts/durations.ts';
import { putInPlace } from './put-in-place.ts';

test('the files of former versions stay until they have been replaced for a week', async () => {
  const root = mkdtempSync(join(tmpdir(), 'velkari-'));
  onTestFinished(() => rmSync(root, { recursive: true }));
  const hosted = join(root, 'hosted');
  // Makes a new build folder, since `putInPlace` moves the files out of it, and passes the day as
  // the present time, so nothing has to wait.
  const release = async (day: number, ...code: string[]) => {
    const built = mkdtempSync(join(root, 'built-'));
    mkdirSync(join(built, 'bundle'));
    for (const name of ['index.html', ...code.map((file) => `bundle/${file}`)]) {
      writeFileSync(join(built, name), `of day ${day}`);
    }
    await putInPlace(built, hosted, day * DAY_MS);
    return readdirSync(join(hosted, 'bundle')).sort();
  };

  expect(await release(0, 'home-1', 'money-1')).toEqual(['home-1', 'money-1']);
  // It stood for a month: its files count as former ones only from now on.
  expect(await release(30, 'home-2', 'money-1')).toEqual(['home-1', 'home-2', 'money-1']);
  // Five: `home-3` and `money-2` are present, `home-1` is former since day 30, `home-2` and
  // `money-1` since day 31.
  expect(await release(31, 'home-3', 'money-2')).toHaveLength(5);
  // What comes back is no longer a former file.
  expect(await release(36, 'home-4', 'money-1')).toHaveLength(6);
  // `home-1` goes after 8 days. `home-2`, replaced on day 31, stays: exactly 7 days is not yet
  // more than a week.
  expect(await release(38, 'home-4', 'money-3')).toEqual([
    'home-2',
    'home-3',
    'home-4',
    'money-1',
    'money-2',
    'money-3',
  ]);
});
