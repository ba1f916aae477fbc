import type { ContactStatus, PendingReason } from './contacts.ts';

export const SEGMENT_OPERATORS = [
  'equals',
  'not_equals',
  'contains',
  'not_contains',
  'starts_with',
  'greater',
  'less',
  'before',
  'after',
  'exists',
  'not_exists',
  'is_true',
  'is_false',
  'has_tag',
  'not_has_tag',
  'in_list',
  'not_in_list',
  'opened_campaign',
  'not_opened_campaign',
  'clicked_campaign',
  'not_clicked_campaign',
  'within_days',
  'not_within_days',
] as const;

export type SegmentOperator = (typeof SEGMENT_OPERATORS)[number];

const oneOf = (...operators: SegmentOperator[]): ReadonlySet<SegmentOperator> => new Set(operators);

export const NO_VALUE_OPERATORS = oneOf('exists', 'not_exists', 'is_true', 'is_false');
export const LIST_OPERATORS = oneOf('in_list', 'not_in_list');
export const CAMPAIGN_OPERATORS = oneOf(
  'opened_campaign',
  'not_opened_campaign',
  'clicked_campaign',
  'not_clicked_campaign',
);
export const DAY_OPERATORS = oneOf('within_days', 'not_within_days');

export type RuleValue = string | number | boolean | null;

export interface SegmentRule {
  field: string;
  operator: SegmentOperator;
  /** Left out when the operator needs none. */
  value?: RuleValue | undefined;
}

/** A rule group: all of its rules must hold, or any of them. */
export interface SegmentDefinition {
  op: 'and' | 'or';
  rules: (SegmentRule | SegmentDefinition)[];
}

export interface Segment {
  id: string;
  name: string;
  description: string;
  definition: SegmentDefinition;
  /** Null until it was counted for the first time. */
  cachedCount: number | null;
  cachedAt: string | null;
  createdAt: string;
  version: number;
}

export type SegmentFieldType =
  'text' | 'number' | 'boolean' | 'date' | 'select' | 'status' | 'tag' | 'list' | 'campaign';

export interface SegmentField {
  key: string;
  label: string;
  type: SegmentFieldType;
  /** The first one is that of a new rule. */
  operators: SegmentOperator[];
  options?: { value: string; label: string }[];
}

/** What rules can be made of; the editor and the evaluation both follow it. */
export interface SegmentFields {
  fields: SegmentField[];
  lists: { id: string; name: string }[];
  campaigns: { id: string; name: string }[];
}

export interface SegmentPreview {
  count: number;
  sample: {
    id: string;
    email: string;
    status: ContactStatus;
    /** @ours */
    pendingReason?: PendingReason | undefined;
  }[];
}

export function newRuleGroup(): SegmentDefinition {
  return { op: 'and', rules: [] };
}

export function isRuleGroup(item: unknown): item is SegmentDefinition {
  return typeof item === 'object' && item !== null && 'rules' in item && Array.isArray(item.rules);
}

/** Whether every rule has the value that it needs. An empty group lacks nothing. */
export function isRuleGroupComplete(group: SegmentDefinition): boolean {
  return group.rules.every((item) =>
    isRuleGroup(item)
      ? isRuleGroupComplete(item)
      : NO_VALUE_OPERATORS.has(item.operator) || (item.value ?? '') !== '',
  );
}
