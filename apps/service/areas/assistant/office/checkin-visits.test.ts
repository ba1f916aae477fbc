/*
 * Checks through a live office that the assistant calls on one person at a time, and not at all
 * when the company has turned visits off. Both tests share a set-up with two people present and
 * two reminders due, then move the clock and count the messages each client got.
 */
import { expect, test } from 'vitest';
import { AILUNE } from '#service/areas/assistant/agents.ts';
import {
  checkinRulesOf,
  storedCheckinRulesOf,
} from '#service/areas/assistant/assistant-settings.ts';
import { reminding } from '#service/areas/assistant/checkin-asking.ts';
import { skipNextCheckins } from '#service/areas/assistant/testing/skip-next-checkins.ts';
import { companyDay } from '#service/directory/company-day.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import { openLiveOffice } from '#service/live/testing/live-office.ts';
import { samplePerson } from '#service/sample/people.ts';

async function askTwo(walkInOffice: boolean) {
  const office = await openLiveOffice();
  const { service } = office;
  await skipNextCheckins(service);
  const [yusuf, sarah] = [await office.enter('employee'), await office.enter('manager')];
  await service.store.transaction(() => {
    storedCheckinRulesOf(service).save({ ...checkinRulesOf(service), walkInOffice });
    // The index serves as the delay: 0 ms for the employee and 1 ms for the manager. This fixes
    // who is visited first.
    for (const [inMs, who] of (['employee', 'manager'] as const).entries()) {
      const userId = samplePerson(who).accountId;
      reminding.schedule(service, { userId, day: companyDay(service) }, { inMs });
    }
  });
  // Counts are totals since the start, not per call. Settling on both sides of the clock lets
  // pending work finish before time moves and before the count.
  async function visitsAfter(seconds: number) {
    await office.settle();
    await office.clock.advance(seconds * SECOND_MS);
    await office.settle();
    return [yusuf, sarah].map((client) => client.received('ai.checkin').length);
  }
  return { yusuf, sarah, visitsAfter };
}

test('Ailune visits one person at a time, once, and only they send her away', async () => {
  const { yusuf, sarah, visitsAfter } = await askTwo(true);
  expect(await visitsAfter(1)).toEqual([1, 0]);
  sarah.send('ai.checkin.close', { agentId: AILUNE.id });
  // The close came from the person who is not being visited, so it is ignored. Fifteen seconds is
  // one retry interval, and the second visit is still held back.
  expect(await visitsAfter(15)).toEqual([1, 0]);
  yusuf.send('ai.checkin.close', { agentId: AILUNE.id });
  // Now the host has closed the visit, so the next retry reaches the second person. The first
  // count staying at 1 shows that nobody is visited twice.
  expect(await visitsAfter(15)).toEqual([1, 1]);
});

test('she stays where she is when the company says so', async () => {
  expect(await (await askTwo(false)).visitsAfter(15)).toEqual([0, 0]);
});
