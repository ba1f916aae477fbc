import { daysBetween } from '#contracts/calendar-days.ts';
import type { Contact } from '#contracts/mail/audience/contacts.ts';
import {
  isRuleGroup,
  LIST_OPERATORS,
  type SegmentDefinition,
  type SegmentOperator,
  type SegmentRule,
} from '#contracts/mail/audience/segments.ts';
import type { AudienceField } from './segment-fields.ts';

/** What rules ask for beyond the contact's own record. Each set holds ids of contacts. */
export interface AudienceFacts extends KnownParts {
  /** YYYY-MM-DD */
  today: string;
  members(listId: string): ReadonlySet<string>;
  openers(campaignId: string): ReadonlySet<string>;
  clickers(campaignId: string): ReadonlySet<string>;
}

type Value = ReturnType<AudienceField['read']>;
type Test = (contact: Contact) => boolean;

/** Without any rule a definition stands for everybody who is subscribed. */
export function testOf(definition: SegmentDefinition, facts: AudienceFacts): Test {
  return groupTest(definition, facts) ?? (({ status }) => status === 'subscribed');
}

/** Nothing for a group without rules, which narrows nothing and widens nothing. */
function groupTest({ op, rules }: SegmentDefinition, facts: AudienceFacts): Test | undefined {
  const tests = rules.flatMap((item) =>
    isRuleGroup(item) ? (groupTest(item, facts) ?? []) : ruleTest(item, facts),
  );
  if (tests.length === 0) return undefined;
  return op === 'and'
    ? (contact) => tests.every((test) => test(contact))
    : (contact) => tests.some((test) => test(contact));
}

/** What rules can still ask for. */
export interface KnownParts {
  fields: readonly AudienceField[];
  hasList(listId: string): boolean;
}

export function rulesOf({ rules }: SegmentDefinition): SegmentRule[] {
  return rules.flatMap((item) => (isRuleGroup(item) ? rulesOf(item) : item));
}

/** False for a rule about something that is gone, such as a deleted attribute or an archived list. */
export function isAnswerable({ field, operator, value }: SegmentRule, known: KnownParts): boolean {
  const operators = known.fields.find(({ key }) => key === field)?.operators;
  const isGone = LIST_OPERATORS.has(operator) && !known.hasList(String(value));
  return !!operators?.includes(operator) && !isGone;
}

/** Where nobody can say whether a rule holds, it matches nobody. */
function ruleTest(rule: SegmentRule, facts: AudienceFacts): Test {
  const { field: key, operator, value } = rule;
  const field = facts.fields.find((candidate) => candidate.key === key);
  if (!field || !isAnswerable(rule, facts)) return () => false;
  const holds = TESTS[operator](String(value ?? ''), facts);
  return (contact) => holds(field.read(contact));
}

/** Made once for each rule, so that sets are looked up once and not for every contact. */
const TESTS: Record<SegmentOperator, (wanted: string, facts: AudienceFacts) => Condition> = {
  equals: (wanted) => (value) => isSame(value, wanted),
  not_equals: (wanted) => (value) => !isSame(value, wanted),
  contains: (wanted) => (value) => folded(value).includes(folded(wanted)),
  not_contains: (wanted) => (value) => !folded(value).includes(folded(wanted)),
  starts_with: (wanted) => (value) => folded(value).startsWith(folded(wanted)),
  greater: (wanted) => (value) => typeof value === 'number' && value > Number(wanted),
  less: (wanted) => (value) => typeof value === 'number' && value < Number(wanted),
  before: (wanted) => (value) => !isEmpty(value) && folded(value) < wanted,
  after: (wanted) => (value) => folded(value) > wanted,
  exists: () => (value) => !isEmpty(value),
  not_exists: () => isEmpty,
  is_true: () => (value) => value === true,
  is_false: () => (value) => value === false,
  has_tag: (wanted) => (value) => hasTag(value, wanted),
  not_has_tag: (wanted) => (value) => !hasTag(value, wanted),
  in_list: (list, { members }) => isIn(members(list)),
  not_in_list: (list, { members }) => isNotIn(members(list)),
  opened_campaign: (campaign, { openers }) => isIn(openers(campaign)),
  not_opened_campaign: (campaign, { openers }) => isNotIn(openers(campaign)),
  clicked_campaign: (campaign, { clickers }) => isIn(clickers(campaign)),
  not_clicked_campaign: (campaign, { clickers }) => isNotIn(clickers(campaign)),
  within_days:
    (days, { today }) =>
    (day) =>
      isWithin(day, Number(days), today),
  not_within_days:
    (days, { today }) =>
    (day) =>
      !isWithin(day, Number(days), today),
};

type Condition = (value: Value) => boolean;

function isIn(ids: ReadonlySet<string>): Condition {
  return (id) => ids.has(String(id));
}

function isNotIn(ids: ReadonlySet<string>): Condition {
  return (id) => !ids.has(String(id));
}

function isEmpty(value: Value): boolean {
  return folded(value) === '';
}

function isSame(value: Value, wanted: string): boolean {
  return typeof value === 'number' ? value === Number(wanted) : folded(value) === folded(wanted);
}

function hasTag(value: Value, wanted: string): boolean {
  return Array.isArray(value) && value.some((tag) => folded(tag) === folded(wanted));
}

/** What lies ahead is not within the last days, and neither is what never happened. */
function isWithin(day: Value, days: number, today: string): boolean {
  const elapsed = daysBetween(String(day), today);
  return elapsed >= 0 && elapsed <= days;
}

/** People write names and tags with and without capitals. */
function folded(value: Value): string {
  return String(value ?? '')
    .trim()
    .toLowerCase();
}
