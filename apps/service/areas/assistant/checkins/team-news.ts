/*
 * Plans and sends the news that follows confirmed check-ins: a daily notice to the manager, and a
 * weekly round that tells managers and gives project owners their drafts. Planning just schedules
 * keyed jobs. Settings, staff and answers are read when a job runs, so later changes still count.
 * Notices to managers pass through one guard against repeats.
 */
import { addDays, WEEKDAYS, weekdayOf } from '#contracts/calendar-days.ts';
import { checkinRulesOf } from '#service/areas/assistant/assistant-settings.ts';
import { checkinOn } from '#service/areas/assistant/checkins.ts';
import { notifyAsAilune } from '#service/areas/assistant/on-behalf.ts';
import { lastWeekdayOf, workingDaysOf } from '#service/areas/hr/personal-calendar.ts';
import { type Employee, findEmployee, staffOf } from '#service/areas/hr/staff.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { companyCollection } from '#service/store/collection.ts';
import { answeredInWeek, writeDrafts } from './project-drafts.ts';

const WEEK_CLOSES = '17:00';

/** By recipient and kind: the day of the last such notification. */
const toldOf = companyCollection<{ id: string; day: string }>('checkin-news');

/** After a confirmed check-in. Later ones replace the same jobs, so nobody hears of each. */
export function planTeamNews(company: CompanyContext, person: Employee): void {
  const { today: day, instantOf } = workingDaysOf(company, person);
  // A time already past would give a negative wait, so it becomes 0 and the job is due at once.
  const until = (on: string, time: string) =>
    Math.max(0, instantOf(on, time) - company.clock.now());
  const managerId = person.profile.managerUserId;
  if (managerId) {
    const inMs = until(day, checkinRulesOf(company).lastCall);
    // The key is the manager, not the person, so two people who confirm on one day share a single
    // notice.
    tellingManager.schedule(company, { managerId, day }, { inMs, key: managerId });
  }
  const closing = WEEKDAYS.indexOf(lastWeekdayOf(company));
  // Days until the closing weekday, 0 if that is today. With closing at index 4 and today at 6: (4
  // - 6 + 7) % 7 = 5. Adding 7 keeps the result from going negative.
  const weekEnd = addDays(day, (closing - weekdayOf(day) + 7) % 7);
  closingWeek.schedule(company, { weekEnd }, { inMs: until(weekEnd, WEEK_CLOSES), key: weekEnd });
}

/** When the company has chosen another last call. Nobody hears twice of a day. */
export function planTeamNewsAnew(company: CompanyContext): void {
  for (const person of staffOf(company)) {
    const { today } = workingDaysOf(company, person);
    // Whoever has not answered yet is planned for when they confirm.
    if (checkinOn(company, person.userId, today).status === 'answered')
      planTeamNews(company, person);
  }
}

export const tellingManager = defineJob({
  name: 'assistant/tell-manager',
  run(company, { managerId, day }: { managerId: string; day: string }): void {
    tellManagerOnce(company, managerId, 'ailune_team_update', day);
  },
});

export const closingWeek = defineJob({
  name: 'assistant/close-week',
  run(company, { weekEnd }: { weekEnd: string }): void {
    // One manager may come up many times here; the guard lets the first through and drops the
    // rest.
    for (const { userId } of answeredInWeek(company, weekEnd)) {
      const managerId = findEmployee(company, userId)?.profile.managerUserId;
      if (managerId) tellManagerOnce(company, managerId, 'ailune_team_week', weekEnd);
    }
    // Just the newly stored drafts come back, so a repeated run does not notify an owner again.
    for (const { ownerId, project } of writeDrafts(company, weekEnd)) {
      notifyAsAilune(company, ownerId, {
        kind: 'ailune_project_draft',
        title: project,
        link: 'ailune/updates',
      });
    }
  },
});

function tellManagerOnce(
  company: CompanyContext,
  managerId: string,
  kind: string,
  day: string,
): void {
  // One record per manager and kind, overwritten each time. It holds back a repeat of the latest
  // day told, not of earlier ones.
  const id = `${managerId} ${kind}`;
  const isWanted = checkinRulesOf(company).notifyManager && findEmployee(company, managerId);
  if (!isWanted || toldOf(company).find(id)?.day === day) return;
  toldOf(company).save({ id, day });
  notifyAsAilune(company, managerId, {
    kind,
    title: { says: 'teamUpdates' },
    link: 'ailune/team',
  });
}
