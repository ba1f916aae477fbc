import { type output, type ZodObject, type ZodRawShape, type ZodType, z } from 'zod';

/**
 * One operation of the service. An area lists them in its `*-calls.ts` by method and path, as
 * "PUT notes/:id". The service checks with the schemas; the page imports the types only.
 */
export interface Call<Schema extends ZodType | undefined = ZodType | undefined, Answer = unknown> {
  /** Of the query of a GET, and of the body of anything else. */
  schema: Schema;
  /** Never there: it only carries the type. */
  answer?: [Answer];
  /** See `seeing`. */
  seen?: ZodObject;
}

/**
 * Of a call of which only the success counts: the service may answer it by anything, or by nothing.
 * Who needs what came of it reads the record.
 */
// biome-ignore lint/suspicious/noConfusingVoidType: undefined would pass where a record may be missing
export type Unread = void;

export type CallTable = Record<string, Call>;

export type AnswerOf<One extends Call> = NonNullable<One['answer']>[0];

/** The names behind the colons of a path, in their order. */
export type PathNames<Route> = Route extends `${string}:${infer Rest}`
  ? Rest extends `${infer Name}/${infer Tail}`
    ? [Name, ...PathNames<Tail>]
    : [Rest]
  : [];

/**
 * For a press that takes along more than its record: the page names what it showed of that, such as
 * the newest message, and the service refuses anything else. What is left out is not compared.
 */
export function seeing<Shape extends ZodRawShape, One extends Call>(shown: Shape, call: One) {
  return { ...call, seen: z.object(shown).partial() };
}

export type SeenBy<One extends Call> = One extends { seen: infer Schema extends ZodObject }
  ? output<Schema>
  : undefined;

export function gives<Answer extends object | Unread>(): Call<undefined, Answer> {
  return { schema: undefined };
}

export function takes<Schema extends ZodType>(schema: Schema) {
  return { gives: <Answer extends object | Unread>(): Call<Schema, Answer> => ({ schema }) };
}
