/*
 * Turns events of the activity log into follow-up tasks. An event schedules a job for each
 * matching recipe that is on; the job looks the switch up again, checks the rights of the account
 * behind it, creates the task, notifies that account and logs the run. Switches are stored by
 * recipe key, one account each, and pass to an heir when their owner leaves.
 */
import { randomUUID } from 'node:crypto';
import type { Permission } from '#contracts/accounts/session.ts';
import type { AutomationRun } from '#contracts/company/automation-calls.ts';
import type { Named } from '#contracts/work/work.ts';
import { MAX_WORK_NAME_LENGTH } from '#contracts/work/work-limits.ts';
import { heirOf, tellHeirs } from '#service/areas/hr/heirs.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { addFollowUpTask } from '#service/areas/work/follow-up-task.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { findMember, type Member, permissionsOf } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';
import { companyCollection } from '#service/store/collection.ts';

const ADMIN_PAGE = 'settings?section=automations';

/** Each gives a task to whoever switched it on. */
export interface Recipe {
  /**
   * Also the id of the stored switch and the recipe_key of logged runs, so renaming one turns the
   * recipe off and detaches its history.
   */
  key: string;
  /** An event of the activity log. */
  event: string;
  /**
   * Checked when the recipe is switched on, at each run, and when an heir is sought.
   */
  needs: Permission[];
  task: { en: string; ar: string };
  dueInDays: number;
}

export const RECIPES: readonly Recipe[] = [
  {
    key: 'welcome_customer',
    event: 'customer.created',
    needs: ['crm.read', 'tasks.create'],
    task: { en: 'Welcome call', ar: 'مكالمة ترحيب' },
    dueInDays: 2,
  },
  {
    key: 'deal_handover',
    event: 'deal.won',
    needs: ['sales.read', 'tasks.create'],
    task: { en: 'Hand over to delivery', ar: 'التسليم إلى فريق التنفيذ' },
    dueInDays: 3,
  },
  {
    key: 'project_kickoff',
    event: 'project.created',
    needs: ['projects.read', 'tasks.create'],
    task: { en: 'Plan the kick-off', ar: 'تخطيط اجتماع الانطلاق' },
    dueInDays: 5,
  },
];

/** There only while the recipe of that key is on. */
export const switchesOf = companyCollection<{ id: string; accountId: string }>(
  'automation-switches',
);
export const runsOf = companyCollection<AutomationRun & { id: string }>('automation-runs', {
  indexes: [['created_at']],
});

/** As a job, so that a recipe that fails never undoes what set it off. */
export const recipeRun = defineJob<{ key: string; subject: Named }>({
  name: 'automation/run',
  // The switch is read again because the recipe may have been turned off or passed on since
  // scheduling. If it is off, the job ends without a logged run; if it was passed on, the new
  // owner gets the task.
  run(company, { key, subject }) {
    const recipe = RECIPES.find((one) => one.key === key);
    const accountId = switchesOf(company).find(key)?.accountId;
    if (recipe && accountId)
      logRun(company, key, { log: follow(company, recipe, accountId, subject) });
  },
  // A refusal keeps its own code, such as PERMISSION_LOST; any other error is logged as FAILED.
  giveUp(company, { key }, failure) {
    logRun(company, key, { error_code: failure instanceof Refusal ? failure.code : 'FAILED' });
  },
});

/**
 * Only id and name go into the job, whatever else the record carries.
 */
export function setOffRecipes(company: CompanyContext, event: string, { id, name }: Named): void {
  for (const { key } of RECIPES.filter((recipe) => recipe.event === event)) {
    if (switchesOf(company).find(key)) recipeRun.schedule(company, { key, subject: { id, name } });
  }
}

export function recipesOf(company: CompanyContext, { accountId }: Member): Recipe[] {
  return RECIPES.filter(({ key }) => switchesOf(company).find(key)?.accountId === accountId);
}

/** Or it would fail for good, and only its list of runs would say so. */
export function passOnRecipes(company: CompanyContext, leaver: Member): void {
  for (const { key, needs, task } of recipesOf(company, leaver)) {
    // The heir needs every right of the recipe and automation.admin besides. If nobody qualifies,
    // the switch stays with the leaver.
    const heirId = heirOf(company, leaver, 'automation.admin', ...needs);
    if (!heirId) continue;
    switchesOf(company).save({ id: key, accountId: heirId });
    const name = task[companiesIn(company).get(company.organizationId).locale];
    tellHeirs(company, leaver, [heirId], [{ name, link: ADMIN_PAGE }], ADMIN_PAGE);
  }
}

/**
 * The status follows from which field the outcome has. The outcome is spread last, over the two
 * nulls, so { log: 'x' } gives a completed run whose error_code stays null.
 */
export function logRun(
  company: CompanyContext,
  key: string,
  outcome: { log: string } | { error_code: string },
): void {
  runsOf(company).save({
    id: randomUUID(),
    recipe_key: key,
    status: 'log' in outcome ? 'completed' : 'failed',
    log: null,
    error_code: null,
    created_at: timestamp(company.clock),
    ...outcome,
  });
}

/** Gives the new task's name. */
function follow(
  company: CompanyContext,
  recipe: Recipe,
  accountId: string,
  subject: Named,
): string {
  // An account that is no longer a member counts the same as one that lost a right. The refusal
  // comes before any task is created, and its code ends up in the run log through giveUp.
  const member = findMember(company, accountId);
  if (!member || !recipe.needs.every((right) => permissionsOf(company, member).includes(right))) {
    throw new Refusal(403, 'PERMISSION_LOST', 'Whoever switched it on may no longer do this.');
  }
  const account = accountsIn(company).get(accountId);
  const language = companiesIn(company).get(company.organizationId).locale;
  // Acts as the switch's owner by putting that account into the context. The name joins the task
  // text in the company's language with the subject, as in "Welcome call: During", and is cut to
  // the allowed length. Only for events that begin with "project." is the subject's id a project
  // id; for deal.won the task gets no project.
  const task = addFollowUpTask({ ...company, account }, recipe.dueInDays, {
    name: `${recipe.task[language]}: ${subject.name}`.slice(0, MAX_WORK_NAME_LENGTH),
    project_id: recipe.event.startsWith('project.') ? subject.id : null,
    assignee_ids: [member.id],
  });
  notify(company, [accountId], {
    kind: 'automation',
    title: task.name,
    link: `work/tasks/${task.id}`,
  });
  return task.name;
}
