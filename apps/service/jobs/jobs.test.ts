/*
 * Tests jobs from scheduling to their end, mostly with a job that leaves a mark for each run, so
 * that the list of marks shows what ran and in which order. Time passes only as the tests advance
 * the clock, which lets days of waiting and retrying go by at once. Restarts are tested by opening
 * the same data directory again, once after a real process was killed.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { DAY_MS, HOUR_MS, systemClock, timestamp } from '#service/frame/clock.ts';
import { notFound } from '#service/frame/refusals.ts';
import { startServiceIn, temporaryDirectory } from '#service/testing/data-directory.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { defineJob, type Job } from './job.ts';
import { markingArea, marksIn } from './testing/marking-area.ts';

const DOOMED_SERVICE = join(import.meta.dirname, 'testing/doomed-service.ts');

test.for(['waiting', 'preparing', 'writing', 'done'])(
  'a job whose service is killed while it is %s has run exactly once after the restart',
  { timeout: 60_000 },
  async (moment) => {
    const directory = temporaryDirectory();
    const command = ['--import', 'tsx', DOOMED_SERVICE, join(directory, 'service.sqlite'), moment];
    // The exit event gives the code and the signal. Seeing SIGKILL proves that the child reached
    // the moment, rather than crashing earlier or finishing.
    const [, signal] = await once(spawn(process.execPath, command, { stdio: 'inherit' }), 'exit');
    expect(signal).toBe('SIGKILL');

    const service = await startServiceIn(directory, markingArea().area);
    // At "writing" the mark was already saved, but the kill came before the commit, so it is gone
    // with the transaction.
    expect(marksIn(service)).toEqual(moment === 'done' ? ['once'] : []);
    await service.clock.advance(DAY_MS);
    expect(marksIn(service)).toEqual(['once']);
  },
);

test('jobs run in their order, unless refused, replaced or called off', async () => {
  const { area, job } = markingArea();
  const service = await startTestService(area);
  job.schedule(service, 'second', { at: timestamp(service.clock, 2000) });
  // The same key gives the same id, so the next call replaces this job before its timer can run
  // it.
  job.schedule(service, 'replaced', { inMs: 10, key: 'a' });
  job.schedule(service, 'first', { inMs: 1000, key: 'a' });
  job.schedule(service, 'called off', { key: 'b' });
  job.cancel(service, 'b');
  // The throw undoes both steps: "refused" is never stored, and "first" stays although it was
  // cancelled here.
  const refused = service.store.transaction(() => {
    job.schedule(service, 'refused');
    job.cancel(service, 'a');
    throw notFound();
  });
  await expect(refused).rejects.toThrow();
  await service.clock.advance(999);
  expect(marksIn(service)).toEqual([]);
  await service.clock.advance(DAY_MS);
  expect(marksIn(service)).toEqual(['first', 'second']);
});

test('a job that schedules itself each second runs ten times in ten seconds', async () => {
  // The job schedules its own key while its run is still in the transaction that removes it. The
  // new record must survive that removal, giving runs at 1, 2 and so on up to 10 seconds.
  const { area, job } = markingArea((moment, company) => {
    if (moment === 'writing') job.schedule(company, 'tick', { inMs: 1000, key: 'tick' });
  });
  const service = await startTestService(area);
  job.schedule(service, 'tick', { inMs: 1000, key: 'tick' });
  await service.clock.advance(10_000);
  expect(marksIn(service)).toHaveLength(10);
});

test('after a weekend off, what no longer matters is given up, and the rest is made up for', async () => {
  const directory = temporaryDirectory();
  const before = markingArea();
  const friday = await startServiceIn(directory, before.area);
  const inADay = timestamp(friday.clock, DAY_MS);
  before.job.schedule(friday, 'reminder', { at: timestamp(friday.clock, 1000), until: inADay });
  before.job.schedule(friday, 'invoice', { at: timestamp(friday.clock, 1000) });
  friday.dispose();

  // Without fake timers this moves only the date. Two days are past the reminder's limit of one
  // day, while the invoice has no limit.
  vi.setSystemTime(Date.now() + 2 * DAY_MS);
  onTestFinished(() => void vi.useRealTimers());
  const monday = await startServiceIn(directory, markingArea().area);
  await monday.clock.advance(1000);
  expect(marksIn(monday)).toEqual(['gave up reminder', 'invoice']);
});

test('requests go on during slow work, whose result is dropped once it is called off', async () => {
  let finish = () => {};
  const slowWork = new Promise<void>((resolve) => (finish = resolve));
  const { area, job } = markingArea(() => slowWork);
  const service = await startTestService(area);
  job.schedule(service, 'late', { key: 'a' });
  // Not awaited yet, since the job hangs in its slow part until `finish` is called; the sign-in
  // must get through meanwhile.
  const running = service.clock.advance(0);
  await service.signIn('owner');
  job.cancel(service, 'a');
  finish();
  await running;
  expect(marksIn(service)).toEqual([]);
});

// Three hiccups use up the three waits and the fourth try succeeds; a fourth failure gives up. A
// refusal gives up after the first try. A failed run leaves no mark of its own, as its transaction
// is undone.
test.each([
  { failure: new Error('a hiccup'), times: 3, tries: 4, marks: ['it'] },
  { failure: new Error('broken'), times: 9, tries: 4, marks: ['gave up it'] },
  { failure: notFound(), times: 9, tries: 1, marks: ['gave up it'] },
])('failing $times times with $failure.message ends in $marks', async (expected) => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  onTestFinished(() => log.mockRestore());
  let tries = 0;
  const { area, job } = markingArea((moment) => {
    if (moment === 'writing' && ++tries <= expected.times) throw expected.failure;
  });
  const service = await startTestService(area);
  job.schedule(service, 'it');
  await service.clock.advance(DAY_MS);
  expect([tries, marksIn(service)]).toEqual([expected.tries, expected.marks]);
});

test.each([new Error('broken'), notFound()])('what comes daily outlasts %s', async (failure) => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  onTestFinished(() => log.mockRestore());
  const runs = vi.fn(() => {});
  runs.mockImplementation(() => {
    throw failure;
  });
  // The type is written out because `planNext` refers to the constant within its own initial
  // value.
  const daily: Job<null> = defineJob({
    name: 'marks/daily',
    run: runs,
    planNext: (company) => daily.schedule(company, null, { inMs: DAY_MS, key: 'daily' }),
  });
  const service = await startTestService({ name: 'marks', jobs: [daily] });
  daily.schedule(service, null, { key: 'daily' });
  // An hour covers all the retries, which take 11 minutes and 10 seconds, so the chain has moved
  // on to the next day before the failures stop.
  await service.clock.advance(HOUR_MS);
  runs.mockReset();
  await service.clock.advance(2 * DAY_MS);
  expect(runs).toHaveBeenCalledTimes(2);
});

test('a job that no area lists is refused at once, not lost later', async () => {
  const service = await startTestService();
  // The call throws while scheduling, before anything is stored.
  expect(() => markingArea().job.schedule(service, 'it')).toThrow('No area lists');
});

test('the system’s clock can wait longer than Node’s timers, and is never early', () => {
  vi.useFakeTimers();
  const task = vi.fn();
  // Node's timers hold at most about 24.8 days, and a longer delay would fire almost at once.
  systemClock.after(30 * DAY_MS, task);
  vi.advanceTimersByTime(30 * DAY_MS - 10);
  // Node's timers and the time of day can differ by a millisecond.
  vi.setSystemTime(Date.now() - 1);
  // The timers have now counted the full 30 days, but the date is a millisecond short, so the task
  // must wait for that one too.
  vi.advanceTimersByTime(10);
  expect(task).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(task).toHaveBeenCalledOnce();
});
