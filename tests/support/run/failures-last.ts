/*
 * When a run ends, this prints a short warning for each error of a file, a failed test or the run
 * itself. Meanwhile a set gathers the paths of the files concerned, which are then written out as
 * one JSON array.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { relative } from 'node:path';
import type { Reporter, SerializedError, TestCase, TestModule } from 'vitest/node';
import { DATA_DIRECTORY, FAILED_FILES, PROJECT_ROOT } from '#scripts/settings.ts';

/**
 * Names what failed below all else, as of a long log often only the end is kept, and leaves the
 * files for a second try.
 */
export class FailuresLast implements Reporter {
  onTestRunEnd(files: readonly TestModule[], unhandled: readonly SerializedError[]) {
    const failed = new Set<string>();
    for (const file of files) {
      if (!file.ok()) failed.add(file.relativeModuleId);
      for (const { message } of file.errors()) tell(file.relativeModuleId, message);
      for (const test of file.children.allTests('failed')) tellOf(test);
    }
    // These errors come apart from the files' own. Their path is made relative, like the ids
    // above, so that the set holds a file once.
    for (const { message, VITEST_TEST_PATH: path } of unhandled) {
      tell(path ? relative(PROJECT_ROOT, String(path)) : 'outside the tests', message);
      if (path) failed.add(relative(PROJECT_ROOT, String(path)));
    }
    // Nothing is written then, even if an error outside the tests was told.
    if (failed.size === 0) return;
    mkdirSync(DATA_DIRECTORY, { recursive: true });
    writeFileSync(FAILED_FILES, JSON.stringify([...failed]));
  }
}

function tellOf(test: TestCase) {
  const [error] = test.result().errors ?? [];
  const place = error?.stacks?.find(({ file }) => !file.includes('node_modules'));
  const where = place ? `:${place.line}` : '';
  tell(`${test.module.relativeModuleId}${where} > ${test.fullName}`, error?.message);
}

function tell(place: string, message = '') {
  console.warn(`FAILED: ${place}\n  ${message.split('\n', 3).join('\n  ')}`);
}
