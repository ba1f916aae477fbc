import { addDays, type Weekday } from '#contracts/calendar-days.ts';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import type { MemberCalls } from '#contracts/people/member-calls.ts';
import { leaveOf } from '#service/areas/hr/leave/leave.ts';
import { holidaysOf } from '#service/areas/hr/schedules/schedules.ts';
import { profilesOf } from '#service/areas/hr/staff.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { Diary, type Stretch, type Week } from './diary.ts';
import { beginAt } from './hr-service.ts';

// The clocks change in New York and in Sydney meanwhile.
export const [FIRST, LAST] = ['2026-02-02', '2026-04-30'] as const;

const weekOf = (days: string, from: number, to: number): Week => ({
  hours: Object.fromEntries(days.split(' ').map((day) => [day, [from * 60, to * 60]])),
});
const WEEKS = {
  office: weekOf('mon tue wed thu fri', 9, 17),
  gulf: weekOf('sun mon tue wed thu', 8, 16),
  short: weekOf('mon tue wed', 9, 14),
  free: { ...weekOf('mon tue wed thu', 8, 18), isFree: true },
  evening: weekOf('sun mon tue wed thu fri sat', 17, 22),
};
type WeekName = keyof typeof WEEKS;
const WEEK_NAMES = Object.keys(WEEKS) as WeekName[];

const PEOPLE: SampleKey[] = ['employee', 'sales', 'support', 'finance', 'newcomer', 'restricted'];
/** Until then, one has not started, and the other's role has no way to record time. */
const FIRST_DAYS = { newcomer: '2026-02-18', restricted: '2026-03-18' };

/** Several people live and work from `FIRST` to `LAST`, each keeping a diary. */
export async function liveQuarter(zone: string, seed: number) {
  beginAt('2026-01-31T00:00:00Z');
  const service = await startTestService();
  const { chance, between, pick } = luckOf(seed);
  const holidays = new Set<string>();
  const diaries = new Map(PEOPLE.map((key) => [key, new Diary(holidays, WEEKS.office)]));
  const diaryOf = (key: SampleKey) => diaries.get(key) as Diary;
  diaryOf('newcomer').firstDay = FIRST_DAYS.newcomer;
  diaryOf('restricted').firstDay = FIRST_DAYS.restricted;

  await service.store.transaction(() => {
    companiesIn(service).update(service.organizationId, { timezone: zone });
    for (const recordsOf of [leaveOf, holidaysOf])
      for (const { id } of recordsOf(service).all()) recordsOf(service).remove(id);
    const { accountId } = samplePerson('newcomer');
    profilesOf(service).update(accountId, { startedOn: FIRST_DAYS.newcomer });
  });

  const agenda: { at: number; act: () => Promise<unknown> }[] = [];
  const plan = (day: string, minute: number, act: () => Promise<unknown>) =>
    agenda.push({ at: instantIn(zone, day, minute), act });
  const clients = new Map<string, TestClient>();
  /** A session ends after a month. */
  const as = async (key: SampleKey) => {
    const span = `${key} ${timestamp(service.clock).slice(0, 9)}`;
    const client = clients.get(span) ?? (await service.signIn(key));
    clients.set(span, client);
    return client.calls<HrCalls>();
  };

  const scheduleIds = new Map<WeekName, string>();
  for (const [name, { hours, isFree }] of Object.entries<Week>(WEEKS)) {
    const days = Object.entries(hours).map(([day, [from, to]]) => ({
      day: day as Weekday,
      start: timeAt(from),
      end: timeAt(to),
    }));
    const kind = isFree ? 'flexible_daily' : 'fixed';
    const schedule = { name, timezone: zone, rules: { kind, days, hoursPerDay: 10 } } as const;
    const { id } = await (await as('hr'))('POST company/hr/schedules')(schedule);
    scheduleIds.set(name as WeekName, id);
  }

  /** From this day on, as the two agree. */
  async function give(key: SampleKey, name: WeekName, from: string) {
    const person = { target: 'person', id: samplePerson(key).accountId } as const;
    const scheduleId = scheduleIds.get(name) ?? null;
    await (await as('hr'))('POST company/hr/schedules/assign')({ ...person, scheduleId });
    diaryOf(key).agree(from, WEEKS[name]);
  }

  async function announceHoliday(day: string) {
    const holiday = { day, name: `Feast of ${day}` };
    holidays.add(day);
    return (await (await as('hr'))('POST company/hr/holidays')(holiday)).id as string;
  }

  async function withdrawHoliday(id: string, day: string) {
    holidays.delete(day);
    await (await as('hr'))('POST company/hr/holidays/:id/remove')(id);
  }

  const press = (key: SampleKey, day: string, minute: number, action: 'start' | 'end') =>
    plan(day, minute, async () => (await as(key))('POST company/hr/attendance/clock')({ action }));

  function liveDay(key: SampleKey, day: string, [start, end]: Stretch) {
    const diary = diaryOf(key);
    /** The clock stops by itself where hours have an end. */
    const goAtTheEnd = () => diary.weekOn(day).isFree && press(key, day, end, 'end');
    const later = (minute: number) =>
      chance(0.5) ? ([day, minute] as const) : ([addDays(day, 1), 11 * 60] as const);

    function correct([from, to]: Stretch, asked: readonly [string, number], decided = asked) {
      const times = {
        workDate: day,
        checkIn: timeAt(from),
        checkOut: timeAt(to),
        reason: 'Forgot',
      };
      plan(...asked, async () => {
        const { id } = await (await as(key))('POST company/hr/attendance/corrections')(times);
        plan(decided[0], decided[1] + 1, async () => {
          const decide = (await as('hr'))('POST company/hr/attendance/corrections/:id/decision');
          await decide(id, { version: 1, decision: 'approved' });
        });
      });
    }

    function askForLeave(minute: number, kind: 'annual' | 'sick', first: string, days: number) {
      const wanted = Array.from({ length: days }, (_, index) => addDays(first, index));
      const taken = wanted.findIndex((one) => diary.leave.has(one));
      const free = taken < 0 ? wanted : wanted.slice(0, taken);
      const last = free.at(-1);
      if (!last || !free.some((one) => diary.isAtWork(one))) return;
      diary.takeLeave(kind, free);
      plan(day, minute, async () => {
        const leave = { leaveTypeId: kind, startsOn: first, endsOn: last, reason: '' };
        const { id } = await (await as(key))('POST company/hr/leave')(leave);
        const decide = (await as('hr'))('POST company/hr/leave/:id/decision');
        await decide(id, { version: 1, decision: 'approved' });
        if (kind === 'sick' || chance(0.7)) return;
        plan(addDays(day, 1), 12 * 60, async () => {
          await (await as(key))('POST company/hr/leave/:id/cancel')(id, { version: 2 });
          for (const one of free) diary.leave.delete(one);
        });
      });
    }

    const ordinaryDay = () => {
      const [from, to] = [start + between(-25, 25), end - between(0, 40)];
      press(key, day, from, 'start');
      const lunch = chance(0.3)
        ? ([start + 180, start + 180 + between(10, 30)] as const)
        : undefined;
      if (lunch) {
        press(key, day, lunch[0], 'end');
        press(key, day, lunch[1], 'start');
      }
      const goes = chance(0.6);
      if (goes) press(key, day, to, 'end');
      else goAtTheEnd();
      diary.wasThere(day, [from, lunch?.[0] ?? from]);
      diary.wasThere(day, [lunch?.[1] ?? from, goes ? to : end]);
    };
    const stories: (() => void)[] = [
      ordinaryDay,
      ordinaryDay,
      ordinaryDay,
      ordinaryDay,
      function staysAway() {},
      function forgetsToStart() {
        const from = start + 120 + between(1, 59);
        const named = (chance(0.5) ? Math.floor(from / 15) : Math.ceil(from / 15)) * 15;
        press(key, day, from, 'start');
        goAtTheEnd();
        correct([start, named], [day, from + 10], later(from + 60));
        diary.wasThere(day, [start, named]);
        diary.wasThere(day, [from, end]);
      },
      function forgetsToEnd() {
        const [from, to] = [start + between(0, 25), end - 120];
        press(key, day, from, 'start');
        const named = [Math.floor(from / 15) * 15, to] as const;
        correct(named, [addDays(day, 1), 10 * 60]);
        diary.wasThere(day, named);
      },
      function plansToStay() {
        const from = start + between(30, 60);
        press(key, day, from, 'start');
        correct([start, end], [day, from + 5], later(end - 30));
        press(key, day, end - 90, 'end');
        diary.wasThere(day, [start, end - 90]);
      },
      function goesHomeIll() {
        const from = start + between(0, 20);
        press(key, day, from, 'start');
        press(key, day, start + 150, 'end');
        diary.wasThere(day, [from, start + 150]);
        if (diary.leaveDays('sick') < 7) askForLeave(start + 155, 'sick', day, between(1, 3));
      },
      function plansHolidays() {
        ordinaryDay();
        if (diary.leaveDays('annual') < 10)
          askForLeave(start + 60, 'annual', addDays(day, between(3, 20)), between(1, 7));
      },
      function getsOtherHours() {
        ordinaryDay();
        plan(day, start + 100, () => give(key, pick(WEEK_NAMES), addDays(day, 1)));
      },
      function takesTheEveningShift() {
        if (start >= 17 * 60) return ordinaryDay();
        plan(day, 12 * 60, () => give(key, 'evening', day));
        const from = 17 * 60 + between(-25, 25);
        press(key, day, from, 'start');
        diary.wasThere(day, [from, 22 * 60]);
      },
    ];
    pick(stories)();
  }

  async function beginDay(day: string) {
    if (day === FIRST_DAYS.restricted) {
      const owner = (await service.signIn('owner')).calls<MemberCalls>();
      await owner('PUT members/:id/role')(samplePerson('restricted').memberId, {
        role: 'employee',
      });
    }
    if (chance(0.1)) {
      const feast = addDays(day, between(4, 14));
      if (!holidays.has(feast)) {
        const id = await announceHoliday(feast);
        plan(addDays(day, 2), 300, async () => {
          if (chance(0.5) || holidays.has(addDays(feast, 1))) return;
          await withdrawHoliday(id, feast);
          await announceHoliday(addDays(feast, 1));
        });
      }
    }
    // A slip that is noticed at once, or when all are still at home at ten.
    const slip = chance(0.15) && !holidays.has(day) ? await announceHoliday(day) : undefined;
    const isNoticed = chance(0.5);
    if (slip) {
      holidays.delete(day);
      if (isNoticed) await withdrawHoliday(slip, day);
      else plan(day, 10 * 60, () => withdrawHoliday(slip, day));
    }
    for (const [key, diary] of diaries) {
      if (chance(0.03)) await give(key, pick(WEEK_NAMES), day);
      const [hours, isAtWork] = [diary.hoursOn(day), diary.isAtWork(day)];
      const isSurprised = slip && !isNoticed && hours && hours[0] < 10 * 60;
      if (isSurprised && !diary.weekOn(day).isFree) diary.excused.add(day);
      if (!hours || !isAtWork) continue;
      if (isSurprised) comeAfterAll(key, day, hours);
      else liveDay(key, day, hours);
    }
  }

  function comeAfterAll(key: SampleKey, day: string, [, end]: Stretch) {
    if (diaryOf(key).excused.has(day) && chance(0.3)) return;
    const from = 10 * 60 + between(1, 60);
    press(key, day, from, 'start');
    press(key, day, end, 'end');
    diaryOf(key).wasThere(day, [from, end]);
  }

  for (const key of PEOPLE) await give(key, 'office', '');
  for (let day: string = FIRST; day <= LAST; day = addDays(day, 1))
    plan(day, 6 * 60, () => beginDay(day));
  plan(addDays(LAST, 2), 12 * 60, async () => {});
  while (agenda.length > 0) {
    agenda.sort((one, other) => other.at - one.at);
    const next = agenda.pop();
    if (!next) break;
    await service.clock.advance(next.at - service.clock.now());
    await next.act();
  }
  return { service, diaries };
}

/** The same for each seed. */
function luckOf(seed: number) {
  let state = seed;
  const next = () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
  const between = (least: number, most: number) => least + Math.floor(next() * (most - least + 1));
  return {
    between,
    chance: (share: number) => next() < share,
    pick: <Item>(items: readonly Item[]) => items[between(0, items.length - 1)] as Item,
  };
}

function timeAt(minute: number): string {
  return new Date(minute * MINUTE_MS).toISOString().slice(11, 16);
}

/** By what the clocks of the zone show, and no helper of ours. */
function instantIn(timeZone: string, day: string, minute: number): number {
  const wall = Date.parse(day) + minute * MINUTE_MS;
  const ahead = (ms: number) =>
    Date.parse(`${new Date(ms).toLocaleString('sv', { timeZone })}Z`) - ms;
  return wall - ahead(wall - ahead(wall));
}
