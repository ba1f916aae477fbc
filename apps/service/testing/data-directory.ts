/*
 * Gives tests a directory that outlasts a single service, and starts services in it on a clock
 * that the test moves. Services started in the same directory share one data file, which is how a
 * restart is played through. Both functions register their own clean-up, so they must be called
 * while a test runs.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { AREAS } from '#service/areas/areas.ts';
import type { Area } from '#service/frame/area.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { createService } from '#service/service.ts';
import { MovableClock } from './movable-clock.ts';

/** For tests of restarts. It is removed when the running test ends. */
export function temporaryDirectory(): string {
  const directory = mkdtempSync(join(tmpdir(), 'velkari-service-'));
  onTestFinished(() => rmSync(directory, { recursive: true }));
  return directory;
}

export async function startServiceIn(directory: string, ...moreAreas: Area[]) {
  const clock = new MovableClock();
  const service = await createService({
    dataFile: join(directory, 'service.sqlite'),
    origin: 'http://localhost',
    samplePassword: SAMPLE_PASSWORD,
    clock,
    areas: [...AREAS, ...moreAreas],
  });
  // Vitest calls these in reverse order, so the service is disposed of before a directory made
  // earlier is removed.
  onTestFinished(service.dispose);
  return { ...service, clock, organizationId: SAMPLE_COMPANY_ID };
}
