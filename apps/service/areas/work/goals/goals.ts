/*
 * Keeps goals, objectives and key results as three flat collections and joins them into a tree
 * when read. Each child names its parent by id. Progress is worked out from the bottom up: a key
 * result gives a share from 0 to 1, and each level above takes the mean. Null means that nothing
 * below can be measured, which is not the same as 0.
 */
import type { CompanyRecord } from '#contracts/records/records.ts';
import type { KeyResult, Objective, WorkGoal } from '#contracts/work/work.ts';
import { personOf } from '#service/areas/work/assignees.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineRecordKind, type RecordKind } from '#service/records/record-kind.ts';

interface Goal extends CompanyRecord {
  owner_id: string | null;
  due_on: string | null;
}

interface StoredObjective extends CompanyRecord {
  goal_id: string;
}

/**
 * Progress is not among the stored fields. It follows from current and target on each read, so it
 * cannot fall behind them.
 */
interface StoredKeyResult extends CompanyRecord, Pick<KeyResult, 'current' | 'target' | 'unit'> {
  objective_id: string;
}

const toRead = 'projects.read';

export const goals = defineRecordKind<Goal>({ collection: 'goals', noun: 'goal', toRead });
export const objectives = defineRecordKind<StoredObjective>({
  collection: 'objectives',
  noun: 'objective',
  toRead,
});
export const keyResults = defineRecordKind<StoredKeyResult>({
  collection: 'key-results',
  noun: 'key_result',
  toRead,
});

/** Each level's progress is the mean of what can be measured below it. */
export function goalTree(company: CompanyContext): { items: WorkGoal[]; overall: number | null } {
  // Each level drops its own archived records. Live ones below an archived parent disappear as
  // well, because the tree is walked down from the live goals.
  const live = <Item extends CompanyRecord>(kind: RecordKind<Item>) =>
    kind.all(company).filter(({ status }) => status !== 'archived');
  // Both are read once here, not again for every goal and objective.
  const [allObjectives, allResults] = [live(objectives), live(keyResults)];

  function objectiveOf({ id, name, version }: StoredObjective): Objective {
    const results = allResults.filter((result) => result.objective_id === id).map(keyResultOf);
    return { id, name, version, progress: meanProgress(results), keyResults: results };
  }

  const items = live(goals).map(({ id, name, version, due_on, owner_id }) => {
    const own = allObjectives.filter((objective) => objective.goal_id === id).map(objectiveOf);
    const owner = owner_id ? personOf(company, owner_id) : null;
    return { id, name, version, due_on, owner, progress: meanProgress(own), objectives: own };
  });
  // Each measured goal weighs the same here, however many objectives it has.
  return { items, overall: meanProgress(items) };
}

function keyResultOf({ id, name, version, current, target, unit }: StoredKeyResult): KeyResult {
  // Kept between 0 and 1: 30 of 40 gives 0.75, 50 of 40 gives 1, and a negative current with a
  // positive target gives 0.
  const progress = Math.min(1, Math.max(0, current / target));
  return { id, name, version, current, target, unit, progress };
}

function meanProgress(parts: readonly { progress: number | null }[]): number | null {
  // An empty array vanishes in flatMap, so null parts drop out while a progress of 0 still counts.
  // Parts of 0.75, null and 0.25 give 0.5, not 0.33.
  const measured = parts.flatMap(({ progress }) => progress ?? []);
  // The length test also guards reduce, which throws on an empty array when it has no starting
  // value.
  return measured.length > 0 ? measured.reduce((sum, one) => sum + one) / measured.length : null;
}
