import { spawnSync } from 'node:child_process';

// One after the other: the browser runs would starve each other of processor time.
const CHECKS = {
  types: 'tsc',
  style: 'biome check --error-on-warnings',
  'rules and service (Node)': 'vitest run --project node',
  'components, 3D and media (Chromium)': 'vitest run --project browser',
  journeys: 'vitest run --project journeys',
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
