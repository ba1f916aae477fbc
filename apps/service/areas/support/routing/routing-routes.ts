/*
 * Serves the admin calls that list, change, order and try out routing rules, and the one that
 * reroutes waiting conversations. Changes to rules, reordering included, go through one set of
 * record writes, which checks what a rule refers to before it is stored. Trying out and rerouting
 * are handed to the routing code itself. Each call asks for the 'support.admin' right.
 */
import type { Hono } from 'hono';
import { POSITION_STEP } from '#contracts/support/routing.ts';
import { SUPPORT_RULE_CALLS } from '#contracts/support/rule-calls.ts';
import { activeDepartments } from '#service/areas/hr/departments.ts';
import {
  demandReference,
  invalidReference,
  recordWrites,
} from '#service/areas/support/settings/record-writes.ts';
import {
  inboxesOf,
  queuesOf,
  routingRulesOf,
  slasOf,
} from '#service/areas/support/setup-records.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { listRules, route } from './choosing-queue.ts';
import { reroute } from './reroute.ts';

const writes = recordWrites({
  kind: 'routing-rule',
  recordsOf: routingRulesOf,
  // On creation there is no former rule, hence the optional access to before.
  prepare(company, rule, before) {
    const { inboxId, queueId, slaId, teamId } = rule.actions;
    demandReference(inboxesOf(company), inboxId, before?.actions.inboxId);
    demandReference(queuesOf(company), queueId, before?.actions.queueId);
    demandReference(slasOf(company), slaId, before?.actions.slaId);
    // A team that stays the same is not checked again, so a rule can still be edited after its
    // department stopped being active.
    const hasNewTeam = teamId && teamId !== before?.actions.teamId;
    if (hasNewTeam && !activeDepartments(company).has(teamId)) throw invalidReference();
    return rule;
  },
});

export function serveRouting(company: Hono<ServiceEnv>): void {
  const serve = serving(company, SUPPORT_RULE_CALLS);
  const admin = requires('support.admin');
  const rules = 'support/routing-rules';

  serve(`GET ${rules}`, admin, (c) => listRules(c.var));
  serve(`POST ${rules}`, admin, (c, { input }) => writes.create(c.var, input));
  serve(`PUT ${rules}/:id`, admin, (c, { id, input }) => writes.update(c.var, id, input));
  serve(`POST ${rules}/:id/archive`, admin, (c, { id }) => writes.archive(c.var, id));
  serve(`POST ${rules}/reorder`, admin, (c, { input }) => reorder(c.var, input.ids));
  // Runs the rules on the given facts and returns the outcome; no conversation is placed.
  serve(`POST ${rules}/test`, admin, (c, { input }) => route(c.var, input));
  // Without a queueId all queues are covered, and conversations without a queue are placed first.
  serve('POST support/reroute', admin, (c, { input }) => reroute(c.var, input.queueId));
}

/** An order that misses a rule was made from a list that has changed since. */
function reorder(caller: MemberContext, ids: string[]) {
  const rules = listRules(caller);
  // Equal length and no rule missing together mean that each id occurs once: a, a, b against the
  // rules a, b, c has the right length but misses c and is refused.
  if (ids.length !== rules.length || rules.some(({ id }) => !ids.includes(id))) {
    throw conflict('VERSION_CONFLICT', 'The rules have changed meanwhile.');
  }
  for (const rule of rules) {
    // The first id gets one POSITION_STEP, the third gets three.
    const position = (ids.indexOf(rule.id) + 1) * POSITION_STEP;
    // Rules that keep their position are not written, so sending the same order twice changes
    // nothing the second time.
    if (position !== rule.position) writes.update(caller, rule.id, { ...rule, position });
  }
  // The list is read again because the one above still has the former positions.
  return listRules(caller);
}
