/*
 * Describes mail automations: what starts one, the steps it then takes, and how its runs went. An
 * `Automation` holds one trigger and an ordered list of steps. An `AutomationRun` follows one
 * email address through them, and each `RunStepLogEntry` records one try at a step, with its
 * outcome and error.
 */
import type { RelyingRecord } from '#contracts/error-envelope.ts';
import type { SegmentDefinition } from '#contracts/mail/audience/segments.ts';
import type { Open } from '#contracts/open-set.ts';

/**
 * `AutomationTrigger` spells these names out again with the data that each needs. Nothing here
 * ties the two together, so a new trigger has to be added to both.
 */
export const TRIGGER_TYPES = [
  'list_joined',
  'attribute_changed',
  'form_submitted',
  'campaign_opened',
  'campaign_clicked',
  'date',
] as const;
export const STEP_TYPES = [
  'send_email',
  'wait',
  'add_to_list',
  'remove_from_list',
  'update_attribute',
  'condition',
] as const;

export type TriggerType = (typeof TRIGGER_TYPES)[number];
export type StepType = (typeof STEP_TYPES)[number];

export type AutomationTrigger =
  | { type: 'list_joined'; listId: string }
  | { type: 'attribute_changed'; key: string }
  | { type: 'form_submitted'; formId: string }
  | { type: 'campaign_opened' | 'campaign_clicked'; campaignId: string }
  | { type: 'date'; attributeKey: string; offsetDays: number };

/**
 * Either a number of minutes or a moment, not both: `{ minutes: 30, until: '...' }` does not
 * compile. The `undefined` fields let code read either one without narrowing first.
 */
export type WaitStep = { id: string; type: 'wait' } & (
  | { minutes: number; until?: undefined }
  | { until: string; minutes?: undefined }
);

export type AutomationStep =
  | { id: string; type: 'send_email'; templateId: string }
  | WaitStep
  | { id: string; type: 'add_to_list' | 'remove_from_list'; listId: string }
  | { id: string; type: 'update_attribute'; key: string; value: string }
  | { id: string; type: 'condition'; rule: SegmentDefinition; skip: number };

export interface FrequencyLimit {
  maxPerDay: number | null;
  maxPerWeek: number | null;
}

export type AutomationStatus = 'draft' | 'active' | 'paused' | 'archived';

export interface Automation {
  id: string;
  name: string;
  description: string;
  status: AutomationStatus;
  trigger: AutomationTrigger;
  steps: AutomationStep[];
  /** Null: the company's own limit. */
  frequencyLimit: FrequencyLimit | null;
  runs: { active: number; completed: number; failed: number; paused?: number };
  version: number;
  /** @ours Templates edited since it was switched on: it sends them as they were then. */
  editedSince?: RelyingRecord[];
}

/** `exited`: the contact no longer receives mail, or the automation was archived. */
export type RunStatus = Open<
  'pending' | 'running' | 'paused' | 'completed' | 'failed' | 'cancelled' | 'exited'
>;

export interface AutomationRun {
  id: string;
  email: string;
  status: RunStatus;
  lastError: string;
  /** Its name, or its place counted from 1; null once the run has ended. */
  currentStep: number | string | null;
  waitUntil: string | null;
  enteredAt: string;
  exitedAt: string | null;
}

/**
 * `stepIndex` and a numeric `currentStep` of the run differ by one: the first step is 0 here and 1
 * there.
 */
export interface RunStepLogEntry {
  id: string;
  /** Counted from 0. */
  stepIndex: number;
  stepType: StepType;
  status: 'running' | 'completed' | 'skipped' | 'deferred' | 'failed';
  startedAt: string;
  finishedAt: string | null;
  /** 1 for the first try. */
  attempt: number;
  error: string;
}
