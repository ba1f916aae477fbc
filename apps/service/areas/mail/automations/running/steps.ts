/*
 * Carries out one step of a run and says what came of it, without moving the run itself. The walk
 * in automation-run.ts calls takeStep, logs the outcome, and then schedules or ends the run by it.
 * Steps that change the contact or its lists do so before they return, while mayWork only asks
 * whether what a step names can still be used.
 */
import type { AutomationStep } from '#contracts/mail/automations/automations.ts';
import { attributeValue } from '#rules/mail/attribute-values.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import { saveContact } from '#service/areas/mail/audience/contacts/contact-writing.ts';
import type { StoredContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { joinList, leaveList } from '#service/areas/mail/audience/contacts/memberships.ts';
import { isListInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { isMatching, isWhole } from '#service/areas/mail/audience/segments/segments.ts';
import type {
  StoredAutomation,
  StoredRun,
} from '#service/areas/mail/automations/automation-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { timeZoneOf } from './contact-time-zone.ts';
import { sendEmail, templateInUse } from './send-email-step.ts';
import { endOfWait } from './wait-and-frequency-rules.ts';

export interface Situation {
  automation: StoredAutomation;
  run: StoredRun;
  contact: StoredContact;
}

/**
 * What the walk is to do next. `until` is in milliseconds since the epoch, and the run stays at
 * the same step until then. `isDeferred` changes only how the step is logged, as put off instead
 * of running.
 */
export type StepOutcome =
  | { result: 'done' }
  | { result: 'wait'; until: number; isDeferred?: boolean }
  /** Goes on, past so many of the steps that follow. With a reason the step itself was passed. */
  | { result: 'pass'; steps: number; reason?: string }
  | { result: 'exit' | 'fail'; reason: string };

const DONE: StepOutcome = { result: 'done' };

/** Whether all that it works with is still there. */
export function mayWork(company: CompanyContext, step: AutomationStep): boolean {
  switch (step.type) {
    case 'send_email':
      return templateInUse(company, step.templateId) !== undefined;
    case 'add_to_list':
      return isListInUse(company, step.listId);
    case 'condition':
      return isWhole(company, step.rule);
    // The other steps name nothing that is checked here, so they pass.
    default:
      return true;
  }
}

export function takeStep(
  company: CompanyContext,
  step: AutomationStep,
  situation: Situation,
): StepOutcome {
  const { contact, run } = situation;
  switch (step.type) {
    case 'send_email':
      return sendEmail(company, step.templateId, situation);
    case 'wait': {
      // A wait is taken twice. The first time there is no end yet, so one is worked out and the
      // run stays here; the second time the end is set and the step is done. The clock is not
      // compared, since walkOn schedules the run for that moment. The walk clears an end that
      // belonged to another step.
      if (run.waitUntil) return DONE;
      const until = endOfWait(step, company.clock.now(), timeZoneOf(company, contact));
      return { result: 'wait', until };
    }
    case 'add_to_list':
      // Asked again at the moment of the step, since the list may have gone after the automation
      // was set up.
      if (!isListInUse(company, step.listId)) return { result: 'fail', reason: 'LIST_GONE' };
      joinList(company, step.listId, [contact.id]);
      return DONE;
    case 'remove_from_list':
      leaveList(company, step.listId, [contact.id]);
      return DONE;
    case 'update_attribute':
      return updateAttribute(company, contact, step);
    case 'condition':
      if (!isWhole(company, step.rule)) return { result: 'fail', reason: 'RULE_GONE' };
      // A match goes on to the very next step. Otherwise a condition at index 2 with a skip of 1
      // has step 3 logged as skipped, and the run goes on at index 4.
      return isMatching(company, step.rule, contact) ? DONE : { result: 'pass', steps: step.skip };
  }
}

function updateAttribute(
  company: CompanyContext,
  contact: StoredContact,
  { key, value: written }: { key: string; value: string },
): StepOutcome {
  const attribute = attributesOf(company).where({ key })[0];
  // Undefined both when no attribute has this key and when the written text does not fit its type.
  // Either way the contact stays as it was and the run goes on with the next step.
  const value = attribute && attributeValue(attribute.type, written);
  // Rather than end a journey over a note that nobody can read.
  if (value === undefined) return { result: 'pass', steps: 0, reason: 'ATTRIBUTE_MISFIT' };
  // The attributes are copied with one key replaced, so the contact in the situation is not
  // changed.
  const attributes = { ...contact.attributes, [key]: value };
  saveContact(company, { ...contact, attributes, version: contact.version + 1 });
  return DONE;
}
