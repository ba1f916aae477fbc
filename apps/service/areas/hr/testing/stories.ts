/*
 * Invents working days for made-up staff from a seeded source of chance and tells each one twice:
 * as presses, corrections and plans given to the company, and as the stretches noted in the
 * person's diary. liveDay draws one story and runs it, while liveNight handles shifts that may
 * cross midnight. Times are minutes counted from the midnight before the shift begins. All draws
 * advance one shared state, so adding, dropping or reordering a draw changes the stories after it.
 */
import { addDays } from '#contracts/calendar-days.ts';
import { MIDNIGHT, type Stretch, type Week } from './diary.ts';
import type { LivedCompany, Moment, Person } from './lived-company.ts';

/**
 * Turns whole hours into minutes and gives each listed day the same stretch: 9 and 17 become [540,
 * 1020].
 */
const weekOf = (days: string, from: number, to: number): Week => ({
  hours: Object.fromEntries(days.split(' ').map((day) => [day, [from * 60, to * 60]])),
});
const EVENING = weekOf('sun mon tue wed thu fri sat', 17, 22);
export const OFFICE = weekOf('mon tue wed thu fri', 9, 17);
/**
 * Hours above 24 reach into the next morning: 30 becomes minute 1800, which is six o'clock.
 */
export const NIGHTS = weekOf('sun mon tue wed thu', 22, 30);
export const WEEKS = [
  OFFICE,
  EVENING,
  weekOf('sun mon tue wed thu', 8, 16),
  weekOf('mon tue wed', 9, 14),
  { ...weekOf('mon tue wed thu', 8, 18), isFree: true },
];

export type Luck = ReturnType<typeof luckOf>;

/** The same for each seed. */
export function luckOf(seed: number) {
  // The seed must be a whole number above zero and no multiple of 2147483647: from 0 the state
  // would stay 0 and each draw would be the same. Products stay far below 2^53, so the remainder
  // is exact.
  let state = seed;
  const next = () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
  // Both ends can come up: between(-25, 25) has 51 outcomes, as next() stays below 1.
  const between = (least: number, most: number) => least + Math.floor(next() * (most - least + 1));
  return {
    between,
    chance: (share: number) => next() < share,
    pick: <Item>(items: readonly Item[]) => items[between(0, items.length - 1)] as Item,
  };
}

interface Scene {
  company: LivedCompany;
  luck: Luck;
  person: Person;
  day: string;
  hours: Stretch;
}

/** What happens to somebody on a working day. The diary notes how it was, whatever was pressed. */
export function liveDay(scene: Scene): void {
  // Repeats are weights: of twelve entries four are ordinaryDay, so it comes up one time in three
  // and each other story one time in twelve.
  const usual = [ordinaryDay, ordinaryDay, ordinaryDay, ordinaryDay, staysAway];
  const rest = [forgetsToStart, forgetsToEnd, plansToStay, goesHomeIll, plansHolidays];
  scene.luck.pick([...usual, ...rest, getsOtherHours, takesTheEveningShift])(scene);
}

export function ordinaryDay({ company, luck, person, day, hours: [start, end] }: Scene): void {
  const from = start + luck.between(-25, 25);
  const lunch = [start + 180, start + 180 + luck.between(0, 30)] as const;
  const to = luck.chance(0.6) ? end - luck.between(0, 40) : end;
  company.press(person, [day, from], 'start');
  // A lunch of zero minutes is not pressed at all, and the two diary stretches then meet at the
  // same minute.
  if (lunch[0] < lunch[1]) {
    company.press(person, [day, lunch[0]], 'end');
    company.press(person, [day, lunch[1]], 'start');
  }
  goAt(company, person, [day, to], end);
  // Who is early has started, but what was agreed begins later.
  const begun = person.diary.weekOn(day).isFree ? from : Math.max(from, start);
  person.diary.wasThere(day, [begun, lunch[0]]);
  person.diary.wasThere(day, [lunch[1], to]);
}

/** A holiday is free from midnight to midnight. */
export function liveNight({ company, luck, person, day, hours: [start, end] }: Scene): void {
  const next = addDays(day, 1);
  const from = company.holidays.has(day) ? MIDNIGHT : start + luck.between(0, 25);
  // Each choice lies before the end of the shift, so the end has to be pressed.
  const leaves = luck.pick([start + 60, end - luck.between(1, 90), end - 1]);
  const to = company.holidays.has(next) ? Math.min(leaves, MIDNIGHT - 1) : leaves;
  // On a holiday the shift can begin at midnight at the earliest, so somebody who would leave at
  // 1380 never comes.
  if (to <= from || luck.chance(0.1)) return;
  const at = (minute: number): Moment =>
    minute < MIDNIGHT ? [day, minute] : [next, minute - MIDNIGHT];
  company.press(person, at(from), 'start');
  company.press(person, at(to), 'end');
  // The whole night is noted under the day it began, with minutes running on past midnight, unlike
  // the presses.
  person.diary.wasThere(day, [from, to]);
}

/** The clock stops by itself where hours have an end. */
function goAt(company: LivedCompany, person: Person, [day, minute]: Moment, end: number): void {
  if (minute < end || person.diary.weekOn(day).isFree) company.press(person, [day, minute], 'end');
}

function staysAway(): void {}

function forgetsToStart({ company, luck, person, day, hours: [start, end] }: Scene): void {
  const from = start + 120 + luck.between(1, 59);
  // Somebody who starts at 667 reports 660 or 675, so the corrected stretch either leaves a gap
  // before the pressed one or overlaps it.
  const round = luck.pick([Math.floor, Math.ceil]);
  const missing = [start, round(from / 15) * 15] as const;
  company.press(person, [day, from], 'start');
  goAt(company, person, [day, end], end);
  const decided = luck.pick<Moment>([
    [day, from + 60],
    [addDays(day, 1), 660],
  ]);
  company.correct(person, day, missing, [day, from + 10], decided);
  person.diary.wasThere(day, missing);
  person.diary.wasThere(day, [from, end]);
}

function forgetsToEnd({ company, luck, person, day, hours: [start, end] }: Scene): void {
  const from = start + luck.between(0, 25);
  // The start is rounded down to a quarter of an hour, so 560 becomes 555. Only this corrected
  // stretch reaches the diary, as no end was pressed.
  const there = [Math.floor(from / 15) * 15, end - 120] as const;
  company.press(person, [day, from], 'start');
  company.correct(person, day, there, [addDays(day, 1), 600]);
  person.diary.wasThere(day, there);
}

function plansToStay({ company, luck, person, day, hours: [start, end] }: Scene): void {
  const from = start + luck.between(30, 60);
  company.press(person, [day, from], 'start');
  const decided = luck.pick<Moment>([
    [day, from + 30],
    [day, end - 30],
  ]);
  // The correction covers the full day before it is over. Leaving at end - 90 still wins in the
  // diary, whether the decision falls before or after that press.
  company.correct(person, day, [start, end], [day, from + 5], decided);
  company.press(person, [day, end - 90], 'end');
  person.diary.wasThere(day, [start, end - 90]);
}

function goesHomeIll(scene: Scene): void {
  const { company, luck, person, day } = scene;
  const [start] = scene.hours;
  const from = start + luck.between(0, 20);
  company.press(person, [day, from], 'start');
  company.press(person, [day, start + 150], 'end');
  person.diary.wasThere(day, [from, start + 150]);
  // The limit is tested before the length is drawn, so a count of six still allows up to three
  // more days.
  if (person.diary.leaveDays('sick') < 7) takeLeave(scene, 'sick', day, luck.between(1, 3));
}

function plansHolidays(scene: Scene): void {
  const { luck, person, day } = scene;
  ordinaryDay(scene);
  const first = addDays(day, luck.between(3, 20));
  if (person.diary.leaveDays('annual') < 10) takeLeave(scene, 'annual', first, luck.between(1, 7));
}

function takeLeave(scene: Scene, kind: 'annual' | 'sick', first: string, length: number): void {
  const { company, luck, day, hours } = scene;
  const { diary } = scene.person;
  const wanted = Array.from({ length }, (_, index) => addDays(first, index));
  const taken = wanted.findIndex((one) => diary.leave.has(one));
  // The leave stops before the first day that already has one. If that is the very first day,
  // nothing remains and the next line returns.
  const days = taken < 0 ? wanted : wanted.slice(0, taken);
  if (!days.some((one) => diary.isAtWork(one))) return;
  // The diary is marked at once, not when the plan runs, so that stories told later already see
  // these days as taken.
  for (const one of days) diary.leave.set(one, kind);
  company.plan([day, hours[0] + 155], async () => {
    const cancel = await company.takeLeave(scene.person, kind, days);
    if (kind === 'sick' || luck.chance(0.7)) return;
    // Annual leave starts at least three days ahead, so cancelling at noon tomorrow comes before
    // its first day.
    company.plan([addDays(day, 1), 720], async () => {
      if (diary.lastDay <= day) return;
      await cancel();
      for (const one of days) diary.leave.delete(one);
    });
  });
}

function getsOtherHours(scene: Scene): void {
  const { company, luck, person, day, hours } = scene;
  ordinaryDay(scene);
  const week = luck.pick(WEEKS);
  // The new hours count from tomorrow, which leaves the ordinary day just told under the old ones.
  company.plan([day, hours[0] + 100], () => company.give(person, week, addDays(day, 1)));
}

function takesTheEveningShift(scene: Scene): void {
  const { company, luck, person, day, hours } = scene;
  const [start, end] = [17 * 60, 22 * 60];
  if (hours[0] >= start) return;
  // The new hours are given at noon, before the earliest possible press at 16:35. No end is
  // pressed, because these hours have one.
  company.plan([day, 720], () => company.give(person, EVENING, day));
  const from = start + luck.between(-25, 25);
  company.press(person, [day, from], 'start');
  person.diary.wasThere(day, [Math.max(from, start), end]);
}
