/*
 * Converts rules between their stored shape and the strings a form edits, and works out their
 * order. Conditions and actions each have a pair of converters, where the way back drops or
 * refuses what is unset. The ordering functions go by `position`, never by the order of the array
 * they get, and leave that array unchanged.
 */
import {
  CONDITION_OPERATORS,
  type ConditionField,
  operatorsOf,
  POSITION_STEP,
  type RoutingActions,
  type RoutingCondition,
  type RoutingRule,
} from '#contracts/support/routing.ts';
import type { Priority } from '#contracts/support/tickets.ts';
import { tagAction } from '#support/settings/field-rules.ts';
import { moveItem } from '#support/settings/move-item.ts';

export type ConditionForm = Omit<RoutingCondition, 'value'> & { value: string };

export interface RoutingActionsForm
  extends Record<'inboxId' | 'queueId' | 'teamId' | 'slaId' | 'tags', string> {
  priority: Priority | '';
}

type Placed = Pick<RoutingRule, 'id' | 'position'>;

/**
 * Fields missing here start empty, and so count as incomplete until a value is given.
 */
const FIRST_VALUES: Partial<Record<ConditionField, string>> = {
  channel: 'web',
  language: 'ar',
  known_customer: 'true',
};

export function newCondition(field: ConditionField): ConditionForm {
  return { field, op: CONDITION_OPERATORS[field][0], value: FIRST_VALUES[field] ?? '' };
}

export function conditionToForm(condition: RoutingCondition): ConditionForm {
  return { ...condition, value: String(condition.value) };
}

/** Null for one that is not complete. */
export function conditionFromForm({ field, op, value }: ConditionForm): RoutingCondition | null {
  const text = value.trim();
  // Comes before the check of `op`, because this field always goes out as `is` with a boolean. Any
  // text but 'true' means false.
  if (field === 'known_customer') return { field, op: 'is', value: text === 'true' };
  // The operator is checked too, since one left over from another field may not suit this one.
  if (!text || !operatorsOf(field).includes(op)) return null;
  return { field, op, value: field === 'domain' ? text.toLowerCase() : text };
}

export function actionsToForm({ addTags, ...actions }: RoutingActions): RoutingActionsForm {
  const unset = { inboxId: '', queueId: '', teamId: '', priority: '', slaId: '' } as const;
  // Null and empty values are filtered out, so that they cannot overwrite the empty strings of
  // `unset`.
  const set = Object.fromEntries(Object.entries(actions).filter(([, value]) => value));
  return { ...unset, ...set, tags: addTags?.join(', ') ?? '' };
}

export function actionsFromForm({ tags, ...fields }: RoutingActionsForm): RoutingActions {
  const set = Object.entries(fields).filter(([, value]) => value !== '');
  return { ...Object.fromEntries(set), ...tagAction(tags) };
}

export function byPosition<Rule extends Placed>(rules: readonly Rule[]): Rule[] {
  return rules.toSorted((a, b) => a.position - b.position);
}

/**
 * The 0 covers an empty list, where `Math.max` alone would give -Infinity. The first rule thus
 * gets one step.
 */
export function nextPosition(rules: readonly Placed[]): number {
  return Math.max(0, ...rules.map(({ position }) => position)) + POSITION_STEP;
}

/** The rules whose position changes, with their new one. */
function reorderRules(rules: readonly Placed[], id: string, step: 1 | -1): Placed[] {
  const sorted = byPosition(rules);
  const moved = moveItem(
    sorted,
    sorted.findIndex((rule) => rule.id === id),
    step,
  );
  // The same array back is taken to mean that nothing moved, so no rule is renumbered.
  if (moved === sorted) return [];
  return moved.flatMap((rule, index) => {
    // Every place is numbered afresh, which closes uneven gaps. Moving b above a in a, b, c puts b
    // at one step, a at two and c at three; rules already at their number are left out.
    const position = (index + 1) * POSITION_STEP;
    return position === rule.position ? [] : { id: rule.id, position };
  });
}

export function idsAfterMove(rules: readonly Placed[], id: string, step: 1 | -1): string[] {
  const changes = reorderRules(rules, id, step);
  // Rules without a change keep their old position, which equals their new number, so sorting the
  // mixed list gives the full order.
  const placed = rules.map((rule) => changes.find((change) => change.id === rule.id) ?? rule);
  return byPosition(placed).map((rule) => rule.id);
}
