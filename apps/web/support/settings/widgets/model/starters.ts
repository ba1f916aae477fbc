/*
 * Edits the starter and page rule lists of a widget's settings without changing the arrays it is
 * given. A rule names its starters by id only, so those ids are resolved against the current
 * starters whenever a rule is shown or toggled. At their limit, addStarter and addPageRule hand
 * back the very array they received.
 */
import { MAX_PAGE_RULES, MAX_STARTERS } from '#contracts/support/support-limits.ts';
import type { ConversationStarter, PageRule } from '#contracts/support/widget.ts';
import { pageMatchProblem } from './widget-problems.ts';

export function addStarter(starters: ConversationStarter[]): ConversationStarter[] {
  if (starters.length >= MAX_STARTERS) return starters;
  const texts = { labelEn: '', labelAr: '', hintEn: '', hintAr: '' };
  return [...starters, { id: freeId('starter', starters), kind: 'message', ...texts }];
}

export function addPageRule(rules: PageRule[]): PageRule[] {
  if (rules.length >= MAX_PAGE_RULES) return rules;
  const texts = { match: '', greetingEn: '', greetingAr: '', leadEn: '', leadAr: '' };
  return [...rules, { id: freeId('page', rules), ...texts, starterIds: [] }];
}

/**
 * `chosen` follows the order of the rule's ids, `others` that of the starter list. An id without a
 * starter becomes an empty array and vanishes in flatMap.
 */
export function ruleStarters({ starterIds }: PageRule, starters: readonly ConversationStarter[]) {
  return {
    chosen: starterIds.flatMap((id) => starters.find((starter) => starter.id === id) ?? []),
    others: starters.filter(({ id }) => !starterIds.includes(id)),
  };
}

export function toggleRuleStarter(
  rule: PageRule,
  starters: readonly ConversationStarter[],
  id: string,
): string[] {
  // Counting only ids that still resolve keeps a removed starter from using up one of the
  // MAX_STARTERS places.
  const ids = ruleStarters(rule, starters).chosen.map((starter) => starter.id);
  if (ids.includes(id)) return ids.filter((one) => one !== id);
  return ids.length >= MAX_STARTERS ? ids : [...ids, id];
}

export function pageRuleMatch(rules: readonly PageRule[], id: string | null): string | undefined {
  // A null or unknown id ends as an empty match, which counts as a problem and so gives undefined.
  const match = rules.find((rule) => rule.id === id)?.match ?? '';
  return pageMatchProblem(match) ? undefined : match.trim();
}

function freeId(prefix: string, items: readonly { id: string }[]): string {
  const taken = new Set(items.map(({ id }) => id));
  let number = 1;
  // Takes the lowest free number: with page-1 and page-3 present, the next is page-2.
  while (taken.has(`${prefix}-${number}`)) number += 1;
  return `${prefix}-${number}`;
}
