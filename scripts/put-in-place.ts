import { mkdir, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { dirname, join, relative } from 'node:path';
import { DAY_MS } from '#contracts/durations.ts';

const KEPT_FOR_MS = 7 * DAY_MS;
/** Each file that the present version lacks, and since when. */
const RECORD = '.former-files.json';

/**
 * Moves a finished build to where people get it. Pages that are open go on with the version that
 * they began with, so its files stay for some days. `index.html` comes last: it asks for the others.
 */
export async function putInPlace(built: string, folder: string, now = Date.now()): Promise<void> {
  const files = await filesBelow(built);
  const isPage = (file: string) => Number(file === 'index.html');
  for (const file of files.sort((a, b) => isPage(a) - isPage(b))) {
    await mkdir(dirname(join(folder, file)), { recursive: true });
    await rename(join(built, file), join(folder, file));
  }

  const noted = await formerFilesIn(folder);
  const present = new Set(files);
  const former: Record<string, number> = {};
  for (const file of await filesBelow(folder)) {
    if (present.has(file) || file.startsWith('.')) continue;
    const replacedAt = noted[file] ?? now;
    if (now - replacedAt > KEPT_FOR_MS) await rm(join(folder, file));
    else former[file] = replacedAt;
  }
  // Written beside it first: half a record, as on a full disk, would stop each later build.
  await writeFile(join(built, RECORD), JSON.stringify(former));
  await rename(join(built, RECORD), join(folder, RECORD));
}

export async function formerFilesIn(folder: string): Promise<Record<string, number>> {
  const record = await readFile(join(folder, RECORD), 'utf8').catch(() => '{}');
  return JSON.parse(record);
}

/** By their paths from the folder. */
async function filesBelow(folder: string): Promise<string[]> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  return entries
    .filter((entry) => entry.isFile())
    .map((file) => relative(folder, join(file.parentPath, file.name)));
}
