/*
 * Decides what happens to a support ticket from the facts known about it. applyRules walks the
 * rules once, and holds tests each condition against the facts. The settings of the rules that
 * match are merged into one outcome, returned with the matched ids and the collected tags. Nothing
 * is stored here, so a caller can run it as a trial.
 */
import type {
  RoutingActions,
  RoutingCondition,
  RoutingRule,
  RoutingTestInput,
  RoutingTestResult,
} from '#contracts/support/routing.ts';
import { foldText } from '#service/areas/support/knowledge/keywords.ts';

export interface RoutingFacts extends RoutingTestInput {
  /** Undefined for hours that are no longer in use. */
  isOpen(businessHoursId: string): boolean | undefined;
}

/** In the order given. A later rule overrides what an earlier one set; tags add up. */
export function applyRules(
  rules: readonly RoutingRule[],
  facts: RoutingFacts,
): Omit<RoutingTestResult, 'fallback'> {
  const matched: string[] = [];
  const tags = new Set<string>();
  const outcome: Omit<RoutingActions, 'addTags'> = {};
  for (const { id, enabled, conditions, actions, stopProcessing } of rules) {
    // A rule with no conditions matches everything, because every() is true for an empty list.
    if (!enabled || !conditions.every((condition) => holds(condition, facts))) continue;
    const { addTags = [], ...settings } = actions;
    matched.push(id);
    Object.assign(outcome, settings);
    for (const tag of addTags) tags.add(tag);
    if (stopProcessing) break;
  }
  return { ...outcome, matched, tags: [...tags] };
}

function holds({ field, op, value }: RoutingCondition, facts: RoutingFacts): boolean {
  const text = String(value);
  // A missing fact fails "is" and passes the opposite operator, since undefined never equals a
  // string.
  const compare = (fact: string | undefined) => (fact === text) === (op === 'is');
  switch (field) {
    case 'channel':
      return compare(facts.channel);
    case 'channel_id':
      return compare(facts.channelId);
    case 'widget_id':
      return compare(facts.widgetId);
    case 'language':
      return compare(facts.language);
    case 'domain':
      return isOnDomain(facts.domain?.toLowerCase() ?? '', op, text.toLowerCase());
    case 'business_hours':
      // For hours no longer in use isOpen gives undefined, which equals neither true nor false, so
      // neither "open" nor "closed" matches.
      return facts.isOpen(text) === (op === 'open');
    case 'known_customer':
      return facts.knownCustomer === value;
    case 'keyword':
      return foldText(facts.text).includes(foldText(text));
    case 'brand':
      return foldText(facts.brand ?? '') === foldText(text);
  }
}

/** By whole labels: "notexample.com" does not end with "example.com". */
function isOnDomain(host: string, op: RoutingCondition['op'], domain: string): boolean {
  if (op !== 'ends_with') return host === domain;
  // "*.example.com", ".example.com" and "example.com" all become ".example.com". With the dot put
  // before the host, "shop.example.com" and "example.com" itself both match.
  return `.${host}`.endsWith(domain.replace(/^(\*?\.)?/, '.'));
}
