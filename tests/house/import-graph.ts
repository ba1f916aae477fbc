/*
 * Reads the sources below three folders with regular expressions and turns them into a map from
 * each file to its imports. Tests use the map in two ways: they filter its lists directly, or let
 * `findChain` follow static imports from file to file. Keys and resolved targets are both written
 * from the project's root with forward slashes, which is what lets a target be looked up as the
 * next key.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join, posix } from 'node:path';
import { PROJECT_ROOT } from '#scripts/settings.ts';
import manifest from '../../package.json' with { type: 'json' };

export interface Import {
  /** As written. */
  specifier: string;
  /** A path from the project's root, or the specifier of a package. */
  target: string;
  kind: 'static' | 'type' | 'lazy';
}

export type ImportGraph = ReadonlyMap<string, readonly Import[]>;

/**
 * The part before `from` may run over several lines but stops at a quote, `;` or `=`, so `export
 * const a = 'b'` is no import. `import { type A } from` counts as static: the word must stand
 * before the brace.
 */
const STATEMENT = /^(?:import|export) (type )?(?:[^;'=]+? from )?'([^']+)'/gm;
const LAZY_IMPORT = /\bimport\(\s*'([^']+)'/g;

/** What every source file imports. Tests and their fixtures may import anything: left out. */
export function readImportGraph(): ImportGraph {
  const files = ['apps', 'packages', 'content']
    .flatMap((folder) =>
      readdirSync(join(PROJECT_ROOT, folder), { recursive: true, encoding: 'utf8' }).map((path) =>
        posix.join(folder, path.replaceAll('\\', '/')),
      ),
    )
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|\/testing\//.test(file));
  return new Map(files.map((file) => [file, importsOf(file)]));
}

/** The shortest chain of static imports from a file to a target that `isWanted`. */
export function findChain(graph: ImportGraph, from: string, isWanted: (target: string) => boolean) {
  // Queue and memory in one: a Map's loop also visits entries added while it runs. Files therefore
  // come in order of distance, and the first hit is a shortest chain.
  const chains = new Map([[from, from]]);
  for (const [file, chain] of chains) {
    // Packages are no keys of the graph, so a chain ends at them.
    for (const { target, kind } of graph.get(file) ?? []) {
      if (kind !== 'static') continue;
      // Asked before the check for known files, so that a chain may end where it began: `a → b →
      // a`.
      if (isWanted(target)) return `${chain} → ${target}`;
      if (!chains.has(target)) chains.set(target, `${chain} → ${target}`);
    }
  }
  return undefined;
}

function importsOf(file: string): Import[] {
  const source = readFileSync(join(PROJECT_ROOT, file), 'utf8');
  const found = (kind: Import['kind'], specifier = ''): Import => ({
    specifier,
    target: resolve(file, specifier),
    kind,
  });
  return [
    ...[...source.matchAll(STATEMENT)].map(([, type, from]) =>
      found(type ? 'type' : 'static', from),
    ),
    ...[...source.matchAll(LAZY_IMPORT)].map(([, from]) => found('lazy', from)),
  ];
}

function resolve(file: string, specifier: string): string {
  if (specifier.startsWith('.')) return posix.join(posix.dirname(file), specifier);
  for (const [shortName, folder] of Object.entries(manifest.imports)) {
    const prefix = shortName.slice(0, -1);
    if (specifier.startsWith(prefix)) {
      return posix.join(folder.slice(0, -1), specifier.slice(prefix.length));
    }
  }
  return specifier;
}
