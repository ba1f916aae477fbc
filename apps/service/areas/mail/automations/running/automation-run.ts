import type { RunStatus } from '#contracts/mail/automations/automations.ts';
import { contactsOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import {
  automationsOf,
  MOVING,
  runsOf,
  type StoredAutomation,
  type StoredRun,
  unfinishedRuns,
} from '#service/areas/mail/automations/automation-records.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { timeZoneOf } from './contact-time-zone.ts';
import { logStep, waitBegan } from './step-log.ts';
import { takeStep } from './steps.ts';
import { endOfWait } from './wait-and-frequency-rules.ts';

/** One step of one run, which schedules the next: what is done stays done if a later one fails. */
export const walking = defineJob({
  name: 'mail/automation-run',
  run(company, { id }: { id: string }) {
    const run = runsOf(company).get(id);
    const automation = automationsOf(company).get(run.automationId);
    if (automation.status !== 'active' || !MOVING.includes(run.status)) return;
    walk(company, automation, run);
  },
  giveUp(company, { id }) {
    const run = runsOf(company).get(id);
    const automation = automationsOf(company).get(run.automationId);
    logStep(company, run, automation, placeIn(automation, run), 'failed', 'STEP_FAILED');
    endRun(company, run, 'failed', 'STEP_FAILED');
  },
});

/**
 * After a pause, in which the steps may have changed: a wait that is gone holds nobody, and one of
 * another length counts from when it began. A time of day that passed meanwhile comes again.
 */
export function resumeRun(company: CompanyContext, run: StoredRun): void {
  const { steps } = automationsOf(company).get(run.automationId);
  const step = steps.find(({ id }) => id === run.stepId);
  const contact = contactsOf(company).find(run.contactId);
  const since = step?.type === 'wait' && waitBegan(company, run.id);
  const from = step?.type === 'wait' && step.until ? company.clock.now() : since;
  const waitUntil =
    since && from && contact
      ? new Date(endOfWait(step, from, timeZoneOf(company, contact))).toISOString()
      : (step && run.waitUntil) || null;
  const resumed = { ...run, status: 'running', waitUntil } as const;
  walkOn(company, runsOf(company).save(resumed));
}

/** At once, or when its wait is over. */
export function walkOn(company: CompanyContext, { id, waitUntil }: StoredRun): void {
  const waitMs = waitUntil ? Date.parse(waitUntil) - company.clock.now() : 0;
  walking.schedule(company, { id }, { key: id, inMs: Math.max(0, waitMs) });
}

export function endRun(
  company: CompanyContext,
  run: StoredRun,
  status: RunStatus,
  lastError = '',
): StoredRun {
  walking.cancel(company, run.id);
  const exitedAt = timestamp(company.clock);
  return runsOf(company).save({ ...run, status, lastError, waitUntil: null, exitedAt });
}

function walk(company: CompanyContext, automation: StoredAutomation, run: StoredRun): StoredRun {
  const contact = contactsOf(company).find(run.contactId);
  if (!contact || contact.archived) return endRun(company, run, 'exited', 'NOT_A_CONTACT');
  const place = placeIn(automation, run);
  const step = automation.steps[place];
  if (!step) return endRun(company, run, 'completed');
  // A wait belongs to the step that asked for it, which may have been removed since.
  const waitUntil = step.id === run.stepId ? run.waitUntil : null;

  const goOn = (next: number, until: string | null = null) => {
    const stands = { stepIndex: next, stepId: automation.steps[next]?.id ?? null };
    const moved = { ...run, ...stands, status: 'running', waitUntil: until } as const;
    walkOn(company, moved);
    return runsOf(company).save(moved);
  };
  const log = logStep.bind(null, company, run, automation);
  const outcome = takeStep(company, step, { automation, contact, run: { ...run, waitUntil } });
  switch (outcome.result) {
    case 'done':
      log(place, 'completed');
      return goOn(place + 1);
    case 'wait':
      log(place, outcome.isDeferred ? 'deferred' : 'running');
      return goOn(place, new Date(outcome.until).toISOString());
    case 'pass':
      log(place, outcome.reason ? 'skipped' : 'completed', outcome.reason);
      for (let passed = 1; passed <= outcome.steps; passed++) log(place + passed, 'skipped');
      return goOn(place + 1 + outcome.steps);
    case 'fail':
      log(place, 'failed', outcome.reason);
      return endRun(company, run, 'failed', outcome.reason);
    case 'exit':
      log(place, 'skipped', outcome.reason);
      return endRun(company, run, 'exited', outcome.reason);
  }
}

/** Its steps were edited: nobody may pass over one that came after those removed. */
export function moveRuns(
  company: CompanyContext,
  before: StoredAutomation,
  after: StoredAutomation,
): void {
  for (const run of unfinishedRuns(company, after.id)) {
    const place = placeIn(before, run);
    const [own = -1, ...later] = before.steps
      .slice(place)
      .map(({ id }) => after.steps.findIndex((step) => step.id === id));
    const next = later.find((moved) => moved >= 0) ?? place;
    const stepIndex = own >= 0 ? own : Math.min(place, next);
    if (stepIndex !== run.stepIndex) runsOf(company).save({ ...run, stepIndex });
  }
}

/** Where the run's next step stands now; if it was removed, what has taken its place. */
function placeIn({ steps }: StoredAutomation, { stepIndex, stepId }: StoredRun): number {
  const place = steps.findIndex(({ id }) => id === stepId);
  return place >= 0 ? place : stepIndex;
}
