// A process that kills itself in the middle of a job: `doomed-service.ts FILE MOMENT`.

import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { createService } from '#service/service.ts';
import { MovableClock } from '#service/testing/movable-clock.ts';
import { markingArea } from './marking-area.ts';

const [dataFile = '', fatalMoment] = process.argv.slice(2);

function pass(moment: string): void {
  // SIGKILL cannot be caught, so no cleanup runs and an open transaction is never committed.
  if (moment === fatalMoment) process.kill(process.pid, 'SIGKILL');
}

const { area, job } = markingArea(pass);
const clock = new MovableClock();
const options = { dataFile, origin: 'http://localhost', samplePassword: 'not used', clock };
const service = await createService({ ...options, areas: [area] });
const company = { ...service, organizationId: SAMPLE_COMPANY_ID };
await service.store.transaction(() => job.schedule(company, 'once'));
// The job is committed, but the clock has not moved yet, so it has not begun.
pass('waiting');
// Advancing by nothing runs what is already due, passing "preparing" and "writing" on the way.
await clock.advance(0);
pass('done');
