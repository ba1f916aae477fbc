/*
 * Builds ready-made step sequences for an empty flow. Each preset is a function and not a fixed
 * array, so every use gets steps with fresh ids and the template that was passed in.
 */
import type { AutomationStep } from '#contracts/mail/automations/automations.ts';
import { newStepId } from './flow-rules.ts';

type Steps = (templateId: string) => AutomationStep[];

const send = (templateId: string): AutomationStep => ({
  id: newStepId(),
  type: 'send_email',
  templateId,
});
/**
 * Waits are stored in minutes, so `wait(2)` gives 2880, which the editor shows as 2 days.
 */
const wait = (days: number): AutomationStep => ({
  id: newStepId(),
  type: 'wait',
  minutes: days * 24 * 60,
});

/** Each with the same template, to be replaced by the company's own letters. */
export const AUTOMATION_PRESETS = {
  welcome: (template) => [
    send(template),
    wait(2),
    send(template),
    wait(4),
    send(template),
    { id: newStepId(), type: 'update_attribute', key: 'onboarded', value: 'true' },
  ],
  // The condition's `skip` of 1 matches the single email after it.
  reengagement: (template) => [
    send(template),
    wait(7),
    {
      id: newStepId(),
      type: 'condition',
      rule: {
        op: 'and',
        rules: [{ field: 'last_activity_at', operator: 'within_days', value: 7 }],
      },
      skip: 1,
    },
    send(template),
  ],
  followup: (template) => [
    { id: newStepId(), type: 'wait', until: '09:00' },
    send(template),
    wait(3),
    send(template),
  ],
} satisfies Record<string, Steps>;

/**
 * `satisfies` checks the presets without widening their keys, so this stays the union of the
 * actual names.
 */
export type PresetKey = keyof typeof AUTOMATION_PRESETS;
