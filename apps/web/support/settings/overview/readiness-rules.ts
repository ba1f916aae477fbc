/*
 * Maps a readiness check to the page that fixes it and reduces a reroute result to the counts
 * worth showing.
 */
import type { ReadinessKey } from '#contracts/support/readiness.ts';
import type { RerouteResult } from '#contracts/support/routing.ts';

/**
 * A ReadinessKey without an entry fails to compile, and the literal page names stay visible in the
 * return type.
 */
const TARGETS = {
  widget_no_domains: 'widgets',
  widget_never_loaded: 'widgets',
  widget_draft_pending: 'widgets',
  help_articles_expired: 'help',
  knowledge_gaps_open: 'help',
  queue_no_recipient: 'queues',
  queue_manual_routing: 'queues',
  queue_nobody_online: 'agents',
  ai_offline: 'ai',
  unassigned_conversations: 'inbox',
} as const satisfies Record<ReadinessKey, string>;

/** The page that fixes a check; none for a check that only a newer service knows. */
export function readinessTarget(key: ReadinessKey): (typeof TARGETS)[ReadinessKey] | undefined {
  return TARGETS[key];
}

/**
 * Zero counts are dropped; the order is fixed here, not by the result.
 */
export function rerouteCounts(result: RerouteResult) {
  return (['assigned', 'manual', 'waiting'] as const)
    .map((key) => ({ key, count: result[key] }))
    .filter(({ count }) => count > 0);
}
