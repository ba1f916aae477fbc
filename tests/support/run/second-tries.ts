import type { Reporter, TestModule } from 'vitest/node';

/** Names the tests that passed only when tried again: each has a race, to be mended at its cause. */
export class SecondTries implements Reporter {
  onTestRunEnd(files: readonly TestModule[]) {
    for (const file of files) {
      for (const test of file.children.allTests()) {
        if (!test.diagnostic()?.flaky) continue;
        console.warn(`Passed at the second try: ${file.relativeModuleId} > ${test.fullName}`);
        console.warn(test.result().errors?.[0]?.stack);
      }
    }
  }
}
