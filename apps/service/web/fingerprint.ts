import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';

/** What the page puts behind "?v=" in the address of a public file. */
export async function fingerprintOf(file: string): Promise<string> {
  const bytes = await readFile(file);
  return createHash('sha256').update(bytes).digest('base64url').slice(0, 8);
}
