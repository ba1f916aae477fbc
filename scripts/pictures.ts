/*
 * Lets each chosen module of `tests/pictures` draw into its own folder under the data directory,
 * one after another. The folder is made before `draw` is called.
 */
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { chosenModules } from './chosen-modules.ts';
import { DATA_DIRECTORY } from './settings.ts';

const subjects = chosenModules<{ draw(folder: string): Promise<void> }>('tests/pictures');
for await (const { name, module } of subjects) {
  const folder = join(DATA_DIRECTORY, 'pictures', name);
  await mkdir(folder, { recursive: true });
  await module.draw(folder);
  console.log(`${name}: ${folder}`);
}
