/*
 * Keeps the company's AI employees and answers whether one of them is at work. Presence is not
 * stored: it follows from the employment status, the assistant's switch and the schedule at the
 * moment of asking. Terminated employees remain in the collection, so a lookup by id still finds
 * them, while employedAiOf leaves them out.
 */
import type { HireBody } from '#contracts/assistant/ai-admin-calls.ts';
import type { AgentPresence, AiEmployee } from '#contracts/assistant/ai-employees.ts';
import { isOpenAt } from '#service/areas/support/business-hours.ts';
import { businessHoursOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { isAssistantOn } from './assistant-settings.ts';

/** Its `version` counts changes of the job; a change of status leaves it as it is. */
export interface StoredAiEmployee
  extends Omit<HireBody, 'delegationConsent'>,
    Pick<AiEmployee, 'id' | 'employmentStatus' | 'delegations' | 'hiredAt' | 'createdAt'> {
  version: number;
}

export const aiEmployeesOf = companyCollection<StoredAiEmployee>('ai-employees');

/** Without the terminated ones, which stay on file. */
export function employedAiOf(company: CompanyContext): StoredAiEmployee[] {
  return aiEmployeesOf(company)
    .all()
    .filter(({ employmentStatus }) => employmentStatus !== 'terminated');
}

/** One that only drafts, or may send nothing, leaves the talking to people. Ailune does not. */
export function answersCustomers(company: CompanyContext, agentId: string): boolean {
  // Ailune has no record here, so an unknown id counts as able to answer.
  const employee = aiEmployeesOf(company).find(agentId);
  if (!employee) return true;
  return employee.autonomy !== 'draft_only' && employee.tools.includes('send_support_reply');
}

export function presenceOf(company: CompanyContext, employee: StoredAiEmployee): AgentPresence {
  const reason = absenceOf(company, employee);
  // Only a pause shows as 'paused'; every other reason, such as 'outside_hours', shows as
  // 'offline'.
  const away = reason === 'paused' ? 'paused' : 'offline';
  return { status: reason ? away : 'online', reason, providerHealth: 'OK' };
}

/**
 * The first reason that applies wins. A paused employee in a company that has switched the
 * assistant off is reported as paused, not as disabled. Null means at work.
 */
function absenceOf(company: CompanyContext, { employmentStatus, schedule }: StoredAiEmployee) {
  if (employmentStatus !== 'active') return employmentStatus;
  if (!isAssistantOn(company)) return 'company_disabled';
  const isOff = schedule.mode === 'hours' && isClosed(company, schedule.businessHoursId);
  return isOff ? 'outside_hours' : null;
}

function isClosed(company: CompanyContext, businessHoursId: string): boolean {
  const hours = businessHoursOf(company).find(businessHoursId);
  // A schedule whose business hours no longer exist counts as open, so the employee stays at work.
  return hours !== undefined && !isOpenAt(company.clock.now(), hours);
}
