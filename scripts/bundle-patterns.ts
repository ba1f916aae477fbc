import { relative } from 'node:path';
import type { Plugin } from 'vite';
import { PROJECT_ROOT, WEB_ROOT } from './settings.ts';

interface Group {
  name: string;
  test?: RegExp;
}

/** A file that is renamed would leave its bundle unnoticed, and the entry pages would grow. */
export function checkBundlePatterns(groups: readonly Group[]): Plugin {
  return {
    name: 'check-bundle-patterns',
    apply: ({ root }, { command }) => command === 'build' && root === WEB_ROOT,
    buildEnd(failure) {
      if (failure) return;
      const paths = [...this.getModuleIds()].map((id) => relative(PROJECT_ROOT, id));
      const lost = groups.flatMap(({ name, test }) =>
        (test ? lostNames(test, paths) : []).map((lostName) => `"${lostName}" of "${name}"`),
      );
      if (lost.length > 0) this.error(`In vite.config.ts, no file is meant by ${lost.join(', ')}.`);
    },
  };
}

/** The names in a pattern that are in no path, or all of it when it matches none. */
export function lostNames(pattern: RegExp, paths: readonly string[]): string[] {
  if (!paths.some((path) => pattern.test(path))) return [pattern.source];
  const names = pattern.source.match(/[a-z][\w-]{3,}/gi) ?? [];
  const all = paths.join('\n').toLowerCase();
  return names.filter((name) => !all.includes(name.toLowerCase()));
}
