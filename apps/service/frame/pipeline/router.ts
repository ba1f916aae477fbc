/*
 * Builds the Hono router that carries the routes the areas have added to the planes. A request is
 * first given the service's parts, then its body is taken in, and then a transaction opens around
 * the remembering step and the route itself. Refusals and crashes leave as exceptions, so whoever
 * calls the router has to turn them into answers.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { createMiddleware } from 'hono/factory';
import { getPath } from 'hono/utils/url';
import type { AreaHost } from '#service/frame/area.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { receiveBody } from '#service/frame/request-body.ts';
import { memberOfCompany, type PublicEnv, signedIn } from '#service/frame/route.ts';
import { errorAnswer } from './error-answer.ts';
import { rememberAnswers } from './remembered-answers.ts';

export const API_ROOT = '/api/v1';
export const LOCAL_ROOT = '/local';
/** Inside the router only: it stands for the second origin. */
const SECOND_ROOT = '/second-origin';

export type Planes = Pick<AreaHost, 'api' | 'company' | 'liveCompany' | 'local' | 'secondSite'>;

/**
 * The slash at the end counts: /local/x belongs to the service, /local alone does not.
 */
export function isServicePath(path: string): boolean {
  return path.startsWith('/api/') || path.startsWith(`${LOCAL_ROOT}/`);
}

/** Puts the floor under the routes that the areas have added. */
export function createRouter(context: ServiceContext, planes: Planes): Hono<PublicEnv> {
  const router = new Hono<PublicEnv>({
    getPath: (request) =>
      (request.url.startsWith(`${context.secondOrigin}/`) ? SECOND_ROOT : '') + getPath(request),
  });
  // provide must come first, since receiveBody may read c.var.bytes and inTransaction reads
  // c.var.store.
  router.use(provide(context), receiveBody, inTransaction, rememberAnswers);

  router.route(LOCAL_ROOT, planes.local);
  router.route(`${SECOND_ROOT}/`, planes.secondSite);
  router.route(API_ROOT, planes.api);
  for (const [root, routes] of [
    [`${API_ROOT}/organizations/:organizationId`, planes.company],
    [`${API_ROOT}/live/organizations/:organizationId`, planes.liveCompany],
  ] as const) {
    // Hono runs handlers in the order they were added, so the guards must precede the routes, and
    // signedIn must precede memberOfCompany, which reads the account.
    router.use(`${root}/*`, signedIn, memberOfCompany);
    router.route(root, routes);
  }

  router.notFound(() => errorAnswer(notFound(), randomUUID()));
  // Thrown on, so that the transaction is undone and no header set on the way gets out.
  router.onError((failure) => {
    throw failure;
  });
  return router;
}

function provide({
  store,
  bytes,
  dataKey,
  clock,
  events,
  areas,
  origin,
  secondOrigin,
}: ServiceContext) {
  return createMiddleware<PublicEnv>(async (c, next) => {
    c.set('store', store);
    c.set('bytes', bytes);
    c.set('dataKey', dataKey);
    c.set('clock', clock);
    c.set('events', events);
    c.set('areas', areas);
    c.set('origin', origin);
    c.set('secondOrigin', secondOrigin);
    await next();
    // A route's own value stays, and a failure is thrown past this line without getting the
    // default.
    if (!c.res.headers.has('Cache-Control')) c.res.headers.set('Cache-Control', 'no-store');
  });
}

const inTransaction = createMiddleware<PublicEnv>((c, next) => c.var.store.transaction(next));
