import { addDays, WEEKDAYS, weekdayOf } from '#contracts/calendar-days.ts';
import type { ProjectHealth } from '#contracts/work/work.ts';
import { MAX_UPDATE_LENGTH } from '#contracts/work/work-limits.ts';
import { isOverdue } from '#rules/work/due-rules.ts';
import { checkinRulesOf } from '#service/areas/assistant/assistant-settings.ts';
import {
  checkinOn,
  checkinsOf,
  draftsOf,
  type StoredLine,
} from '#service/areas/assistant/checkins.ts';
import { notifyAsAilune } from '#service/areas/assistant/on-behalf.ts';
import { lastWeekdayOf, workingDaysOf } from '#service/areas/hr/personal-calendar.ts';
import { type Employee, findEmployee, staffOf } from '#service/areas/hr/staff.ts';
import { readersAmong } from '#service/areas/work/assignees.ts';
import {
  isListed,
  type Project,
  projectsOf,
  tasksOf,
  updatesOf,
} from '#service/areas/work/work-records.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { companyDay } from '#service/directory/company-day.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { companyCollection } from '#service/store/collection.ts';
import { summaryOf } from './answer-rules.ts';

const WEEK_CLOSES = '17:00';

/** By recipient and kind: the day of the last such notification. */
const toldOf = companyCollection<{ id: string; day: string }>('checkin-news');

const languageOf = (company: CompanyContext) =>
  companiesIn(company).get(company.organizationId).locale;

/** After a confirmed check-in. Later ones replace the same jobs, so nobody hears of each. */
export function planTeamNews(company: CompanyContext, person: Employee): void {
  const { today: day, instantOf } = workingDaysOf(company, person);
  const until = (on: string, time: string) =>
    Math.max(0, instantOf(on, time) - company.clock.now());
  const managerId = person.profile.managerUserId;
  if (managerId) {
    const inMs = until(day, checkinRulesOf(company).lastCall);
    tellingManager.schedule(company, { managerId, day }, { inMs, key: managerId });
  }
  const closing = WEEKDAYS.indexOf(lastWeekdayOf(company));
  const weekEnd = addDays(day, (closing - weekdayOf(day) + 7) % 7);
  closingWeek.schedule(company, { weekEnd }, { inMs: until(weekEnd, WEEK_CLOSES), key: weekEnd });
}

/** When the company has chosen another last call. Nobody hears twice of a day. */
export function planTeamNewsAnew(company: CompanyContext): void {
  for (const person of staffOf(company)) {
    const { today } = workingDaysOf(company, person);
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
    for (const { userId } of answeredInWeek(company, weekEnd)) {
      const managerId = findEmployee(company, userId)?.profile.managerUserId;
      if (managerId) tellManagerOnce(company, managerId, 'ailune_team_week', weekEnd);
    }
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

function answeredInWeek(company: CompanyContext, weekEnd: string) {
  const day = { from: addDays(weekEnd, -6), upTo: weekEnd };
  return checkinsOf(company).where({ day, status: 'answered' }, { orderBy: 'day' });
}

/** One for the owner of each project that the week's answers speak of. Gives the new ones. */
export function writeDrafts(company: CompanyContext, weekEnd: string) {
  const moves = answeredInWeek(company, weekEnd)
    .flatMap(({ actions }) => actions)
    .filter(({ ok, kind }) => ok && kind === 'status');
  return projectsOf(company)
    .where({ status: 'active' })
    .flatMap((project) => {
      const own = moves.filter(({ projectId }) => projectId === project.id);
      return own.length > 0 ? writeDraft(company, project, weekEnd, own) : [];
    });
}

function writeDraft(
  company: CompanyContext,
  project: Project,
  weekEnd: string,
  moves: StoredLine[],
) {
  const id = `${project.id}.${weekEnd}`;
  const owner = project.members.find(({ role }) => role === 'owner');
  const [ownerId] = readersAmong(company, 'projects.read', (member) => member.id === owner?.id);
  if (!ownerId || draftsOf(company).find(id)) return [];
  const lastMoves = [...new Map(moves.map((move) => [move.taskId, move])).values()];
  return draftsOf(company).save({
    id,
    projectId: project.id,
    project: project.name,
    ownerId,
    weekEnd,
    health: healthOf(company, project),
    body: summaryOf(lastMoves, languageOf(company)).slice(0, MAX_UPDATE_LENGTH),
    isSettled: false,
  });
}

/** As last reported, but never better than the tasks look. */
function healthOf(company: CompanyContext, { id }: Project): ProjectHealth {
  const [last] = updatesOf(company).where(
    { project_id: id },
    { orderBy: 'created_at', descending: true },
  );
  const today = companyDay(company);
  const isInTrouble = tasksOf(company)
    .where({ project_id: id })
    .filter(isListed)
    .some((task) => task.status === 'blocked' || isOverdue(task, today));
  const reported = last?.health ?? 'on_track';
  return reported === 'on_track' && isInTrouble ? 'at_risk' : reported;
}
