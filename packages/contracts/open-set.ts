import { z } from 'zod';

/**
 * A member of a set that the service may extend. `Known` are those that the page has words for;
 * others are shown in plain words (`useWords`) and sent back as they came.
 */
export type Open<Known extends string> = Known | (string & Record<never, never>);

/** For a body: the page may send whatever it was given, and the service knows its own members. */
export function memberOf<const Known extends string>(known: readonly Known[]) {
  return z.enum(known) as z.ZodType<Known, Open<Known>>;
}

/** For what is stored as it was sent, and sent back as it is stored. */
export function keptMemberOf<const Known extends string>(known: readonly Known[]) {
  return z.enum(known) as z.ZodType<Open<Known>, Open<Known>>;
}
