/*
 * Keeps automations, the runs of contacts through them and the log of their steps in three
 * collections, and turns stored records into what callers see. Log entries point to a run and runs
 * to an automation by id. An automation's run totals are not stored but counted from the runs
 * whenever it is shown, so they cannot drift from them.
 */
import type {
  Automation,
  AutomationRun,
  RunStatus,
  RunStepLogEntry,
} from '#contracts/mail/automations/automations.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

export type StoredAutomation = Omit<Automation, 'runs'>;

export interface StoredRun extends Omit<AutomationRun, 'currentStep'> {
  automationId: string;
  contactId: string;
  /** The step that comes next, by its place and by its id: a paused automation may be edited. */
  stepIndex: number;
  stepId: string | null;
}

export interface StoredLogEntry extends RunStepLogEntry {
  runId: string;
  contactId: string;
}

export const automationsOf = companyCollection<StoredAutomation>('mail/automations');

/**
 * Each index starts with the automation, as runs are looked up within one; the second serves the
 * counts and searches by status.
 */
export const runsOf = companyCollection<StoredRun>('mail/automation-runs', {
  indexes: [
    ['automationId', 'enteredAt'],
    ['automationId', 'status', 'enteredAt'],
    ['automationId', 'contactId', 'enteredAt'],
  ],
});

export const stepLogOf = companyCollection<StoredLogEntry>('mail/automation-steps', {
  indexes: [
    ['runId', 'startedAt'],
    ['contactId', 'finishedAt'],
  ],
});

/** A run that still has steps before it, if nobody holds it up. */
export const MOVING: readonly RunStatus[] = ['pending', 'running'];
export const UNFINISHED: readonly RunStatus[] = [...MOVING, 'paused'];

export function unfinishedRuns(company: CompanyContext, automationId: string): StoredRun[] {
  // One query for each status, so the result comes grouped as pending, running, paused and not by
  // time.
  return UNFINISHED.flatMap((status) => runsOf(company).where({ automationId, status }));
}

export function shownAutomation(company: CompanyContext, automation: StoredAutomation): Automation {
  const automationId = automation.id;
  // Adds up one count for each status named. Runs that were cancelled or exited show up in none of
  // the totals below.
  const count = (...statuses: RunStatus[]) =>
    statuses.reduce((sum, status) => sum + runsOf(company).count({ automationId, status }), 0);
  const runs = {
    active: count(...MOVING),
    completed: count('completed'),
    failed: count('failed'),
    paused: count('paused'),
  };
  return { ...automation, runs };
}

export function shownRun(run: StoredRun): AutomationRun {
  const { automationId: _, contactId: __, stepIndex, stepId: ___, ...shown } = run;
  // Places count from 0 in store and from 1 for readers: stepIndex 1 is shown as step 2. A run
  // that has ended stands at no step, so it shows null.
  return { ...shown, currentStep: run.exitedAt ? null : stepIndex + 1 };
}
