import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'libsql';

export class DataInUse extends Error {}

/**
 * A second service would clear away the uploads under way in the first, and might set its data
 * aside. The lock is SQLite's, so it ends with its process however that ends. Gives its release.
 */
export function lockData(directory: string): () => void {
  mkdirSync(directory, { recursive: true });
  const lock = new Database(join(directory, 'service.lock'));
  try {
    lock.exec('BEGIN EXCLUSIVE');
  } catch (cause) {
    lock.close();
    if ((cause as { code?: string }).code !== 'SQLITE_BUSY') throw cause;
    throw new DataInUse(`Another service is using the data in ${directory}.`, { cause });
  }
  return () => {
    if (lock.open) lock.close();
  };
}
