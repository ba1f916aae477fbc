/*
 * Answers the calls that make, edit, switch and inspect automations and the single runs of
 * contacts in them, and has audience events start journeys. An automation goes from draft to
 * active, between active and paused, and from any of these to archived; change() guards each such
 * move by version and state. Editing needs a draft or a pause, after which moveRuns() fits the
 * runs to the new steps and activation sets them going again. Runs have their own pause, resume
 * and cancel, which go through getRun() so that a run is only reached by way of its automation.
 */
import { randomUUID } from 'node:crypto';
import { MAIL_AUTOMATION_CALLS } from '#contracts/mail/automations/automation-calls.ts';
import type { AutomationStatus, RunStatus } from '#contracts/mail/automations/automations.ts';
import { onAudienceEvent } from '#service/areas/mail/audience/audience-events.ts';
import {
  editedSince,
  fixDesigns,
  releaseDesigns,
} from '#service/areas/mail/templates/fixed-designs.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import {
  automationsOf,
  MOVING,
  runsOf,
  type StoredAutomation,
  type StoredRun,
  shownAutomation,
  shownRun,
  stepLogOf,
  UNFINISHED,
  unfinishedRuns,
} from './automation-records.ts';
import { endRun, moveRuns, resumeRun } from './running/automation-run.ts';
import { watchingDates } from './running/date-trigger.ts';
import { canFillTemplate } from './running/send-email-step.ts';
import { mayWork } from './running/steps.ts';
import { canBegin, startJourneys } from './running/who-enters.ts';

const AUTOMATION = 'mail/automations/:id';
const RUN = `${AUTOMATION}/runs/:runId` as const;

export function serveAutomations(host: AreaHost): void {
  onAudienceEvent(host, startJourneys);
  const serve = serving(host.company, MAIL_AUTOMATION_CALLS);
  const [reader, approver] = [requires('marketing.read'), requires('marketing.approve')];

  serve('GET mail/automations', reader, (c) => {
    // The collection's order is turned round to get the order that the name promises.
    const newestFirst = automationsOf(c.var).all().reverse();
    return { items: newestFirst.map((automation) => shownAutomation(c.var, automation)) };
  });

  serve(`GET ${AUTOMATION}`, reader, (c, { id }) => ({
    ...shownAutomation(c.var, automationsOf(c.var).get(id)),
    editedSince: editedSince(c.var, `automation ${id}`),
  }));

  serve('POST mail/automations', requires('marketing.create'), (c, { input }) => {
    const made = { id: randomUUID(), status: 'draft', version: 1 } as const;
    return shownAutomation(c.var, automationsOf(c.var).save({ ...made, ...input }));
  });

  serve(`PUT ${AUTOMATION}`, requires('marketing.update'), (c, { id, input }) => {
    // The steps as they were must be read before change() saves over them: moveRuns() needs both
    // to find where each run now belongs.
    const before = automationsOf(c.var).get(id);
    const edited = change(c.var, id, ['draft', 'paused'], input);
    moveRuns(c.var, before, edited);
    return shownAutomation(c.var, edited);
  });

  serve(`POST ${AUTOMATION}/activate`, approver, (c, { id, input }) => {
    // Version and state are judged in here, so those refusals come ahead of the ones about content
    // below.
    const active = change(c.var, id, ['draft', 'paused'], { ...input, status: 'active' });
    // Needs its own check, since every() is true for an empty list and would let an automation
    // without steps pass both step checks below.
    if (active.steps.length === 0) {
      throw conflict('AUTOMATION_EMPTY', 'An automation without steps cannot be activated.');
    }
    if (!canBegin(c.var, active.trigger)) {
      throw conflict('AUTOMATION_NEVER_BEGINS', 'What the trigger names does not exist.');
    }
    // Comes before the look at variables, so that a template that is gone is reported as gone and
    // not as one with unknown variables.
    if (!active.steps.every((step) => mayWork(c.var, step))) {
      throw conflict('AUTOMATION_INCOMPLETE', 'A step needs a template or list that is gone.');
    }
    const mails = active.steps.filter((step) => step.type === 'send_email');
    if (!mails.every(({ templateId }) => canFillTemplate(c.var, templateId))) {
      throw conflict('AUTOMATION_UNKNOWN_VARIABLE', 'A template has a variable nothing fills.');
    }
    // Designs held since an earlier activation are let go first, then those of the present mail
    // steps are fixed under the same name. Later edits to a template therefore wait for the next
    // activation, and editedSince() can tell of them by that name.
    releaseDesigns(c.var, `automation ${id}`);
    fixDesigns(
      c.var,
      `automation ${id}`,
      mails.map(({ templateId }) => templateId),
    );
    for (const run of unfinishedRuns(c.var, id)) {
      // A run that was paused by itself stays paused: switching the automation on does not
      // overrule that.
      if (MOVING.includes(run.status)) resumeRun(c.var, run);
    }
    // Other triggers wait for audience events, but a date comes by the clock and needs scheduled
    // work. The automation's id is its key.
    if (active.trigger.type === 'date') watchingDates.schedule(c.var, { id }, { key: id });
    return shownAutomation(c.var, active);
  });

  // Only the automation's record changes. Its runs keep their pending or running status, by which
  // activation later finds the ones to resume.
  serve(`POST ${AUTOMATION}/pause`, approver, (c, { id, input }) =>
    shownAutomation(c.var, change(c.var, id, ['active'], { ...input, status: 'paused' })),
  );

  serve(`POST ${AUTOMATION}/archive`, requires('marketing.delete'), (c, { id, input }) => {
    const archived = change(c.var, id, ['draft', 'active', 'paused'], {
      ...input,
      status: 'archived',
    });
    releaseDesigns(c.var, `automation ${id}`);
    // Paused runs are ended too, so that no run is left unfinished in an archived automation.
    for (const run of unfinishedRuns(c.var, id)) endRun(c.var, run, 'exited');
    return shownAutomation(c.var, archived);
  });

  serve(`GET ${AUTOMATION}/runs`, reader, (c, { id: automationId }) => {
    const newest = { orderBy: 'enteredAt', descending: true } as const;
    const page = runsOf(c.var).page({ automationId }, newest, c.req.query());
    return { ...page, items: page.items.map(shownRun) };
  });

  serve(`GET ${RUN}/steps`, reader, (c, { id, runId }) => {
    // The run is looked up through getRun() first, so steps are not shown under an automation that
    // the run does not belong to.
    const entries = stepLogOf(c.var).where(
      { runId: getRun(c.var, id, runId).id },
      { orderBy: 'startedAt' },
    );
    return { items: entries.map(({ runId: _, contactId: __, ...entry }) => entry) };
  });

  serve(`POST ${RUN}/pause`, approver, (c, { id, runId }) => {
    const run = getRun(c.var, id, runId, MOVING);
    return shownRun(runsOf(c.var).save({ ...run, status: 'paused' }));
  });

  serve(`POST ${RUN}/resume`, approver, (c, { id, runId }) => {
    // Takes paused runs only; a run that is pending or running is refused as being in the wrong
    // state.
    const run = getRun(c.var, id, runId, ['paused']);
    resumeRun(c.var, run);
    // Read anew, because the answer should show what resumeRun() stored and not the record fetched
    // before it.
    return shownRun(runsOf(c.var).get(run.id));
  });

  serve(`POST ${RUN}/cancel`, approver, (c, { id, runId }) =>
    shownRun(endRun(c.var, getRun(c.var, id, runId, UNFINISHED), 'cancelled')),
  );
}

/** Whoever saw an older version hears that first: the page then loads the new state. */
function change(
  company: CompanyContext,
  id: string,
  from: readonly AutomationStatus[],
  { version, ...changes }: Partial<StoredAutomation> & { version: number },
): StoredAutomation {
  // The version is split from the changes and goes to revise() as what the caller last saw.
  // Nothing is saved until both checks have passed: pausing a draft, for example, reaches the
  // state check and ends in INVALID_STATE.
  const automation = automationsOf(company).get(id);
  const changed = revise(automation, version, changes);
  if (!from.includes(automation.status)) throw wrongState();
  return automationsOf(company).save(changed);
}

function getRun(
  company: CompanyContext,
  automationId: string,
  runId: string,
  statuses?: readonly RunStatus[],
): StoredRun {
  const run = runsOf(company).get(runId);
  // A run of another automation counts as not found, and this comes before the state check so that
  // its state is not given away. Without statuses, a run in any state will do.
  if (run.automationId !== automationId) throw notFound();
  if (statuses && !statuses.includes(run.status)) throw wrongState();
  return run;
}

function wrongState() {
  return conflict('INVALID_STATE', 'Its present state does not allow this.');
}
