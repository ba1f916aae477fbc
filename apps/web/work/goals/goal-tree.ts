import type { Language } from '#contracts/language.ts';
import type { Named, WorkGoal } from '#contracts/work/work.ts';
import { localeOf } from '#rules/texts/formats.ts';
import type { GoalLevel } from '#work/model/work-api.ts';

/** The unit that is never shown. */
export const PLAIN_UNIT = 'count';

export type NewGoalPart =
  { kind: 'goal' } | { kind: 'objective'; goalId: string } | { kind: 'kr'; objectiveId: string };

export interface ArchiveTarget extends Named {
  kind: GoalLevel;
  version: number;
}

/** The page's open dialog. It holds ids only, so that a reload brings the dialog a new version. */
export type GoalsDialog =
  { to: 'create'; part: NewGoalPart } | { to: 'edit' | 'update' | 'archive'; id: string };

/** With its fraction: rounded, a rating of 4.5 out of 5 would read as reached. */
export function formatMeasure(value: number, language: Language): string {
  return value.toLocaleString(localeOf(language), { maximumFractionDigits: 2 });
}

export function findKeyResult(goals: readonly WorkGoal[], id: string) {
  return keyResultsOf(goals).find((result) => result.id === id);
}

export function findArchiveTarget(
  goals: readonly WorkGoal[],
  id: string,
): ArchiveTarget | undefined {
  return [
    ...goals.map((goal) => ({ ...goal, kind: 'goals' as const })),
    ...objectivesOf(goals).map((objective) => ({ ...objective, kind: 'objectives' as const })),
    ...keyResultsOf(goals).map((result) => ({ ...result, kind: 'key-results' as const })),
  ].find((part) => part.id === id);
}

/** Each once, in the order of their first goal. */
export function ownersOf(goals: readonly WorkGoal[]) {
  const owners = goals.flatMap(({ owner }) => owner ?? []);
  const distinct = new Map(owners.map((owner) => [owner.employeeId, owner]));
  return [...distinct.values()].map((owner) => ({
    ...owner,
    count: owners.filter(({ employeeId }) => employeeId === owner.employeeId).length,
  }));
}

function objectivesOf(goals: readonly WorkGoal[]) {
  return goals.flatMap(({ objectives }) => objectives);
}

function keyResultsOf(goals: readonly WorkGoal[]) {
  return objectivesOf(goals).flatMap(({ keyResults }) => keyResults);
}
