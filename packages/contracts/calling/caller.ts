import type { input, output, ZodType } from 'zod';
import type { AnswerOf, Call, CallTable, PathNames, SeenBy } from '#contracts/calls.ts';
import { cleanQuery, type Query } from './api-paths.ts';

/** What carries the calls. Paths come with their query. */
export interface Sender {
  get(path: string): Promise<unknown>;
  /** The service acts once for each `key`; the sender has its own for a call without one. */
  send(method: string, path: string, body: unknown, options?: CallOptions): Promise<unknown>;
}

/**
 * What the sender does about a lost answer. By itself, the same request made again is answered as the
 * first was, so that nothing is done twice.
 */
export interface Repetition {
  /** Harmless when done twice, while an answer from before would hide what has changed since. */
  repeatable?: boolean;
  /** By how many versions it may take its record on: more than one where it does several things. */
  steps?: number;
}

export interface CallOptions<Seen = object | undefined> extends Repetition {
  /** The service acts once for each key, however often the call is repeated. */
  key?: string;
  /** What was on the screen, where the call asks for it. */
  seen?: Seen;
}

/** Numbers and flags are given as such, although they travel as text. */
type QueryOf<Sent, Read> = {
  [Name in keyof Sent]: Read[Name & keyof Read] | (undefined extends Sent[Name] ? null : never);
};

type InputOf<Route, Schema> = Schema extends ZodType
  ? Route extends `GET ${string}`
    ? QueryOf<input<Schema>, output<Schema>>
    : input<Schema>
  : undefined;

type Ids<Names> = Names extends [unknown, ...infer Rest] ? [id: string, ...Ids<Rest>] : [];

type InputArguments<Input, Options> = [Input] extends [undefined]
  ? [input?: undefined, options?: Options]
  : Record<never, never> extends Input
    ? [input?: Input, options?: Options]
    : [input: Input, options?: Options];

/** Takes the ids of the path in their order, then the body or the query. */
type Operation<Route, One extends Call> = (
  ...given: [
    ...Ids<PathNames<Route>>,
    ...InputArguments<InputOf<Route, One['schema']>, CallOptions<SeenBy<One>>>,
  ]
) => Promise<AnswerOf<One>>;

export type Caller<Calls extends CallTable> = <Route extends keyof Calls & string>(
  route: Route,
  repetition?: Repetition,
) => Operation<Route, Calls[Route]>;

/**
 * `const save = call('PUT notes/:id')`, then `save(id, { version, text })`. A call that may well be
 * repeated says so here: `call('POST notes/:id/read', { repeatable: true })`.
 */
export function callsIn<Calls extends CallTable>(sender: Sender): Caller<Calls> {
  const call =
    (route: string, repetition?: Repetition) =>
    (...given: unknown[]) => {
      const [method = '', pattern = ''] = route.split(' ');
      const path = pattern.replace(/:\w+/g, () => encodeURIComponent(String(given.shift())));
      const [input = {}, options] = given as [Query?, CallOptions?];
      if (method === 'GET') return sender.get(path + cleanQuery(input));
      return sender.send(method, path, input, { ...repetition, ...options });
    };
  return call as Caller<Calls>;
}
