/*
 * Simulates a quarter of work in a test service while a diary for each person notes what should
 * come out. The calendar is cleared and schedules are given first; then three actions are planned
 * for each day, and running them plans the presses. All draw on one source of luck made from the
 * seed, so changing the order of the draws changes the quarter that a seed yields.
 */
import { addDays } from '#contracts/calendar-days.ts';
import type { MemberCalls } from '#contracts/people/member-calls.ts';
import { leaveOf } from '#service/areas/hr/leave/leave.ts';
import { holidaysOf } from '#service/areas/hr/schedules/schedules.ts';
import { profilesOf } from '#service/areas/hr/staff.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { startTestService, type TestService } from '#service/testing/test-service.ts';
import { Diary, type Week } from './diary.ts';
import { beginAt } from './hr-service.ts';
import { LivedCompany, type Person } from './lived-company.ts';
import {
  type Luck,
  liveDay,
  liveNight,
  luckOf,
  NIGHTS,
  OFFICE,
  ordinaryDay,
  WEEKS,
} from './stories.ts';

// The clocks change in New York and in Sydney meanwhile.
export const [FIRST, LAST] = ['2026-02-02', '2026-04-30'] as const;

/**
 * Goes into both the diary and the stored profile, which have to agree on it.
 */
const NEWCOMERS_FIRST_DAY = '2026-02-18';
const PEOPLE: { key: SampleKey; week?: Week; firstDay?: string; lastDay?: string }[] = [
  { key: 'employee' },
  { key: 'support' },
  { key: 'finance' },
  { key: 'manager', week: NIGHTS },
  { key: 'sales', lastDay: '2026-04-09' },
  { key: 'newcomer', firstDay: NEWCOMERS_FIRST_DAY },
  // Until then, this role has no way to record time.
  { key: 'restricted', firstDay: '2026-03-18' },
];

/** Several people live and work from `FIRST` to `LAST`, each keeping a diary. */
export async function liveQuarter(zone: string, seed: number) {
  // Two days ahead of the first planned day, so that schedules are in force before anybody works.
  beginAt('2026-01-31T00:00:00Z');
  const service = await startTestService();
  await service.store.transaction(() => clearCalendar(service, zone));
  const company = new LivedCompany(service, zone);
  const people: Person[] = [];
  for (const { key, week = OFFICE, ...term } of PEOPLE) {
    // Every diary gets the company's own set, not a copy, so later holidays reach it too.
    const person = { key, diary: new Diary(company.holidays, term) };
    await company.give(person, week, '');
    people.push(person);
  }
  const luck = luckOf(seed);
  for (let day: string = FIRST; day <= LAST; day = addDays(day, 1)) {
    // Holidays move at 05:00, before the day is planned at 06:00 from what then holds. Staff
    // change at 23:00.
    company.plan([day, 300], () => moveHolidays(company, luck, day));
    company.plan([day, 360], () => beginDay(company, luck, people, day));
    company.plan([day, 1380], () => changeStaff(service, day));
  }
  // Does nothing itself, but takes the clock to noon two days after the end, past the last night's
  // work.
  company.plan([addDays(LAST, 2), 720], async () => {});
  await company.live();
  return { service, people };
}

function clearCalendar(service: TestService, timezone: string): void {
  companiesIn(service).update(service.organizationId, { timezone });
  // Leave and holidays from the sample are in no diary, so they would show up as differences.
  for (const recordsOf of [leaveOf, holidaysOf])
    for (const { id } of recordsOf(service).all()) recordsOf(service).remove(id);
  const { accountId } = samplePerson('newcomer');
  profilesOf(service).update(accountId, { startedOn: NEWCOMERS_FIRST_DAY });
}

/** On the eve of the first day, and on the evening of the last. */
async function changeStaff(service: TestService, day: string): Promise<void> {
  const owner = (await service.signIn('owner')).calls<MemberCalls>();
  for (const { key, firstDay, lastDay } of PEOPLE) {
    const { memberId } = samplePerson(key);
    // For a first day on 2026-03-18, the role changes at 23:00 on the 17th.
    if (key === 'restricted' && firstDay === addDays(day, 1))
      await owner('PUT members/:id/role')(memberId, { role: 'employee' });
    if (lastDay === day) await owner('POST members/:id/remove')(memberId);
  }
}

async function moveHolidays(company: LivedCompany, luck: Luck, day: string): Promise<void> {
  const feast = addDays(day, luck.between(4, 14));
  if (luck.chance(0.9) || company.holidays.has(feast)) return;
  const id = await company.announceHoliday(feast);
  // Two days on, the feast is still ahead, so its day has not begun and nobody is excused by the
  // withdrawal. Half of the time it moves to the next day, unless that is a holiday already.
  company.plan([addDays(day, 2), 310], async () => {
    const next = addDays(feast, 1);
    if (luck.chance(0.5) || company.holidays.has(next)) return;
    await company.withdrawHoliday(id, feast);
    await company.announceHoliday(next);
  });
}

async function beginDay(company: LivedCompany, luck: Luck, people: Person[], day: string) {
  const isSlip = luck.chance(0.07) && !company.holidays.has(day);
  if (isSlip) {
    // Entered for today, and noticed at ten.
    const id = await company.announceHoliday(day);
    // The diaries should treat this as a working day although the service lists a holiday until
    // ten. Left in the set, it would make isAtWork false below and nobody would come.
    company.holidays.delete(day);
    company.plan([day, 600], () => company.withdrawHoliday(id, day));
  }
  for (const person of people) {
    const { diary } = person;
    if (diary.lastDay < day) continue;
    if (diary.weekOn(day) === NIGHTS) {
      const hours = diary.hoursOn(day);
      if (hours) liveNight({ company, luck, person, day, hours });
      continue;
    }
    // Before the hours are read, so that a new week counts from this very day.
    if (luck.chance(0.03)) await company.give(person, luck.pick(WEEKS), day);
    // Read before the day is excused: hoursOn gives nothing for an excused day, and its end is
    // still needed below.
    const [hours, isAtWork] = [diary.hoursOn(day), diary.isAtWork(day)];
    // Minute 600 is ten o'clock, when the holiday is withdrawn. A start at 540 falls within it,
    // one at 600 does not.
    const isSurprised = isSlip && hours !== undefined && hours[0] < 600;
    // A flexible day counts from midnight, before the entry at 06:00, so it stays expected.
    if (isSurprised && !diary.weekOn(day).isFree) diary.excused.add(day);
    if (!hours || !isAtWork) continue;
    if (isSurprised) comeAfterAll(company, luck, person, day, hours[1]);
    else (diary.lastDay === day ? ordinaryDay : liveDay)({ company, luck, person, day, hours });
  }
}

/**
 * Whoever is excused may stay away; the others come regardless. Work starts after ten, once the
 * holiday is gone, and the diary notes the same stretch that is pressed.
 */
function comeAfterAll(company: LivedCompany, luck: Luck, person: Person, day: string, end: number) {
  if (person.diary.excused.has(day) && luck.chance(0.3)) return;
  const from = 600 + luck.between(1, 60);
  company.press(person, [day, from], 'start');
  company.press(person, [day, end], 'end');
  person.diary.wasThere(day, [from, end]);
}
