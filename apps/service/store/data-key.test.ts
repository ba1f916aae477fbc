/*
 * Locks a text with one `DataKey` and unlocks it with fresh ones on the same path, which can only
 * get the key from its file, until that file is deleted.
 */
import { mkdtempSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { DataKey } from './data-key.ts';

test('what was locked opens after a restart, and nowhere without the key', () => {
  const folder = mkdtempSync(join(tmpdir(), 'velkari-key-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const start = () => new DataKey(join(folder, 'data.sqlite'));
  const locked = start().lock('a secret');
  expect(start().unlock(locked)).toBe('a secret');
  // The mask keeps the bits of group and others, of which 0o600 has none.
  expect(statSync(join(folder, 'data.key')).mode & 0o077).toBe(0);
  rmSync(join(folder, 'data.key'));
  expect(start().unlock(locked)).toBeNull();
});
