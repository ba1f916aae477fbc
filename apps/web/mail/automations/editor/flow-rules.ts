/*
 * Holds the rules of the flow editor that need no rendering: blank triggers and steps, the check
 * for completeness, the moving of steps and the conversion of waits. An empty string stands for a
 * choice not yet made: `newTrigger` and `newStep` put it in, and `isFlowComplete` looks for it.
 * The functions return new values and leave their arguments unchanged.
 */
import {
  isRuleGroupComplete,
  newRuleGroup,
  type SegmentFieldType,
} from '#contracts/mail/audience/segments.ts';
import type {
  AutomationStep,
  AutomationTrigger,
  StepType,
  TriggerType,
  WaitStep,
} from '#contracts/mail/automations/automations.ts';
import { TIME_PATTERN } from '#contracts/times-of-day.ts';
import { attributeValue } from '#rules/mail/attribute-values.ts';

export const UNIT_MINUTES = { minutes: 1, hours: 60, days: 1440 } as const;
export type WaitUnit = keyof typeof UNIT_MINUTES;

const USUAL_WAIT_MINUTES = 60;
const USUAL_WAIT_TIME = '09:00';

export function newTrigger(type: TriggerType): AutomationTrigger {
  switch (type) {
    case 'list_joined':
      return { type, listId: '' };
    case 'attribute_changed':
      return { type, key: '' };
    case 'form_submitted':
      return { type, formId: '' };
    case 'campaign_opened':
    case 'campaign_clicked':
      return { type, campaignId: '' };
    case 'date':
      // An offset of 0 days is a valid setting, so completeness looks at the attribute key alone.
      return { type, attributeKey: '', offsetDays: 0 };
  }
}

/** Unique within the automation, and never used again. */
export function newStepId(): string {
  // Cuts off the leading "0." and takes up to four characters. Short fractions are filled up: 0.5
  // is "0.i" in base 36 and gives "i000".
  const chance = Math.random().toString(36).slice(2, 6).padEnd(4, '0');
  return `s${Date.now().toString(36)}${chance}`;
}

export function newStep(type: StepType): AutomationStep {
  const id = newStepId();
  switch (type) {
    case 'send_email':
      return { id, type, templateId: '' };
    case 'wait':
      return { id, type, minutes: USUAL_WAIT_MINUTES };
    case 'add_to_list':
    case 'remove_from_list':
      return { id, type, listId: '' };
    case 'update_attribute':
      return { id, type, key: '', value: '' };
    case 'condition':
      return { id, type, rule: newRuleGroup(), skip: 1 };
  }
}

/** The service judges the form of the keys. */
export function isFlowComplete(
  trigger: AutomationTrigger,
  steps: readonly AutomationStep[],
): boolean {
  // `every` is true for an empty array, so a trigger alone makes a complete flow.
  return isTriggerComplete(trigger) && steps.every(isStepComplete);
}

function isTriggerComplete(trigger: AutomationTrigger): boolean {
  switch (trigger.type) {
    case 'list_joined':
      return trigger.listId !== '';
    case 'attribute_changed':
      return trigger.key !== '';
    case 'form_submitted':
      return trigger.formId !== '';
    case 'campaign_opened':
    case 'campaign_clicked':
      return trigger.campaignId !== '';
    case 'date':
      return trigger.attributeKey !== '';
  }
}

function isStepComplete(step: AutomationStep): boolean {
  switch (step.type) {
    case 'send_email':
      return step.templateId !== '';
    case 'wait':
      // Whether `until` is set decides which kind of wait this is; the minutes count only without
      // it.
      return step.until === undefined ? step.minutes >= 1 : TIME_PATTERN.test(step.until);
    case 'add_to_list':
    case 'remove_from_list':
      return step.listId !== '';
    case 'update_attribute':
      // An empty value is allowed here; only the key is required.
      return step.key !== '';
    case 'condition':
      // A group without rules, as in a new condition, is refused here explicitly.
      return step.rule.rules.length > 0 && isRuleGroupComplete(step.rule);
  }
}

/** What an attribute makes of "3/4/2027" or "1,250" is seen before any contact has it. */
export function valueAsKept(type: SegmentFieldType | undefined, written: string): string {
  if (type !== 'date' && type !== 'number' && type !== 'boolean') return written;
  // `??` falls back only on null or undefined, so a value read as false or 0 is kept as "false" or
  // "0".
  return String(attributeValue(type, written) ?? written);
}

/** Beyond either end nothing moves. */
export function moveStep(steps: readonly AutomationStep[], from: number, by: 1 | -1) {
  const moved = [...steps];
  const [step, neighbour] = [steps[from], steps[from + by]];
  // Past either end one of the two is undefined, as with `steps[-1]`, and the plain copy is
  // returned.
  if (step && neighbour) [moved[from], moved[from + by]] = [neighbour, step];
  return moved;
}

/** A wait is either for a while or until a time; changing over leaves nothing of the other. */
export function withWaitMode(
  { id, minutes, until }: WaitStep,
  mode: 'duration' | 'until',
): WaitStep {
  // Choosing the mode already in use keeps its value; the usual one fills in only where there is
  // none.
  return mode === 'until'
    ? { id, type: 'wait', until: until ?? USUAL_WAIT_TIME }
    : { id, type: 'wait', minutes: minutes ?? USUAL_WAIT_MINUTES };
}

/** The largest unit that says it in whole numbers. */
export function unitOf(minutes: number): WaitUnit {
  // Days go first because whole days are whole hours too: 2880 would also pass as 48 hours.
  if (minutes % UNIT_MINUTES.days === 0) return 'days';
  return minutes % UNIT_MINUTES.hours === 0 ? 'hours' : 'minutes';
}

export function countIn(unit: WaitUnit, minutes: number): number {
  // Rounds when the unit does not fit and never goes below 1: 90 minutes are 2 in hours and 1 in
  // days.
  return Math.max(1, Math.round(minutes / UNIT_MINUTES[unit]));
}
