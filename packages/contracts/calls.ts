import type { ZodType } from 'zod';

/**
 * One operation of the service. An area lists them in its `*-calls.ts` by method and path, as
 * "PUT notes/:id". The service checks with the schemas; the page imports the types only.
 */
export interface Call<Schema extends ZodType | undefined = ZodType | undefined, Answer = unknown> {
  /** Of the query of a GET, and of the body of anything else. */
  schema: Schema;
  /** Never there: it only carries the type. */
  answer?: [Answer];
}

export type CallTable = Record<string, Call>;

export type AnswerOf<One extends Call> = NonNullable<One['answer']>[0];

/** The names behind the colons of a path, in their order. */
export type PathNames<Route> = Route extends `${string}:${infer Rest}`
  ? Rest extends `${infer Name}/${infer Tail}`
    ? [Name, ...PathNames<Tail>]
    : [Rest]
  : [];

export function gives<Answer extends object>(): Call<undefined, Answer> {
  return { schema: undefined };
}

export function takes<Schema extends ZodType>(schema: Schema) {
  return { gives: <Answer extends object>(): Call<Schema, Answer> => ({ schema }) };
}
