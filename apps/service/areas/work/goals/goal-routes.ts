/*
 * Serves the calls that read the goal tree and that create, change and archive its three levels.
 * Creating a goal needs a right of its own, while every other write shares one. New objectives and
 * key results, and changes to goals and key results, first pass their target through liveId, so a
 * record that is not active takes none of them. The record kinds then do the storing.
 */
import { Hono } from 'hono';
import { WORK_CALLS } from '#contracts/work/work-calls.ts';
import { assignableMember } from '#service/areas/work/assignees.ts';
import { named } from '#service/areas/work/work-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import type { RecordKind } from '#service/records/record-kind.ts';
import { goals, goalTree, keyResults, objectives } from './goals.ts';

/**
 * The first of each pair is the path segment, the second the kind that the archive route works on.
 */
const LEVELS = [
  ['goals', goals],
  ['objectives', objectives],
  ['key-results', keyResults],
] as const;

export function goalRoutes() {
  const routes = new Hono<ServiceEnv>();
  const serve = serving(routes, WORK_CALLS);
  const updates = requires('projects.update');

  serve('GET work/goals', requires('projects.read'), (c) => goalTree(c.var));

  // The owner is looked up while the fields are put together, so a member who is refused there
  // stops the goal from being created.
  serve('POST work/goals', requires('projects.create'), (c, { input }) =>
    goals.create(c.var, {
      name: input.name,
      status: 'active',
      owner_id: input.ownerMemberId ? assignableMember(c.var, input.ownerMemberId).id : null,
      due_on: input.dueOn ?? null,
    }),
  );

  serve('POST work/goals/:id', updates, (c, { id, input: { version, name, dueOn } }) => {
    // The version is the one the client sent. Reading it from the stored record instead would hide
    // a change made in between.
    const seen = { id: liveId(c.var, goals, id), version };
    return goals.change(c.var, seen, 'updated', { name, due_on: dueOn });
  });

  serve('POST work/objectives', updates, (c, { input: { goalId, name } }) =>
    objectives.create(c.var, { name, status: 'active', goal_id: liveId(c.var, goals, goalId) }),
  );

  serve('POST work/key-results', updates, (c, { input: { objectiveId, ...fields } }) =>
    keyResults.create(c.var, {
      ...fields,
      status: 'active',
      objective_id: liveId(c.var, objectives, objectiveId),
    }),
  );

  serve('POST work/key-results/:id', updates, (c, { id, input: { version, ...changes } }) => {
    const seen = { id: liveId(c.var, keyResults, id), version };
    return keyResults.change(c.var, seen, 'updated', named(changes));
  });

  // Registers one archive route for each level, such as POST work/key-results/:id/archive. Only
  // the status changes: what hangs below keeps its own status.
  for (const [level, kind] of LEVELS) {
    serve(`POST work/${level}/:id/archive`, updates, (c, { id, input: { version } }) =>
      kind.change(c.var, { id, version }, 'archived', { status: 'archived' }),
    );
  }

  return routes;
}

/** What is added below something archived, or changed of it, would never be seen. */
function liveId(company: CompanyContext, kind: Pick<RecordKind, 'find'>, id: string): string {
  // An unknown id gives undefined, which is not 'active' either, so unknown and archived records
  // get the same answer.
  if (kind.find(company, id)?.status !== 'active') throw notFound();
  return id;
}
