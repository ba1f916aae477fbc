/*
 * Defines routing rules, the conditions they test, the actions they set and the results of trying
 * or rerunning them. The operator table is the single source: fields, operators and their types
 * derive from it, and the condition schema in rule-calls.ts reads it too.
 */
import type { ChannelType } from './support.ts';
import type { Priority } from './tickets.ts';

export const POSITION_STEP = 10;

/** The first operator of each field is that of a new condition. */
export const CONDITION_OPERATORS = {
  channel: ['is', 'is_not'],
  channel_id: ['is', 'is_not'],
  widget_id: ['is', 'is_not'],
  domain: ['is', 'ends_with'],
  language: ['is', 'is_not'],
  business_hours: ['open', 'closed'],
  known_customer: ['is'],
  keyword: ['contains'],
  brand: ['is'],
} as const;

export type ConditionField = keyof typeof CONDITION_OPERATORS;
/**
 * The union over all fields, so the type alone lets `channel` stand with `ends_with`. The schema
 * checks the pair.
 */
export type ConditionOperator = (typeof CONDITION_OPERATORS)[ConditionField][number];

export const CONDITION_FIELDS = Object.keys(CONDITION_OPERATORS) as ConditionField[];

/**
 * The wider return type lets callers ask `includes` about any operator, which the field's own
 * narrow tuple would not accept.
 */
export function operatorsOf(field: ConditionField): readonly ConditionOperator[] {
  return CONDITION_OPERATORS[field];
}

export interface RoutingCondition {
  field: ConditionField;
  op: ConditionOperator;
  /**
   * A boolean for `known_customer`, text for the other fields.
   */
  value: string | boolean;
}

export interface RoutingActions {
  inboxId?: string;
  queueId?: string;
  teamId?: string;
  priority?: Priority;
  slaId?: string;
  addTags?: string[];
}

export interface RoutingRule {
  id: string;
  name: string;
  position: number;
  enabled: boolean;
  stopProcessing: boolean;
  /** All of them must hold; none matches every conversation. */
  conditions: RoutingCondition[];
  actions: RoutingActions;
  version: number;
}

/** What the rules get to know of a conversation. */
export interface RoutingTestInput {
  channel: ChannelType;
  channelId?: string;
  widgetId?: string;
  domain?: string;
  language?: string;
  brand?: string;
  knownCustomer: boolean;
  text: string;
}

/**
 * `addTags` gives way to `tags`, a list that is present even when empty.
 */
export interface RoutingTestResult extends Omit<RoutingActions, 'addTags'> {
  matched: string[];
  tags: string[];
  fallback: { inboxId: string | null; queueId: string | null };
}

export interface RerouteResult {
  examined: number;
  assigned: number;
  manual: number;
  waiting: number;
}
