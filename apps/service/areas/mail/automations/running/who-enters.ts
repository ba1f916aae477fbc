/*
 * Decides which contacts begin an automation and creates their runs. An audience event is held
 * against the trigger of each automation, and a match goes to `enter`, which date triggers reach
 * from their own hourly job. `enter` has the last word: it checks the automation, the contact and
 * the contact's latest run, saves a new run and schedules its first step. Callers may therefore
 * ask more than once without starting a second journey.
 */
import { randomUUID } from 'node:crypto';
import type { AutomationTrigger } from '#contracts/mail/automations/automations.ts';
import type { AudienceEvent } from '#service/areas/mail/audience/audience-events.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import { contactsOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import { signupFormsOf } from '#service/areas/mail/audience/forms/signup-forms.ts';
import { isListInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import {
  automationsOf,
  runsOf,
  type StoredAutomation,
  UNFINISHED,
} from '#service/areas/mail/automations/automation-records.ts';
import { campaignsOf } from '#service/areas/mail/campaigns/campaigns.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { walking } from './automation-run.ts';

export function startJourneys(company: CompanyContext, event: AudienceEvent): void {
  // Drafts and paused automations are matched too; `enter` turns them away by their status.
  for (const automation of automationsOf(company).all()) {
    if (isTriggeredBy(automation.trigger, event)) enter(company, automation, event.contactId);
  }
}

/** Whether what the trigger names exists: else nobody would ever enter, and no page would say so. */
export function canBegin(company: CompanyContext, trigger: AutomationTrigger): boolean {
  const typeOf = (key: string) => attributesOf(company).where({ key })[0]?.type;
  switch (trigger.type) {
    case 'list_joined':
      return isListInUse(company, trigger.listId);
    case 'attribute_changed':
      return typeOf(trigger.key) !== undefined;
    case 'form_submitted':
      // Compared with false, so that a form that is not found, which gives undefined, does not
      // count either.
      return signupFormsOf(company).find(trigger.formId)?.archived === false;
    case 'campaign_opened':
    case 'campaign_clicked':
      return campaignsOf(company).find(trigger.campaignId) !== undefined;
    case 'date':
      // An imported date is often a text.
      return ['date', 'text'].includes(typeOf(trigger.attributeKey) ?? '');
  }
}

function isTriggeredBy(trigger: AutomationTrigger, event: AudienceEvent): boolean {
  switch (trigger.type) {
    case 'list_joined':
      return event.type === trigger.type && event.listId === trigger.listId;
    case 'attribute_changed':
      return event.type === trigger.type && event.key === trigger.key;
    case 'form_submitted':
      return event.type === trigger.type && event.formId === trigger.formId;
    case 'campaign_opened':
    case 'campaign_clicked':
      return event.type === trigger.type && event.campaignId === trigger.campaignId;
    // No event starts these: watchingDates looks for due days and calls `enter` itself.
    case 'date':
      return false;
  }
}

/** The day on which clocks go back: a date's journey must not begin again in its last hour. */
const LONGEST_DAY_MS = 25 * HOUR_MS;

/**
 * Nobody walks the same way twice at once, nor twice in a day: two automations may hand a contact
 * to each other, and would never end.
 */
export function enter(
  company: CompanyContext,
  { id: automationId, status, steps }: StoredAutomation,
  contactId: string,
): void {
  const contact = contactsOf(company).find(contactId);
  if (status !== 'active' || !contact || contact.archived) return;
  // The newest run is enough: a new one is not made while it is unfinished, and any older one was
  // entered earlier still.
  const [last] = runsOf(company).where(
    { automationId, contactId },
    { orderBy: 'enteredAt', descending: true, limit: 1 },
  );
  // Counted from entering and not from leaving. Whoever entered at 09:00 is turned away until
  // 10:00 the next day, even if the run was over within minutes.
  const isRecent = last && company.clock.now() - Date.parse(last.enteredAt) < LONGEST_DAY_MS;
  // An unfinished run blocks however old it is, so a wait of several weeks cannot be overtaken by
  // a second run.
  if (isRecent || (last && UNFINISHED.includes(last.status))) return;
  // Saved before it is scheduled, because the job is given only the id and reads the run by it.
  // Without steps `stepId` is null, and the first walk finds nothing at index 0 and completes the
  // run.
  const { id } = runsOf(company).save({
    id: randomUUID(),
    automationId,
    contactId,
    email: contact.email,
    status: 'pending',
    lastError: '',
    stepIndex: 0,
    stepId: steps[0]?.id ?? null,
    waitUntil: null,
    enteredAt: timestamp(company.clock),
    exitedAt: null,
  });
  // The run's id is the job's key, the same that walkOn schedules under and endRun cancels by.
  walking.schedule(company, { id }, { key: id });
}
