/*
 * Fills a company with three sample automations and up to ten runs of the welcome one, at
 * different stages. The automations are saved first, and the designs of the active one are fixed
 * under the name by which the send step asks for them. Each run is then written with a step log
 * that tells the same story, all times being reckoned back from the company's clock. Runs that are
 * still going are handed to the real job, so they walk on from there.
 */
import type { AutomationStep, RunStatus } from '#contracts/mail/automations/automations.ts';
import { contactsOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import { memberIdsOf } from '#service/areas/mail/audience/contacts/memberships.ts';
import { SAMPLE_FORM_ID } from '#service/areas/mail/audience/forms/sample-forms.ts';
import { SAMPLE_NEWSLETTER_ID } from '#service/areas/mail/audience/lists/sample-lists.ts';
import { fixDesigns } from '#service/areas/mail/templates/fixed-designs.ts';
import {
  SAMPLE_ROOM_TIPS_ID,
  SAMPLE_WELCOME_ID,
} from '#service/areas/mail/templates/sample-templates.ts';
import { DAY_MS, HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { automationsOf, runsOf, type StoredAutomation, stepLogOf } from './automation-records.ts';
import { walkOn } from './running/automation-run.ts';

/**
 * Used for the wait step and for the times of the runs, which must agree.
 */
const WAIT_DAYS = 3;

/**
 * addRun relies on this order and on the id `pause`: index 1 is the wait, and index 2 is the mail
 * that only some runs reached.
 */
const WELCOME_STEPS: AutomationStep[] = [
  { id: 'letter', type: 'send_email', templateId: SAMPLE_WELCOME_ID },
  { id: 'pause', type: 'wait', minutes: WAIT_DAYS * 24 * 60 },
  { id: 'tips', type: 'send_email', templateId: SAMPLE_ROOM_TIPS_ID },
];

/**
 * Without a limit of its own it falls under USUAL_LIMIT when it sends.
 */
const WELCOME: StoredAutomation = {
  id: sampleId('mail automation welcome'),
  name: 'Welcome to the newsletter',
  description: 'A letter at once, and ideas for a room three days later.',
  status: 'active',
  trigger: { type: 'form_submitted', formId: SAMPLE_FORM_ID },
  steps: WELCOME_STEPS,
  frequencyLimit: null,
  version: 3,
};

/** The oldest first, as they would have been made. */
const AUTOMATIONS: readonly StoredAutomation[] = [
  WELCOME,
  {
    id: sampleId('mail automation anniversary'),
    name: 'A year with us',
    description: '',
    status: 'draft',
    trigger: { type: 'date', attributeKey: 'customer_since', offsetDays: 365 },
    steps: [
      { id: 'morning', type: 'wait', until: '09:00' },
      { id: 'thanks', type: 'send_email', templateId: SAMPLE_ROOM_TIPS_ID },
    ],
    frequencyLimit: { maxPerDay: 1, maxPerWeek: 2 },
    version: 1,
  },
  {
    id: sampleId('mail automation win back'),
    name: 'استعادة القرّاء',
    description: 'رسالة لمن لم يتفاعل منذ فترة، ثم متابعة لمن عاد.',
    status: 'paused',
    trigger: { type: 'list_joined', listId: SAMPLE_NEWSLETTER_ID },
    steps: [
      { id: 'letter', type: 'send_email', templateId: SAMPLE_WELCOME_ID },
      { id: 'week', type: 'wait', minutes: 7 * 24 * 60 },
      {
        id: 'back?',
        type: 'condition',
        rule: {
          op: 'and',
          rules: [{ field: 'last_activity_at', operator: 'within_days', value: 7 }],
        },
        skip: 1,
      },
      { id: 'tips', type: 'send_email', templateId: SAMPLE_ROOM_TIPS_ID },
    ],
    frequencyLimit: null,
    version: 4,
  },
];

/** How far each of the last newcomers got, the latest first. */
const RUNS: readonly { status: RunStatus; daysAgo: number; lastError?: string }[] = [
  { status: 'running', daysAgo: 1 },
  { status: 'running', daysAgo: 2 },
  { status: 'paused', daysAgo: 2.5 },
  { status: 'completed', daysAgo: 5 },
  { status: 'completed', daysAgo: 8 },
  { status: 'exited', daysAgo: 9, lastError: 'NOT_SUBSCRIBED' },
  { status: 'completed', daysAgo: 12 },
  { status: 'failed', daysAgo: 15, lastError: 'NO_SENDER' },
  { status: 'cancelled', daysAgo: 16 },
  { status: 'completed', daysAgo: 21 },
];

export function addSampleAutomations(company: CompanyContext): void {
  for (const automation of AUTOMATIONS) {
    const { id, status, steps } = automationsOf(company).save(automation);
    // Steps that send nothing give an empty array, which flatMap drops, so only template ids
    // remain.
    const sent = steps.flatMap((step) => (step.type === 'send_email' ? step.templateId : []));
    // Only the active automation has its designs fixed here; the draft and the paused one are
    // merely saved.
    if (status === 'active') fixDesigns(company, `automation ${id}`, sent);
  }
  // Copied before it is reversed, so the list of members itself stays in order. The last member is
  // paired with the first story, which is the latest.
  const newest = [...memberIdsOf(company, SAMPLE_NEWSLETTER_ID)].reverse();
  for (const [place, story] of RUNS.entries()) {
    const contactId = newest[place];
    // With fewer members than stories the remaining stories are left out.
    if (contactId) addRun(company, contactId, story);
  }
}

function addRun(company: CompanyContext, contactId: string, story: (typeof RUNS)[number]): void {
  const { status, daysAgo, lastError = '' } = story;
  // Negative, as it lies in the past. For 2.5 days ago `at(0)` is 60 hours back, and
  // `at(waitEnds)`, 72 hours later, is 12 hours ahead.
  const entered = -daysAgo * DAY_MS;
  const at = (offsetMs: number) => timestamp(company.clock, entered + offsetMs);
  const isOver = status !== 'running' && status !== 'paused';
  // The stories must fit this length. Unfinished runs entered less than three days ago, so their
  // wait ends in the future; the finished ones entered at least five days ago, so their end lies
  // in the past.
  const waitEnds = WAIT_DAYS * DAY_MS;
  // A finished run stands behind the last step, at index 3 with no step id; an unfinished one
  // stands at the wait. A cancelled run ended one hour after it was entered, the other finished
  // ones when the wait was over.
  const run = runsOf(company).save({
    id: sampleId(`mail run ${contactId}`),
    automationId: WELCOME.id,
    contactId,
    email: contactsOf(company).get(contactId).email,
    status,
    lastError,
    stepIndex: isOver ? WELCOME_STEPS.length : 1,
    stepId: isOver ? null : 'pause',
    waitUntil: isOver ? null : at(waitEnds),
    enteredAt: at(0),
    exitedAt: isOver ? at(status === 'cancelled' ? HOUR_MS : waitEnds) : null,
  });
  // Start of each step, counted from entering: the letter and the wait begin at once, the second
  // mail after three days.
  const times = [0, 0, waitEnds];
  const outcomes = { completed: 'completed', exited: 'skipped', failed: 'failed' } as const;
  // How the second mail went. Running, paused and cancelled are not among the keys and give
  // undefined, which marks a run that never came to that mail.
  const last = status in outcomes ? outcomes[status as keyof typeof outcomes] : undefined;
  for (const [stepIndex, { type }] of WELCOME_STEPS.entries()) {
    if (stepIndex === 2 && !last) continue;
    const isWaiting = stepIndex === 1 && !last;
    // An exited run gets a skipped entry with its error, just as the walk logs an exit. The first
    // two entries carry no error, since the trouble arose at the third step. Completed mails from
    // the last seven days count towards the contact's frequency limit like real ones.
    stepLogOf(company).save({
      id: sampleId(`mail run ${contactId} ${stepIndex}`),
      runId: run.id,
      contactId,
      stepIndex,
      stepType: type,
      status: isWaiting ? 'running' : (stepIndex === 2 && last) || 'completed',
      startedAt: at(times[stepIndex] ?? 0),
      finishedAt: isWaiting ? null : at(stepIndex === 0 ? 0 : waitEnds),
      attempt: 1,
      error: stepIndex === 2 ? lastError : '',
    });
  }
  // Scheduled for what is left of the wait: a run entered a day ago goes on in two days. A paused
  // run gets no job here.
  if (status === 'running') walkOn(company, run);
}
