/*
 * Runs `make` from the `make.ts` of each chosen folder directly under `content`, one after
 * another, and prints its time in rounded seconds.
 */
import { chosenModules } from './chosen-modules.ts';

const programs = chosenModules<{ make(): Promise<void> }>('content', /^([^/]+)\/make\.ts$/);
for await (const { name, module } of programs) {
  const startedAt = performance.now();
  await module.make();
  console.log(`${name}: made in ${Math.round((performance.now() - startedAt) / 1000)} s`);
}
