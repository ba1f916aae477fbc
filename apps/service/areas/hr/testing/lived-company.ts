/*
 * Drives a test service through simulated days by running planned actions in order of time. Each
 * action is awaited after the service's clock has moved to its instant, and may plan further ones.
 * Clock presses and corrections are put on the agenda, while schedules, holidays and leave take
 * effect at once, at whatever time the clock then shows.
 */
import { WEEKDAYS, type Weekday } from '#contracts/calendar-days.ts';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import { MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import type { TestService } from '#service/testing/test-service.ts';
import { type Diary, MIDNIGHT, type Stretch, type Week } from './diary.ts';

export interface Person {
  key: SampleKey;
  diary: Diary;
}

/**
 * The minute counts from the day's midnight and may pass 1440: 1500 is 01:00 on the next day.
 */
export type Moment = readonly [day: string, minute: number];

/** A company in which people do things at times of their own clocks, and HR decides. */
export class LivedCompany {
  /**
   * Changed in place, so that diaries holding this same set see each holiday come and go.
   */
  readonly holidays = new Set<string>();
  readonly #service: TestService;
  readonly #zone: string;
  readonly #agenda: { at: number; act: () => Promise<unknown> }[] = [];
  readonly #clients = new Map<string, TestClient>();
  /**
   * Keyed by the object itself, so an equal but separate week gets a schedule of its own.
   */
  readonly #scheduleIds = new Map<Week, string>();

  constructor(service: TestService, zone: string) {
    this.#service = service;
    this.#zone = zone;
  }

  plan([day, minute]: Moment, act: () => Promise<unknown>): void {
    this.#agenda.push({ at: instantIn(this.#zone, day, minute), act });
  }

  /** Until nobody plans anything any more. */
  async live(): Promise<void> {
    while (this.#agenda.length > 0) {
      // Latest first, so that pop takes the earliest. Of two actions at the same instant, the one
      // planned last runs first. Sorting again each round places what the previous action planned.
      this.#agenda.sort((one, other) => other.at - one.at);
      const next = this.#agenda.pop();
      if (!next) return;
      await this.#service.clock.advance(next.at - this.#service.clock.now());
      await next.act();
    }
  }

  async as(key: SampleKey) {
    // A session ends after a month.
    const span = `${key} ${timestamp(this.#service.clock).slice(0, 9)}`;
    // The key keeps the date up to the tens of the day, so 2026-02-10 to 2026-02-19 share a client
    // and the 20th signs in anew.
    const client = this.#clients.get(span) ?? (await this.#service.signIn(key));
    this.#clients.set(span, client);
    return client.calls<HrCalls>();
  }

  press({ key }: Person, moment: Moment, action: 'start' | 'end'): void {
    // Signing in waits until the action runs, so the session belongs to that time and not to the
    // planning.
    this.plan(moment, async () =>
      (await this.as(key))('POST company/hr/attendance/clock')({ action }),
    );
  }

  /** From this day on, as the two agree. */
  async give({ key, diary }: Person, week: Week, from: string): Promise<void> {
    // The assignment carries no date and counts from the service's present, so the clock should
    // stand on the day given to the diary.
    const hr = await this.as('hr');
    const scheduleId = this.#scheduleIds.get(week) ?? (await this.#addSchedule(week));
    const person = { target: 'person', id: samplePerson(key).accountId } as const;
    await hr('POST company/hr/schedules/assign')({ ...person, scheduleId });
    diary.agree(from, week);
  }

  async #addSchedule(week: Week): Promise<string> {
    // A stretch past midnight becomes two slots. Monday's [1320, 1800] gives 22:00 to 23:45 on
    // Monday and 00:00 to 06:00 on Tuesday; the remainder of 7 wraps the last weekday to the
    // first.
    const days = Object.entries(week.hours).flatMap(([key, [from, to]]) => {
      const day = key as Weekday;
      if (to <= MIDNIGHT) return [{ day, start: timeAt(from), end: timeAt(to) }];
      const next = WEEKDAYS[(WEEKDAYS.indexOf(day) + 1) % 7] as Weekday;
      // The latest end that the page offers.
      const evening = { day, start: timeAt(from), end: '23:45' };
      return [evening, { day: next, start: '00:00', end: timeAt(to - MIDNIGHT) }];
    });
    const kind = week.isFree ? 'flexible_daily' : 'fixed';
    const rules = { kind, days, hoursPerDay: 10 } as const;
    const schedule = { name: 'Hours', timezone: this.#zone, rules };
    const { id } = await (await this.as('hr'))('POST company/hr/schedules')(schedule);
    this.#scheduleIds.set(week, id);
    return id;
  }

  async announceHoliday(day: string): Promise<string> {
    this.holidays.add(day);
    const holiday = { day, name: `Feast of ${day}` };
    return (await (await this.as('hr'))('POST company/hr/holidays')(holiday)).id;
  }

  async withdrawHoliday(id: string, day: string): Promise<void> {
    this.holidays.delete(day);
    await (await this.as('hr'))('POST company/hr/holidays/:id/remove')(id);
  }

  correct({ key }: Person, day: string, [from, to]: Stretch, asked: Moment, decided = asked) {
    const times = { workDate: day, checkIn: timeAt(from), checkOut: timeAt(to), reason: 'Forgot' };
    this.plan(asked, async () => {
      const { id } = await (await this.as(key))('POST company/hr/attendance/corrections')(times);
      // Planned only now because the id comes with the answer. The extra minute puts the decision
      // after the request even when both are given the same moment.
      this.plan([decided[0], decided[1] + 1], async () => {
        const decide = (await this.as('hr'))('POST company/hr/attendance/corrections/:id/decision');
        await decide(id, { version: 1, decision: 'approved' });
      });
    });
  }

  /** Asked for and approved. Gives the way to cancel it. */
  async takeLeave({ key }: Person, leaveTypeId: string, days: readonly string[]) {
    // Only the ends of the range are sent, so the days have to be in order. A single day serves as
    // both.
    const [startsOn = '', endsOn = startsOn] = [days[0], days.at(-1)];
    const leave = { leaveTypeId, startsOn, endsOn, reason: '' };
    const { id } = await (await this.as(key))('POST company/hr/leave')(leave);
    const decide = (await this.as('hr'))('POST company/hr/leave/:id/decision');
    await decide(id, { version: 1, decision: 'approved' });
    // The approval was given on version 1, so cancelling names version 2.
    return async () => (await this.as(key))('POST company/hr/leave/:id/cancel')(id, { version: 2 });
  }
}

/**
 * Reads the minute as a time on the first UTC day, so 1320 gives 22:00 and 1440 would wrap to
 * 00:00.
 */
function timeAt(minute: number): string {
  return new Date(minute * MINUTE_MS).toISOString().slice(11, 16);
}

/** By what the clocks of the zone show, and no helper of ours. */
function instantIn(timeZone: string, day: string, minute: number): number {
  // The wall time is first taken as UTC, then shifted by the zone's offset. The second pass
  // matters near a clock change: for 05:00 in New York on 2026-03-08, the first gives 10:00Z with
  // the old offset, the second 09:00Z with the new one.
  const wall = Date.parse(day) + minute * MINUTE_MS;
  const ahead = (ms: number) =>
    Date.parse(`${new Date(ms).toLocaleString('sv', { timeZone })}Z`) - ms;
  return wall - ahead(wall - ahead(wall));
}
