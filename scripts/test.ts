import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { FAILED_FILES } from './settings.ts';

// `npm test -- files sign` runs the tests whose paths hold one of the names.
const names = process.argv.slice(2);
if (names.length > 0) {
  const isPlain = names.every((name) => /^\w[\w./-]*$/.test(name));
  const found = isPlain && spawnSync(`vitest list --filesOnly ${names.join(' ')}`, { shell: true });
  if (!found || !/\.(test|journey)\./.test(String(found.stdout))) {
    console.error(`No test has "${names.join('" or "')}" in its path.`);
    process.exit(1);
  }
}

// One after the other: the browser runs would starve each other of processor time.
const outcomes = [
  check('types', 'tsc'),
  check('style', 'biome check --error-on-warnings'),
  check('unused code', 'knip'),
  check('rules and service (Node)', tests('node')),
  checkInBrowser('components, 3D and media (Chromium)', 'browser'),
  checkInBrowser('journeys', 'journeys'),
];

console.log();
for (const { name, passed, seconds } of outcomes) {
  console.log(`${passed ? 'passed' : 'FAILED'}  ${name} (${seconds.toFixed(0)} s)`);
}
process.exitCode = outcomes.every(({ passed }) => passed) ? 0 : 1;

function tests(project: string, files = names): string {
  const chosen = files.length > 0 ? ['--passWithNoTests', ...files] : [];
  return ['vitest run --project', project, ...chosen].join(' ');
}

function check(name: string, command: string) {
  console.log(`\n▶ ${name}: ${command}`);
  const startedAt = performance.now();
  const { status } = spawnSync(command, { shell: true, stdio: 'inherit' });
  return { name, passed: status === 0, seconds: (performance.now() - startedAt) / 1000 };
}

/**
 * On a busy machine a browser may run out of time. The files that failed run once more by
 * themselves, from a fresh start. What passes only then has a race, to be mended at its cause.
 */
function checkInBrowser(name: string, project: string) {
  rmSync(FAILED_FILES, { force: true });
  const first = check(name, tests(project));
  if (first.passed || !existsSync(FAILED_FILES)) return first;
  const failed: string[] = JSON.parse(readFileSync(FAILED_FILES, 'utf8'));
  const second = check(`${name}, at the second try`, tests(project, failed));
  return { ...second, seconds: first.seconds + second.seconds };
}
