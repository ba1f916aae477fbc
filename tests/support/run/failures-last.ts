import type { Reporter, SerializedError, TestCase, TestModule } from 'vitest/node';

/**
 * Names what failed below all else, as of a long log often only the end is kept. A test that
 * passed only when tried again has a race, to be mended at its cause.
 */
export class FailuresLast implements Reporter {
  onTestRunEnd(files: readonly TestModule[], unhandled: readonly SerializedError[]) {
    const tests = files.flatMap((file) => [...file.children.allTests()]);
    for (const test of tests) {
      if (test.diagnostic()?.flaky) tell('Passed at the second try', test);
    }
    for (const { message } of [...files.flatMap((file) => file.errors()), ...unhandled]) {
      console.warn(`FAILED outside a test: ${message}`);
    }
    for (const test of tests) {
      if (test.result().state === 'failed') tell('FAILED', test);
    }
  }
}

function tell(outcome: string, test: TestCase) {
  console.warn(`${outcome}: ${test.module.relativeModuleId} > ${test.fullName}`);
  const [error] = test.result().errors ?? [];
  const place = error?.stacks?.find(({ file }) => !file.includes('node_modules'));
  console.warn(`  ${error?.message.split('\n', 3).join('\n  ')}`);
  if (place) console.warn(`  at ${place.file}:${place.line}`);
}
