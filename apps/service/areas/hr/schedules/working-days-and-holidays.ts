/*
 * Works out for one company which hours hold for a person on a day and whether work is expected
 * then. The constructor loads schedules, assignments, replaced hours and holidays once, so a
 * change saved later shows only in a new instance. A day's hours come from the replaced ones if it
 * lies before a change, else from the present schedule. Holidays and employment are then judged in
 * the zone of those hours, as instants in milliseconds.
 */
import { addDays } from '#contracts/calendar-days.ts';
import type { ScheduleSource } from '#contracts/people/work-schedules.ts';
import { dayInZone, zonedLocalToIso } from '#contracts/time-zones.ts';
import { daysFrom } from '#rules/people/first-and-last-day.ts';
import { DEFAULT_RULES, weekdayKeyOf } from '#rules/people/schedule-rules.ts';
import type { Employee } from '#service/areas/hr/staff.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { termsOf } from '#service/directory/members.ts';
import { rolesOf } from '#service/directory/roles.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import {
  assignmentsOf,
  formerHolidaysOf,
  type Hours,
  holidaysOf,
  type PastHours,
  pastHoursOf,
  schedulesOf,
} from './schedules.ts';

/**
 * Times are compared as text, which works only for padded ones: '9:00' would count as later than
 * this.
 */
const LAST_END = '23:45';

export interface ScheduleInForce extends Hours {
  id: string | null;
  name: string | null;
  source: ScheduleSource;
}

/** Who works when, as it stands now. Read once for a request, since it may be asked for thousands. */
export class WorkCalendar {
  readonly #now: string;
  readonly #companyWeek: ScheduleInForce;
  /**
   * Holds undefined where the assigned schedule no longer exists, and the lookup then goes on to
   * the next level. A null department finds nothing.
   */
  readonly #assigned: Map<string | null, Omit<ScheduleInForce, 'source'> | undefined>;
  readonly #pastHours: Map<string, PastHours[]>;
  readonly #holidays: Set<string>;
  readonly #formerHolidays: { day: string; from: number; to: number }[];
  readonly #mayRecord: (role: string) => boolean;
  // Asking a time zone is slow, and most people share theirs.
  readonly #todays = new Map<string, string>();
  readonly #instants = new Map<string, number>();

  constructor(company: CompanyContext) {
    const schedules = schedulesOf(company).all();
    const saved = schedules.find(({ isDefault }) => isDefault);
    const { timezone } = companiesIn(company).get(company.organizationId);
    const assignments = assignmentsOf(company).all();
    const pastHours = pastHoursOf(company).all();
    const holidays = holidaysOf(company).all();
    this.#now = timestamp(company.clock);
    this.#companyWeek = saved
      ? { ...saved, source: 'company' }
      : { id: null, name: null, timezone, rules: DEFAULT_RULES, source: 'default' };
    this.#assigned = new Map(
      assignments.map(({ id, scheduleId }) => [id, schedules.find((one) => one.id === scheduleId)]),
    );
    this.#pastHours = new Map(pastHours.map(({ id, periods }) => [id, periods]));
    this.#holidays = new Set(holidays.map(({ day }) => day));
    this.#formerHolidays = formerHolidaysOf(company).all();
    // Holding 'people.read' is what counts here as having a way to record time.
    const roles = rolesOf(company).filter(({ permissions }) => permissions.includes('people.read'));
    const recording = new Set(roles.map(({ id }) => id));
    this.#mayRecord = (role) => recording.has(role);
  }

  scheduleOf({ userId, profile }: Employee): ScheduleInForce {
    const own = this.#assigned.get(userId);
    if (own) return { ...own, source: 'person' };
    const shared = this.#assigned.get(profile.departmentId);
    return shared ? { ...shared, source: 'department' } : this.#companyWeek;
  }

  /**
   * The oldest period that ends after the day is the one that held. With changes on 2026-03-01 and
   * 2026-04-01, 2026-03-15 skips the first period and takes the second, while 2026-04-01 itself
   * gets the present hours.
   */
  hoursOn(person: Employee, day: string): Hours {
    const past = this.#pastHours.get(person.userId)?.find(({ before }) => day < before);
    return past ?? this.hoursNow(person);
  }

  hoursNow(person: Employee): Hours {
    const { timezone, rules } = this.scheduleOf(person);
    return this.#mayRecord(person.member.role)
      ? { timezone, rules }
      : { timezone, rules, isUnrecorded: true };
  }

  /** In the zone of the person's schedule. */
  todayOf(person: Employee): string {
    const { timezone } = this.scheduleOf(person);
    const today = this.#todays.get(timezone) ?? dayInZone(this.#now, timezone);
    this.#todays.set(timezone, today);
    return today;
  }

  isHoliday(day: string): boolean {
    return this.#holidays.has(day);
  }

  holidays(): string[] {
    return [...this.#holidays];
  }

  /**
   * Hours are looked up for each day, so a range across a change of schedule counts each part by
   * its own weekdays.
   */
  workingDays(person: Employee, first: string, last: string): string[] {
    return daysFrom(first, last).filter((day) => {
      const hours = this.hoursOn(person, day);
      const isScheduled = hours.rules.days.some((slot) => slot.day === weekdayKeyOf(day));
      return isScheduled && !this.isHoliday(day) && this.isExpected(person, day, hours);
    });
  }

  /** Nobody is before their first day, while they have left, nor on a day that began as a holiday. */
  isExpected(person: Employee, day: string, hours: Hours): boolean {
    if (this.#isBeforeFirstDay(person, day, hours) || this.#hadLeft(person, day, hours))
      return false;
    // The start of work decides. If a holiday stood from 08:00 to 10:00, someone due at 09:00
    // stays free, but someone due at 10:00 is expected, as the end is exclusive.
    return !this.#formerHolidays.some((holiday) => {
      if (holiday.day !== day) return false;
      const start = this.#startOn(day, hours);
      return holiday.from <= start && start < holiday.to;
    });
  }

  /** Whoever comes back may get a new first day. Until they left, the former one holds. */
  #isBeforeFirstDay({ profile }: Employee, day: string, { timezone }: Hours): boolean {
    const { formerStarts = [] } = profile;
    // The oldest first, so this finds the start that held on that day; later days use the present
    // one. A null start excludes no day.
    const former = formerStarts.find(({ until }) => this.instantOf(day, '00:00', timezone) < until);
    const { startedOn } = former ?? profile;
    return startedOn !== null && day < startedOn;
  }

  /** For the whole day. Before somebody first joined here, they may have worked for the company. */
  #hadLeft({ member }: Employee, day: string, { timezone }: Hours): boolean {
    const terms = termsOf(member);
    const midnight = (date: string) => this.instantOf(date, '00:00', timezone);
    // Each past term is paired with the one after it; without a next start, the absence has no
    // end. Whoever leaves on Tuesday at 15:00 and returns on Thursday at 10:00 is missing on
    // Wednesday only.
    return (member.pastTerms ?? []).some(({ to }, place) => {
      const { from: back = Number.POSITIVE_INFINITY } = terms[place + 1] ?? {};
      return to <= midnight(day) && midnight(addDays(day, 1)) <= back;
    });
  }

  /**
   * Fixed hours begin with the earliest slot of the weekday, other kinds at midnight, as does a
   * day without slots.
   */
  #startOn(day: string, { rules, timezone }: Hours): number {
    const slots = rules.days.filter((slot) => slot.day === weekdayKeyOf(day));
    const [first = '00:00'] = slots.map(({ start }) => start).sort();
    return this.instantOf(day, rules.kind === 'fixed' ? first : '00:00', timezone);
  }

  /** Where the next day begins at midnight, the last end that one can choose stands for that. */
  endOf(day: string, time: string, { rules, timezone }: Hours): number {
    // With slots on Monday from 22:00 to 23:45 and on Tuesday from 00:00, an end at 23:45 on
    // Monday becomes Tuesday's midnight, so no quarter of an hour is lost between them.
    const next = addDays(day, 1);
    const goesOn = rules.days.some(
      (slot) => slot.day === weekdayKeyOf(next) && slot.start === '00:00',
    );
    return goesOn && time >= LAST_END
      ? this.instantOf(next, '00:00', timezone)
      : this.instantOf(day, time, timezone);
  }

  /** In milliseconds. */
  instantOf(day: string, time: string, zone: string): number {
    const key = `${day} ${time} ${zone}`;
    const ms = this.#instants.get(key) ?? Date.parse(zonedLocalToIso(`${day}T${time}`, zone) ?? '');
    this.#instants.set(key, ms);
    return ms;
  }
}
