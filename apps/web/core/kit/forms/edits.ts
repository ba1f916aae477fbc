import { ApiError } from '#core/service/api-error.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';

/** Changes that wait to be saved, while what they are made to may be loaded anew beneath them. */
export interface Edits<Values> {
  changes: Partial<Values>;
  /** What stood there first, then what was sent. Anything else that stands there is a colleague's. */
  mayReplace: Partial<Values>[];
}

export const isSame = (one: unknown, other: unknown) =>
  JSON.stringify(one) === JSON.stringify(other);

/** Also of texts that the service has stored without the spaces around them. */
const saysTheSame = (one: unknown, other: unknown) => trimmed(one) === trimmed(other);

const trimmed = (value: unknown) =>
  JSON.stringify(value, (_, part) => (typeof part === 'string' ? part.trim() : part));

const namesIn = <Values extends object>(values: Values) => Object.keys(values) as (keyof Values)[];

/** Of the changes only what makes a difference. */
export function differences<Values>(
  changes: Partial<Values>,
  stored: Partial<Values>,
): Partial<Values> {
  const differing = Object.entries(changes).filter(
    ([name, value]) => !isSame(value, stored[name as keyof Values]),
  );
  return Object.fromEntries(differing) as Partial<Values>;
}

export function withChanges<Values extends object>(
  edits: Edits<Values> | undefined,
  more: Partial<Values>,
  stored: Values,
): Edits<Values> {
  const { changes: before, mayReplace } = edits ?? { changes: {}, mayReplace: [] };
  const [first, ...sent] = mayReplace;
  const all = { ...before, ...more };
  const names = (Object.keys(all) as (keyof Values)[]).filter(
    (name) =>
      !isSame(all[name], stored[name]) ||
      // What was sent may stand there by now: taking it back is a change, too.
      sent.some((values) => name in values && !isSame(all[name], values[name])),
  );
  const stood = names.map((name) => [name, (name in before ? first : stored)?.[name]]);
  return { changes: fieldsOf(all, ...names), mayReplace: [Object.fromEntries(stood), ...sent] };
}

/** For what stands there by one's own doing, or with one's knowledge. */
export function allowReplacing<Values extends object>(
  { changes, mayReplace }: Edits<Values>,
  values: Partial<Values>,
): Edits<Values> {
  return { changes, mayReplace: [...mayReplace, fieldsOf(values, ...namesIn(changes))] };
}

/** A refused save has left nothing there. */
export function withoutLastSent<Values>({ changes, mayReplace }: Edits<Values>): Edits<Values> {
  const [first = {}, ...sent] = mayReplace;
  return { changes, mayReplace: [first, ...sent.slice(0, -1)] };
}

/** What was typed while `saved` was being saved. */
export function typedSince<Values extends object>(
  { changes }: Edits<Values>,
  saved: Values,
): Edits<Values> | undefined {
  const since = differences(changes, saved);
  if (Object.keys(since).length === 0) return undefined;
  return allowReplacing({ changes: since, mayReplace: [] }, saved);
}

/** What a colleague has changed, too. */
function overtakenNames<Values>({ changes, mayReplace }: Edits<Values>, stored: Values) {
  return namesIn(changes).filter(
    (name) =>
      ![...mayReplace, changes].some(
        (values) => name in values && saysTheSame(values[name], stored[name]),
      ),
  );
}

/** Where a colleague has changed the same, `theirs` are to be seen before `aside` replaces them. */
export function setAside<Values extends object>(
  edits: Edits<Values>,
  theirs: Values,
): { edits: Edits<Values>; aside: Partial<Values> } {
  const names = overtakenNames(edits, theirs);
  const rest = namesIn(edits.changes).filter((name) => !names.includes(name));
  return {
    edits: { ...edits, changes: fieldsOf(edits.changes, ...rest) },
    aside: fieldsOf(edits.changes, ...names),
  };
}

/** Of what lies aside, the fields where nothing else was typed since: nobody has decided on them. */
export function undecided<Values extends object>(
  aside: Partial<Values> | undefined,
  changes: Partial<Values>,
): Partial<Values> | undefined {
  const names = namesIn(aside ?? {}).filter((name) => !(name in changes));
  return aside && names.length > 0 ? fieldsOf(aside, ...names) : undefined;
}

export function isOvertaken<Values>(edits: Edits<Values>, stored: Values): boolean {
  return overtakenNames(edits, stored).length > 0;
}

/** With a colleague's choices among one's own, in the lists where both can stand. */
export function besideColleagues<Values extends object>(
  edits: Edits<Values>,
  stored: Values,
): Edits<Values> {
  const changes = { ...edits.changes };
  const [before, ...sent] = edits.mayReplace;
  const first: Partial<Values> = { ...before };
  for (const name of overtakenNames(edits, stored)) {
    const choices = mergedChoices(changes[name], first[name], stored[name]);
    if (!choices) continue;
    changes[name] = choices as Values[keyof Values];
    first[name] = stored[name];
  }
  return { changes, mayReplace: [first, ...sent] };
}

/**
 * People and days are each chosen by themselves, so that one's own choice and a colleague's can both
 * stand. Nothing where they said otherwise of the same one, and for lists of another kind.
 */
function mergedChoices(mine: unknown, before: unknown, theirs: unknown) {
  const [own, former, newest] = [choicesIn(mine), choicesIn(before), choicesIn(theirs)];
  if (!own || !former || !newest) return undefined;
  const names = [...new Set([...newest.keys(), ...own.keys()])];
  const merged = names.map((name) =>
    mergedChoice(own.get(name), former.get(name), newest.get(name)),
  );
  return merged.includes(CLASH) ? undefined : merged.filter((one) => one !== undefined);
}

const CLASH = Symbol('clash');

/** Whoever was taken out stays out, whatever else was changed of them. */
function mergedChoice(mine: unknown, before: unknown, theirs: unknown) {
  if (isSame(mine, before)) return theirs;
  if (isSame(theirs, before) || isSame(mine, theirs)) return mine;
  if (!mine || !theirs) return undefined;
  const own = differences(Object(mine), Object(before));
  const others = differences(Object(theirs), Object(before));
  const clashes = differences({ ...others, ...own }, { ...own, ...others });
  return Object.keys(clashes).length > 0 ? CLASH : { ...theirs, ...own };
}

function choicesIn(list: unknown): Map<string, unknown> | undefined {
  if (!Array.isArray(list)) return undefined;
  const choices = new Map(list.map((one) => [one?.userId ?? one, one]));
  return [...choices.keys()].every((name) => typeof name === 'string') ? choices : undefined;
}

export function overtaken(): ApiError {
  return new ApiError('VERSION_CONFLICT', 'Somebody else has changed the same.', 409);
}
