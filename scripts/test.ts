import { spawnSync } from 'node:child_process';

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

function tests(project: string): string {
  const chosen = names.length > 0 ? ['--passWithNoTests', ...names] : [];
  return ['vitest run --project', project, ...chosen].join(' ');
}

// One after the other: the browser runs would starve each other of processor time.
const CHECKS = {
  types: 'tsc',
  style: 'biome check --error-on-warnings',
  'unused code': 'knip',
  'rules and service (Node)': tests('node'),
  'components, 3D and media (Chromium)': tests('browser'),
  journeys: tests('journeys'),
};

const outcomes = Object.entries(CHECKS).map(([name, command]) => {
  console.log(`\n▶ ${name}: ${command}`);
  const startedAt = performance.now();
  const { status } = spawnSync(command, { shell: true, stdio: 'inherit' });
  return { name, passed: status === 0, seconds: (performance.now() - startedAt) / 1000 };
});

console.log();
for (const { name, passed, seconds } of outcomes) {
  console.log(`${passed ? 'passed' : 'FAILED'}  ${name} (${seconds.toFixed(0)} s)`);
}
process.exitCode = outcomes.every(({ passed }) => passed) ? 0 : 1;
