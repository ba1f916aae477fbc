import { randomUUID } from 'node:crypto';
import type { Automation, RunStepLogEntry } from '#contracts/mail/automations/automations.ts';
import { type StoredRun, stepLogOf } from '#service/areas/mail/automations/automation-records.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';

type StepStatus = RunStepLogEntry['status'];

const GOES_ON: readonly StepStatus[] = ['running', 'deferred'];

/** A step that waits or was put off keeps its one entry until it is over. */
export function logStep(
  company: CompanyContext,
  { id: runId, contactId }: StoredRun,
  { steps }: Pick<Automation, 'steps'>,
  stepIndex: number,
  status: StepStatus,
  error = '',
): void {
  const now = timestamp(company.clock);
  const newest = { orderBy: 'startedAt', descending: true, limit: 1 } as const;
  const [last] = stepLogOf(company).where({ runId }, newest);
  const stepType = steps[stepIndex]?.type;
  if (!stepType) return;
  const begun = last && !last.finishedAt && last.stepType === stepType ? last : undefined;
  stepLogOf(company).save({
    id: randomUUID(),
    runId,
    contactId,
    stepIndex,
    stepType,
    startedAt: now,
    ...begun,
    attempt: (begun?.attempt ?? 0) + (begun?.status === 'running' ? 0 : 1),
    status,
    error,
    finishedAt: GOES_ON.includes(status) ? null : now,
  });
}

/** In milliseconds since the epoch; undefined for a run that does not wait. */
export function waitBegan(company: CompanyContext, runId: string): number | undefined {
  const newest = { orderBy: 'startedAt', descending: true, limit: 1 } as const;
  const [last] = stepLogOf(company).where({ runId }, newest);
  return last?.stepType === 'wait' && !last.finishedAt ? Date.parse(last.startedAt) : undefined;
}

/** When the contact got e-mails from any automation in the last week. */
export function recentSends(company: CompanyContext, contactId: string): number[] {
  const since = timestamp(company.clock, -7 * DAY_MS);
  return stepLogOf(company)
    .where({ contactId, finishedAt: { above: since } })
    .filter(({ stepType, status }) => stepType === 'send_email' && status === 'completed')
    .map(({ finishedAt }) => Date.parse(finishedAt ?? ''));
}
