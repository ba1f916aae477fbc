import type { Context, Env, Hono, MiddlewareHandler } from 'hono';
import type { output, ZodType } from 'zod';
import { readSeen, SEEN_HEADER } from '#contracts/calling/seen-header.ts';
import type { AnswerOf, Call, CallTable, PathNames, SeenBy, Unread } from '#contracts/calls.ts';
import type { Connection } from './route.ts';

/** The ids of the path by their names, and the checked body or query as `input`. */
type Given<Route, One extends Call> = Record<PathNames<Route>[number], string> & {
  input: One['schema'] extends ZodType ? output<One['schema']> : undefined;
  /** For `refuseUnseen`. */
  seen: SeenBy<One>;
};

type Handler<Known extends Env, Route, One extends Call> = (
  c: Context<Known>,
  given: Given<Route, One>,
) => Answer<AnswerOf<One>> | Promise<Answer<AnswerOf<One>>>;

/** Where no page reads the answer, it may be whatever helps the service's own tests. */
type Answer<Named> = Named extends Unread ? object | Unread : Named;

/** What the first guard adds to the context, as `signedIn` does. A mere mark is typed `any`. */
type Guarded<Plane extends Env, Guard extends Env> = 0 extends 1 & Guard ? Plane : Plane & Guard;

/**
 * Hangs the calls of a contract on a plane: guards first, then the input is checked, and what the
 * handler returns is the answer. Downloads, streams and raw uploads are plain routes.
 */
export function serving<Plane extends Env, Calls extends CallTable>(
  plane: Hono<Plane>,
  calls: Calls,
) {
  return <Route extends keyof Calls & string, Guard extends Env>(
    route: Route,
    guards: MiddlewareHandler<Guard> | [MiddlewareHandler<Guard>, ...MiddlewareHandler[]],
    handle: Handler<Guarded<Plane, Guard>, Route, Calls[Route]>,
  ): void => {
    const [method = '', path] = route.split(' ');
    const answer: MiddlewareHandler = async (c) => {
      const sent = method === 'GET' ? c.req.query() : await c.req.json();
      const { border }: Connection = c.env;
      const { schema, seen: shown } = calls[route] ?? {};
      const input = schema?.parse(border ? border.take(route, schema, sent) : sent);
      const seen = shown?.parse(border ? {} : readSeen(c.req.header(SEEN_HEADER)));
      const given = { ...c.req.param(), input, seen };
      const result = await handle(c, given as Parameters<typeof handle>[1]);
      const told = border ? border.give(route, result) : result;
      return told === undefined ? c.body(null, 204) : c.json(told);
    };
    const steps: MiddlewareHandler[] = [...[guards].flat(), answer];
    for (const step of steps) plane.on(method, `/${path}`, step);
  };
}
