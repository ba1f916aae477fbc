/*
 * Holds the project's import graph, read once when the tests load, against the rules of its layers
 * and areas. The table of rules and the test for circles follow chains of static imports, so a
 * forbidden target also counts when it is reached through other files. The remaining tests look at
 * single imports through `importsWhere`. Offenders are gathered as `file → target` and compared
 * with an empty list, so a failure shows where to look.
 */
import { expect, test } from 'vitest';
import { findChain, type Import, readImportGraph } from './import-graph.ts';

const graph = readImportGraph();

const REACT = /^(react|react-dom|react-router|lucide-react)(\/|$)/;
const ENGINE_3D = /^@babylonjs\//;
/**
 * Each pattern keeps its own `^` inside the joined one. Flags would be lost, since only the
 * sources are joined.
 */
const anyOf = (...patterns: RegExp[]) => new RegExp(patterns.map(({ source }) => source).join('|'));

/** What core may know of the areas: their rules, shared state and words. */
const AREA_LEAVES = /-(words|rules)\.ts$|\/world\/(state|vocabulary)\//;

// `from` picks the files where chains start, `never` the targets that may not turn up along them.
// Type and lazy imports break none of these rules, because `findChain` passes over them.
test.each([
  {
    rule: 'contracts import nothing of ours',
    from: /^packages\/contracts\//,
    never: /^(apps|content|packages\/rules)\//,
  },
  {
    rule: 'rules know contracts and each other only, and neither 3D nor screens',
    from: /^packages\/rules\//,
    never: anyOf(/^(apps|content)\//, REACT, ENGINE_3D),
  },
  {
    rule: 'the local service knows neither the page nor the desktop process',
    from: /^apps\/service\//,
    never: /^apps\/(web|desktop)\//,
  },
  {
    rule: 'the page knows neither the service nor the desktop process',
    from: /^apps\/web\//,
    never: /^(apps\/(service|desktop)|content|scripts|tests)\/|^node:/,
  },
  {
    rule: 'the desktop process knows the page by its contracts only',
    from: /^apps\/desktop\//,
    never: /^apps\/(web|service)\//,
  },
  {
    rule: 'only its own runtime loads Electron, which under Node would start a download',
    from: /^apps\/desktop\/(?!runtime\/electron)/,
    never: /^electron(-updater)?$/,
  },
  {
    rule: 'core loads areas on demand',
    from: /^apps\/web\/core\//,
    never: anyOf(ENGINE_3D, /^apps\/web\/(?!core\/)/),
    except: AREA_LEAVES,
  },
  {
    rule: 'the scene and the engine show no components',
    from: /^apps\/web\/world\/(scene|engine)\//,
    never: /^apps\/web\/(?!core\/errors\/).*\.tsx$/,
  },
  {
    rule: 'the 3D engine is imported by its deep paths',
    from: /^apps\//,
    never: /^@babylonjs\/(core|loaders)(\/index\.js)?$/,
  },
])('$rule', ({ from, never, except }) => {
  // An excepted target is let through, but the search goes on behind it: what a rules file of an
  // area imports is judged as well.
  const isForbidden = (target: string) => never.test(target) && !except?.test(target);
  const chains = [...graph.keys()]
    .filter((file) => from.test(file))
    .flatMap((file) => findChain(graph, file, isForbidden) ?? []);
  expect(chains).toEqual([]);
});

test('imports run in no circle', () => {
  // Files without a static import of another suspect are dropped, pass after pass, until a pass
  // drops none. With `a → b → c`, c goes first, and then b and a have nothing left to hold them.
  // What stays lies on a circle or leads into one.
  const suspects = new Map(graph);
  for (let before = Infinity; suspects.size < before; ) {
    before = suspects.size;
    for (const [file, imports] of suspects) {
      const isTied = imports.some(({ target, kind }) => kind === 'static' && suspects.has(target));
      if (!isTied) suspects.delete(file);
    }
  }
  // A suspect that merely leads into a circle finds no chain back to itself and is not reported.
  const isItself = (file: string) => (target: string) => target === file;
  const circles = [...suspects.keys()].flatMap(
    (file) => findChain(graph, file, isItself(file)) ?? [],
  );
  expect(circles).toEqual([]);
});

test('no area imports a page of another statically', () => {
  // `apps/web/mail/inbox-page.tsx` belongs to `apps/web/mail`.
  const areaOf = (file: string) => file.split('/').slice(0, 3).join('/');
  const isForeignPage = (file: string, target: string) =>
    /(?<!\/lazy)-page\.tsx$/.test(target) && areaOf(target) !== areaOf(file);
  expect(
    importsWhere((file, { target, kind }) => kind === 'static' && isForeignPage(file, target)),
  ).toEqual([]);
});

/** Core and the office are layers with the rules above, not areas. */
const AREA =
  /^apps\/(service\/areas|web\/business|web(?!\/(core|world|communications|entry|xr)\/))\/[^/]+\//;

test('an area is entered only by its public files', () => {
  const trespasses = (file: string, { target, kind }: Import) => {
    // The match ends with a slash, so `mail/` is not taken for the beginning of `mailbox/`.
    const area = target.match(AREA)?.[0];
    // Type imports are judged here too; a lazy one may enter anywhere.
    if (!area || file.startsWith(area) || kind === 'lazy') return false;
    if (/-area\.ts$/.test(target)) return file !== 'apps/service/areas/areas.ts';
    if (/-(rules|words|texts|api|links)\.ts$/.test(target)) return false;
    // Reached by what the two lines above did not settle. `parts/list.ts` trespasses by its slash,
    // `work-records.ts` at the top does not.
    return /\/|-routes\.ts$/.test(target.slice(area.length));
  };
  const advice = 'public are the top folder, without routes, and *-rules|words|texts|api|links.ts';
  expect(importsWhere(trespasses), advice).toEqual([]);
});

test('the page takes only types from a table of calls, whose schemas are heavy', () => {
  // A lazy import offends as well, since it loads the schemas when it runs.
  const loadsCalls = (file: string, { target, kind }: Import) =>
    file.startsWith('apps/web/') && kind !== 'type' && /^packages\/.*-calls\.ts$/.test(target);
  expect(importsWhere(loadsCalls)).toEqual([]);
});

test('relative imports stay inside their folder', () => {
  expect(importsWhere((_, { specifier }) => specifier.startsWith('..'))).toEqual([]);
});

function importsWhere(offends: (file: string, found: Import) => boolean): string[] {
  return [...graph].flatMap(([file, imports]) =>
    imports.filter((found) => offends(file, found)).map(({ target }) => `${file} → ${target}`),
  );
}
