/*
 * Checks automations, each made of one trigger and an ordered array of steps, and lists the calls
 * that manage them and their runs. Conditions reuse the rule trees of segments, so both accept the
 * same operators and depth. The schemas of triggers and steps are annotated with the types from
 * the neighbouring module, so the compiler objects when a schema yields something that the type
 * does not allow. An automation is changed as a whole, while its runs are steered one by one.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { timeOfDay, Versioned, wholeIn } from '#contracts/fields.ts';
import { ATTRIBUTE_KEY_PATTERN } from '#contracts/mail/audience/contacts.ts';
import { CompleteDefinition } from '#contracts/mail/audience/segment-calls.ts';
import {
  AUTOMATION_BOUNDS,
  AUTOMATION_LENGTHS,
  MAX_AUTOMATION_STEPS,
  MAX_WAIT_MINUTES,
} from '#contracts/mail/mail-limits.ts';
import type { MailList } from '#contracts/mail/mail-list.ts';
import { PageQuery } from '#contracts/mail/page-query.ts';
import { visibleName } from '#contracts/names.ts';
import type {
  Automation,
  AutomationRun,
  AutomationStep,
  AutomationTrigger,
  RunStepLogEntry,
} from './automations.ts';

const id = z.string().min(1).max(100);
/**
 * The same pattern as for a new attribute, so a key that could not be created is refused here as
 * well.
 */
const key = z.string().regex(new RegExp(`^${ATTRIBUTE_KEY_PATTERN}$`));

/**
 * `type` selects the one shape to check against, so an error speaks of that trigger's own fields.
 * Opened and clicked campaigns share a shape, as both need just the campaign.
 */
const Trigger: z.ZodType<AutomationTrigger> = z.discriminatedUnion('type', [
  z.object({ type: z.literal('list_joined'), listId: id }),
  z.object({ type: z.literal('attribute_changed'), key }),
  z.object({ type: z.literal('form_submitted'), formId: id }),
  z.object({ type: z.enum(['campaign_opened', 'campaign_clicked']), campaignId: id }),
  z.object({
    type: z.literal('date'),
    attributeKey: key,
    offsetDays: wholeIn(AUTOMATION_BOUNDS.offsetDays),
  }),
]);

/**
 * Shared by the two kinds of waiting, which differ only in `minutes` or `until`.
 */
const Wait = { id, type: z.literal('wait') };

/**
 * A plain union, because two shapes have the type `wait` and a discriminated one needs distinct
 * values. Those two are strict so that a wait has either `minutes` or `until`: with both, each
 * shape refuses the other's field. Loose objects would accept the first and silently drop `until`.
 * A condition also needs at least one rule, since an empty group counts as complete in
 * `CompleteDefinition`.
 */
const Step: z.ZodType<AutomationStep> = z.union([
  z.object({ id, type: z.literal('send_email'), templateId: id }),
  z.strictObject({ ...Wait, minutes: wholeIn({ min: 1, max: MAX_WAIT_MINUTES }) }),
  z.strictObject({ ...Wait, until: timeOfDay }),
  z.object({ id, type: z.enum(['add_to_list', 'remove_from_list']), listId: id }),
  z.object({ id, type: z.literal('update_attribute'), key, value: z.string().max(2000) }),
  z.object({
    id,
    type: z.literal('condition'),
    rule: CompleteDefinition.refine(({ rules }) => rules.length > 0, 'A condition needs a rule'),
    skip: wholeIn(AUTOMATION_BOUNDS.skip),
  }),
]);

/**
 * Step ids must differ within one automation: "a", "b", "a" gives a set of 2 for 3 steps and is
 * refused. No steps at all pass. `frequencyLimit` may be null as a whole or in either half, but
 * none of these keys may be missing.
 */
const AutomationBody = z.object({
  name: visibleName({ max: AUTOMATION_LENGTHS.name }),
  description: z.string().trim().max(AUTOMATION_LENGTHS.description),
  trigger: Trigger,
  steps: z
    .array(Step)
    .max(MAX_AUTOMATION_STEPS)
    .refine((steps) => new Set(steps.map((step) => step.id)).size === steps.length, {
      error: 'Two steps have the same id',
    }),
  frequencyLimit: z
    .object({
      maxPerDay: wholeIn(AUTOMATION_BOUNDS.maxPerDay).nullable(),
      maxPerWeek: wholeIn(AUTOMATION_BOUNDS.maxPerWeek).nullable(),
    })
    .nullable(),
});

export type AutomationInput = z.output<typeof AutomationBody>;

/**
 * Activating, pausing and archiving an automation take the fields of `Versioned` and give the
 * automation back; pausing, resuming and cancelling a run take nothing beyond the path.
 */
export const MAIL_AUTOMATION_CALLS = {
  'GET mail/automations': gives<{ items: Automation[] }>(),
  'GET mail/automations/:id': gives<Automation>(),
  'POST mail/automations': takes(AutomationBody).gives<Automation>(),
  'PUT mail/automations/:id': takes(AutomationBody.extend(Versioned.shape)).gives<Automation>(),
  'POST mail/automations/:id/activate': takes(Versioned).gives<Automation>(),
  'POST mail/automations/:id/pause': takes(Versioned).gives<Automation>(),
  'POST mail/automations/:id/archive': takes(Versioned).gives<Automation>(),
  'GET mail/automations/:id/runs': takes(PageQuery).gives<MailList<AutomationRun>>(),
  'POST mail/automations/:id/runs/:runId/pause': gives<Unread>(),
  'POST mail/automations/:id/runs/:runId/resume': gives<Unread>(),
  'POST mail/automations/:id/runs/:runId/cancel': gives<Unread>(),
  'GET mail/automations/:id/runs/:runId/steps': gives<{ items: RunStepLogEntry[] }>(),
};

export type MailAutomationCalls = typeof MAIL_AUTOMATION_CALLS;
