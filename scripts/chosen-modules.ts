import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { PROJECT_ROOT } from './settings.ts';

/**
 * Loads the modules of a folder that the command line names, or all of them. A module's name is
 * what `namedBy` finds in its path: "mail/gallery", which "mail" chooses too. A figure's name
 * such as "office.frame" chooses the module "office-frame" if there is one, and otherwise "office".
 */
export async function* chosenModules<Module>(folder: string, namedBy = /^(.*)\.ts$/) {
  const directory = join(PROJECT_ROOT, folder);
  const modules = readdirSync(directory, { recursive: true, encoding: 'utf8' })
    .map((path) => ({ path, name: namedBy.exec(path.replaceAll('\\', '/'))?.[1] ?? '' }))
    .filter(({ name }) => name !== '')
    .sort((one, other) => one.name.localeCompare(other.name));
  const choose = (wanted = '') =>
    modules.filter(({ name }) => name === wanted || name.startsWith(`${wanted}/`));

  const chosen = process.argv.slice(2).flatMap((wanted) => {
    const found = [wanted.replace('.', '-'), wanted.split('.')[0]].map(choose);
    return found.find(({ length }) => length > 0) ?? refuse(wanted, modules);
  });
  for (const { path, name } of chosen.length > 0 ? chosen : modules) {
    const module: Module = await import(pathToFileURL(join(directory, path)).href);
    yield { name, module };
  }
}

function refuse(wanted: string, modules: { name: string }[]): never {
  const names = modules.map(({ name }) => name).join(', ');
  console.error(`There is no "${wanted}". Choose from: ${names}.`);
  process.exit(1);
}
