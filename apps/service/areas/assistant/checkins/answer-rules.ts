/*
 * Turns a check-in answer into proposed lines and a summary, and changes no task itself. The
 * states chosen for tasks become status lines. The note is cut into sentences, and each becomes a
 * comment on a task, a new task, or nothing. The summary is worded from the lines, followed by the
 * sentences that are not already told as a plan.
 */
import type { CheckinAnswer } from '#contracts/assistant/assistant-calls.ts';
import { MAX_CHECKIN_SUMMARY_LENGTH } from '#contracts/assistant/assistant-limits.ts';
import { addDays } from '#contracts/calendar-days.ts';
import type { Language } from '#contracts/language.ts';
import type { WorkTask } from '#contracts/work/work.ts';
import { MAX_WORK_NAME_LENGTH } from '#contracts/work/work-limits.ts';
import { sentencesOf } from '#rules/assistant/own-words.ts';
import { foldNames } from '#rules/texts/search-matching.ts';
import type { StoredLine } from '#service/areas/assistant/checkins.ts';
import { sayingIn } from '#service/records/assistant-help.ts';
import { isDenial } from '#service/records/wish.ts';

const STATUS_OF = { done: 'completed', doing: 'in_progress', blocked: 'blocked' } as const;
/**
 * The first group is the opening, which decides the due day, the second the plan without its
 * closing full stop or exclamation mark.
 */
const PLAN = /^(tomorrow,? I will|I need to|to-?do:|غدًا سوف|يجب أن)\s+(.+?)[.!]?$/i;

type OpenTask = Pick<WorkTask, 'id' | 'name' | 'project_id'>;

interface Setting {
  tasks: readonly OpenTask[];
  day: string;
  language: Language;
}

/** A sentence that names a task becomes its comment, a plan a new task; the rest is passed on. */
export function proposalFrom(answer: CheckinAnswer, { tasks, day, language }: Setting) {
  // Goes through the known tasks, not the answer, so a state for any other task id is dropped.
  const moves = tasks.flatMap((task): StoredLine[] => {
    const state = answer.tasks.find(({ taskId }) => taskId === task.id)?.state;
    return state ? [{ kind: 'status', ...about(task), status: STATUS_OF[state] }] : [];
  });
  const sentences = sentencesOf(answer.note);
  const sorted = sentences.map((sentence) => lineFrom(sentence, tasks, day));
  // `sorted` keeps the places of `sentences`, with undefined where nothing was understood. One
  // such place is enough to make `interpreted` false.
  const unsorted = sentences.filter((_, index) => !sorted[index]);
  const lines = [...moves, ...sorted.filter((line) => line !== undefined)];
  const told = sentences.filter((_, index) => sorted[index]?.kind !== 'task');
  const summary = [summaryOf(lines, language), told.join(' ')].filter(Boolean).join('\n');
  return {
    interpreted: unsorted.length === 0,
    lines,
    summary: summary.slice(0, MAX_CHECKIN_SUMMARY_LENGTH),
  };
}

function about({ id, name, project_id }: OpenTask) {
  return { taskId: id, taskName: name, projectId: project_id };
}

function lineFrom(
  sentence: string,
  tasks: readonly OpenTask[],
  day: string,
): StoredLine | undefined {
  // "Call the plumber" does not name "Call".
  const [named, other] = tasks
    .filter(({ name }) => isNamedIn(sentence, name))
    .sort((one, other) => other.name.length - one.name.length);
  // Of two tasks with one name nobody knows which is meant.
  if (named && named.name === other?.name) return undefined;
  if (named) return { kind: 'comment', ...about(named), body: sentence };
  const [, opening = '', plan] = sentence.match(PLAN) ?? [];
  if (!plan || isDenial(sentence)) return undefined;
  const name = (plan.charAt(0).toUpperCase() + plan.slice(1)).slice(0, MAX_WORK_NAME_LENGTH);
  return { kind: 'task', name, ...(/tomorrow|غد/i.test(opening) && { dueOn: addDays(day, 1) }) };
}

/** "Called" does not name "Call". Arabic writes "the" and "for" as one with a name. */
function isNamedIn(sentence: string, name: string): boolean {
  // Each piece after the first follows one mention of the name, and the piece before it has the
  // same index in `pieces`. A Latin letter or digit touching the name on either side rules that
  // mention out, save a lone "s" after it: "floors" names "Floor", "flooring" does not.
  const pieces = foldNames(sentence).split(foldNames(name));
  return pieces
    .slice(1)
    .some((after, at) => !/[a-z\d]$/.test(pieces[at] ?? '') && !/^(?!s\b)[a-z\d]/.test(after));
}

/** Of several lines about one task, the last counts. */
export function summaryOf(lines: readonly StoredLine[], language: Language): string {
  const say = sayingIn(language);
  const moves = new Map(
    lines.flatMap((line) => (line.kind === 'status' ? [[line.taskId, line] as const] : [])),
  );
  const namesIn = (status: string) =>
    [...moves.values()].filter((move) => move.status === status).map(({ taskName }) => taskName);
  const groups = [
    { label: say('Done', 'أُنجز'), names: namesIn('completed') },
    { label: say('Working on', 'قيد العمل'), names: namesIn('in_progress') },
    { label: say('Blocked', 'متعثر'), names: namesIn('blocked') },
    {
      label: say('Planned', 'مخطط له'),
      names: lines.flatMap((line) => (line.kind === 'task' ? line.name : [])),
    },
  ];
  // Groups without names are left out, so no lines at all give an empty string.
  return groups
    .filter(({ names }) => names.length > 0)
    .map(({ label, names }) => `${label}: ${names.join(say('; ', '؛ '))}`)
    .join('\n');
}

export function isBlockedLine(line: StoredLine): boolean {
  return line.kind === 'status' && line.status === 'blocked';
}
