import { fieldsOf } from '#core/kit/forms/fields-of.ts';
import { ApiError } from '#core/service/api-error.ts';

/** Changes that wait to be saved, while what they are made to may be loaded anew beneath them. */
export interface Edits<Values> {
  changes: Partial<Values>;
  /** What stood there first, then what was sent: if one of these stands there, it is no colleague's. */
  known: Partial<Values>[];
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Of the changes only what makes a difference. */
export function differences<Values>(changes: Partial<Values>, stored: Values): Partial<Values> {
  const differing = Object.entries(changes).filter(
    ([name, value]) => !isSame(value, stored[name as keyof Values]),
  );
  return Object.fromEntries(differing) as Partial<Values>;
}

export function withChanges<Values extends object>(
  { changes: before, known: [first, ...sent] }: Edits<Values>,
  more: Partial<Values>,
  stored: Values,
): Edits<Values> {
  const changes = differences({ ...before, ...more }, stored);
  const stood = Object.keys(changes).map((name) => {
    const from = name in before ? first : stored;
    return [name, from?.[name as keyof Values]];
  });
  return { changes, known: [Object.fromEntries(stood), ...sent] };
}

/** What stands there by one's own doing or with one's knowledge may be written over. */
export function withKnown<Values extends object>(
  { changes, known }: Edits<Values>,
  values: Partial<Values>,
): Edits<Values> {
  const names = Object.keys(changes) as (keyof Values)[];
  return { changes, known: [...known, fieldsOf(values, ...names)] };
}

export function demandNotOvertaken<Values>(
  { changes, known }: Edits<Values>,
  stored: Values,
): void {
  for (const name of Object.keys(changes) as (keyof Values)[]) {
    const isOwn = [...known, changes].some(
      (values) => name in values && isSame(values[name], stored[name]),
    );
    if (!isOwn) throw overtaken();
  }
}

export function overtaken(): ApiError {
  return new ApiError('VERSION_CONFLICT', 'Somebody else has changed the same.', 409);
}
