import { ApiError } from '#core/service/api-error.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';

/** Changes that wait to be saved, while what they are made to may be loaded anew beneath them. */
export interface Edits<Values> {
  changes: Partial<Values>;
  /** What stood there first, then what was sent: if one of these stands there, it is no colleague's. */
  known: Partial<Values>[];
}

export const isSame = (one: unknown, other: unknown) =>
  JSON.stringify(one) === JSON.stringify(other);

/** Also of texts that the service has stored without the spaces around them. */
const saysTheSame = (one: unknown, other: unknown) => trimmed(one) === trimmed(other);

const trimmed = (value: unknown) =>
  JSON.stringify(value, (_, part) => (typeof part === 'string' ? part.trim() : part));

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
  const { changes: before, known } = edits ?? { changes: {}, known: [] };
  const [first, ...sent] = known;
  const all = { ...before, ...more };
  const names = (Object.keys(all) as (keyof Values)[]).filter(
    (name) =>
      !isSame(all[name], stored[name]) ||
      // What was sent may stand there by now: taking it back is a change, too.
      sent.some((values) => name in values && !isSame(all[name], values[name])),
  );
  const stood = names.map((name) => [name, (name in before ? first : stored)?.[name]]);
  return { changes: fieldsOf(all, ...names), known: [Object.fromEntries(stood), ...sent] };
}

/** What stands there by one's own doing or with one's knowledge may be written over. */
export function withKnown<Values extends object>(
  { changes, known }: Edits<Values>,
  values: Partial<Values>,
): Edits<Values> {
  const names = Object.keys(changes) as (keyof Values)[];
  return { changes, known: [...known, fieldsOf(values, ...names)] };
}

/** A refused save has left nothing there. What stood there first stays known. */
export function withoutLastKnown<Values>({ changes, known }: Edits<Values>): Edits<Values> {
  return { changes, known: known.length > 1 ? known.slice(0, -1) : known };
}

/** What was typed while `saved` was being saved. */
export function typedSince<Values extends object>(
  { changes }: Edits<Values>,
  saved: Values,
): Edits<Values> | undefined {
  const since = differences(changes, saved);
  if (Object.keys(since).length === 0) return undefined;
  return withKnown({ changes: since, known: [] }, saved);
}

/** Whether a colleague has changed the same. */
export function isOvertaken<Values>({ changes, known }: Edits<Values>, stored: Values): boolean {
  return (Object.keys(changes) as (keyof Values)[]).some(
    (name) =>
      ![...known, changes].some(
        (values) => name in values && saysTheSame(values[name], stored[name]),
      ),
  );
}

export function overtaken(): ApiError {
  return new ApiError('VERSION_CONFLICT', 'Somebody else has changed the same.', 409);
}
