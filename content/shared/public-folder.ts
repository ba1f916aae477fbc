import { mkdir, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const PUBLIC_FOLDER = fileURLToPath(new URL('../../apps/web/public', import.meta.url));

/** Where the file lies that the page fetches from `address`, such as "/assets/packs/index.json". */
export const publicPath = (address: string): string => join(PUBLIC_FOLDER, address);

export async function writePublicFile(address: string, data: string | Uint8Array): Promise<void> {
  const path = publicPath(address);
  await mkdir(dirname(path), { recursive: true });
  await writeFile(path, data);
}
