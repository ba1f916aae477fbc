/*
 * Starts a test service at a chosen instant and gives calls signed in as sample people. The time
 * is set before the service starts, so its sample data is built around that instant.
 */
import { expect, onTestFinished, vi } from 'vitest';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import type { ScheduleRules } from '#contracts/people/work-schedules.ts';
import { DEFAULT_RULES } from '#rules/people/schedule-rules.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

/** Makes what starts next, and its sample, begin at this instant. */
export function beginAt(instant: string): void {
  // Has to run inside a test, since the real time comes back through that test's own finish hook.
  vi.setSystemTime(instant);
  onTestFinished(() => void vi.useRealTimers());
}

export async function startHrService(instant: string) {
  beginAt(instant);
  const service = await startTestService();
  const as = async (key: SampleKey) => (await service.signIn(key)).calls<HrCalls>();
  return {
    service,
    as,
    // The clock takes a distance, not an instant: from 10:00 to 12:30 it advances by 9,000,000 ms.
    moveTo: (later: string) => service.clock.advance(Date.parse(later) - service.clock.now()),
    async giveSchedule(key: SampleKey, timezone: string, rules: ScheduleRules = DEFAULT_RULES) {
      const hr = await as('hr');
      const { id } = await hr('POST company/hr/schedules')({ name: timezone, timezone, rules });
      const person = { target: 'person', id: samplePerson(key).accountId } as const;
      await hr('POST company/hr/schedules/assign')({ ...person, scheduleId: id });
      return id;
    },
  };
}

/**
 * The caller has to await the result, or the test may end before the check does.
 */
export function expectRefusal(attempt: Promise<unknown>, code: string) {
  return expect(attempt).rejects.toMatchObject({ code });
}
