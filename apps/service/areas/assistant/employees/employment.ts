/*
 * Takes an AI employee from hire to termination and keeps their desk and their delegated right to
 * act alone in step with the stored record. A hire is checked, saved as a draft and made active by
 * a scheduled job. Later edits and status steps start from the stored record and refuse one that
 * is terminated. All these paths end in saveEmployee, which also writes the place in use and tells
 * listeners that agents changed. Clean-up that reads the old record, such as forgetting memories,
 * has to come before that save.
 */
import { randomUUID } from 'node:crypto';
import type { HireBody } from '#contracts/assistant/ai-admin-calls.ts';
import type { LifecycleAction } from '#contracts/assistant/ai-employees.ts';
import { aiEmployeesOf, type StoredAiEmployee } from '#service/areas/assistant/ai-employees.ts';
import { endVoiceCalls } from '#service/areas/assistant/voice-calls.ts';
import { releaseTickets } from '#service/areas/support/releasing-tickets.ts';
import { placesInUseOf } from '#service/areas/worlds/places-in-use.ts';
import { SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { revise } from '#service/frame/versions.ts';
import { defineJob } from '#service/jobs/job.ts';
import { changedFields, isSwitchOrNumber, logAudit } from '#service/records/audit.ts';
import { checkJob } from './job-checks.ts';
import { forget, forgetExpired } from './memories.ts';

/**
 * Shared with the sample employees, so that their grant carries the same scope as one given
 * through jobFrom.
 */
export const DELEGATED_SCOPE = 'support.low_risk_actions';
const STARTS_AFTER_MS = 3 * SECOND_MS;

/**
 * For each action, the statuses it may start from, the one it leads to and the name it is logged
 * under. Only terminate accepts a draft, and no step starts from terminated, so that status is
 * final.
 */
const STEPS = {
  pause: { from: ['active'], to: 'paused', logged: 'ai.employee.paused' },
  resume: { from: ['paused'], to: 'active', logged: 'ai.employee.resumed' },
  terminate: {
    from: ['draft', 'active', 'paused'],
    to: 'terminated',
    logged: 'ai.employee.terminated',
  },
} as const;

export function hire(caller: MemberContext, body: HireBody): StoredAiEmployee {
  checkJob(caller, body);
  const id = randomUUID();
  startingWork.schedule(caller, { id }, { inMs: STARTS_AFTER_MS, key: id });
  logAudit(caller, 'ai.employee.hired', `ai_employee:${id}`, body.name);
  return saveEmployee(caller, {
    ...jobFrom(caller, body),
    id,
    employmentStatus: 'draft',
    hiredAt: null,
    createdAt: timestamp(caller.clock),
    version: 1,
  });
}

/** No screen activates a draft: here it starts work by itself. */
export const startingWork = defineJob({
  name: 'ai-employees/start-work',
  // Looks the employee up afresh, because three seconds have passed since the hire. One who was
  // terminated in between is no longer a draft and stays as they are.
  run(company, { id }: { id: string }): void {
    const employee = aiEmployeesOf(company).get(id);
    if (employee.employmentStatus !== 'draft') return;
    const hiredAt = timestamp(company.clock);
    saveEmployee(company, { ...employee, employmentStatus: 'active', hiredAt });
  },
});

export function changeJob(caller: MemberContext, id: string, version: number, body: HireBody) {
  const before = aiEmployeesOf(caller).get(id);
  demandEmployed(before);
  const changed = revise(before, version, jobFrom(caller, body, before));
  checkJob(caller, body, before);
  // Must run before the save below, since it reads the old retention period from the stored record
  // and compares it with the new one.
  forgetExpired(caller, id, body.memory);
  // The consent is a field of the request alone. The record keeps delegations in its place, so it
  // is left out of the comparison for the audit log.
  const { delegationConsent, ...job } = body;
  const news = changedFields<typeof job>(before, job, isSwitchOrNumber);
  logAudit(caller, 'ai.employee.updated', `ai_employee:${id}`, changed.name, ...news);
  if (changed.name !== before.name) caller.events.emit('renamed', { id, name: changed.name });
  return saveEmployee(caller, changed);
}

/** The same step again changes nothing: its answer may have been lost. */
export function changeStatus(caller: MemberContext, id: string, action: LifecycleAction) {
  const employee = aiEmployeesOf(caller).get(id);
  const { from, to, logged } = STEPS[action];
  if (employee.employmentStatus === to) return employee;
  demandEmployed(employee);
  // Of the statuses in STEPS only a draft can get here: terminated was refused above and the
  // target status has already returned. Pausing or resuming a draft therefore fails, while
  // terminating one works.
  if (!from.some((status) => status === employee.employmentStatus)) {
    throw conflict('EMPLOYEE_NOT_STARTED', 'This AI Employee has not started work yet.');
  }
  if (to !== 'active') endWork(caller, id);
  if (to === 'terminated') forget(caller, id, 'all');
  logAudit(caller, logged, `ai_employee:${id}`, employee.name);
  // Termination also gives up the desk and the delegation. With world null, saveEmployee removes
  // the place in use. A pause keeps both for the return.
  return saveEmployee(caller, {
    ...employee,
    ...(to === 'terminated' && { world: null, delegations: [] }),
    employmentStatus: to,
  });
}

/**
 * The place is stored under the employee's own id, so one employee holds at most one desk and
 * remove needs nothing but that id.
 */
export function saveEmployee(company: CompanyContext, employee: StoredAiEmployee) {
  const { id, name: label, world } = employee;
  const places = placesInUseOf(company);
  if (world) {
    const part = { list: 'entities', id: world.deskEntityId } as const;
    places.save({ id, kind: 'ai_desk', label, worldId: world.worldId, part });
  } else {
    places.remove(id);
  }
  company.events.emit('aiAgentsChanged', { organizationId: company.organizationId });
  return aiEmployeesOf(company).save(employee);
}

/** A delegation stays with whoever granted it, until the consent is withdrawn. */
function jobFrom(caller: MemberContext, body: HireBody, before?: StoredAiEmployee) {
  const { delegationConsent, ...job } = body;
  // Only the first grant counts. If one member granted it and another edits the job with consent
  // still given, the first name and time stay. Once consent or the autonomy level is dropped the
  // list is empty, and the next grant bears the name of whoever gives it.
  const [granted] = before?.delegations ?? [];
  const delegation = granted ?? {
    scope: DELEGATED_SCOPE,
    grantedBy: caller.account.name,
    grantedAt: timestamp(caller.clock),
  };
  const isDelegated = delegationConsent && job.autonomy === 'autonomous_low_risk';
  return { ...job, delegations: isDelegated ? [delegation] : [] };
}

function demandEmployed({ employmentStatus }: StoredAiEmployee): void {
  if (employmentStatus !== 'terminated') return;
  throw conflict('EMPLOYEE_TERMINATED', 'This AI Employee has been terminated.');
}

function endWork(caller: MemberContext, id: string): void {
  releaseTickets(caller, (holder) => holder.id === id);
  // Calls are ended only after the commit, so a change that is rolled back cuts nobody off.
  // Tickets are released within the change itself.
  caller.store.afterCommit(() => endVoiceCalls(caller, ({ agentId }) => agentId === id));
}
