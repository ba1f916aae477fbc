import { readdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { PROJECT_ROOT } from './settings.ts';

/**
 * Loads the modules of a folder that the command line names, or all of them. A name such as
 * "office.frame" chooses the module "office-frame" if there is one, and otherwise "office".
 */
export async function* chosenModules<Module>(folder: string, fileIn = (name: string) => name) {
  const directory = join(PROJECT_ROOT, folder);
  const entries = readdirSync(directory).filter((entry) => entry !== 'shared');
  const nameOf = (entry: string) => basename(entry, '.ts');
  const names = entries.map(nameOf);
  const wanted = process.argv
    .slice(2)
    .map((name) => names.find((own) => own === name.replace('.', '-')) ?? name.split('.')[0]);

  const unknown = wanted.find((name) => !names.includes(name ?? ''));
  if (unknown) {
    console.error(`There is no "${unknown}". Choose from: ${names.join(', ')}.`);
    process.exit(1);
  }
  for (const entry of entries) {
    if (wanted.length > 0 && !wanted.includes(nameOf(entry))) continue;
    const module: Module = await import(pathToFileURL(join(directory, fileIn(entry))).href);
    yield { name: nameOf(entry), module };
  }
}
