/*
 * Starts the service and sends requests to its registered routes as callers who should be refused.
 * `callersOf` prepares them, `endpointsOf` picks the routes from the router's layers, and the
 * marks found on a route decide which callers try it. `statusOf` fills in the path and sends the
 * request; an unexpected status becomes a sentence with advice. The second test mounts a careless
 * area to show that such faults are noticed.
 */
import { randomUUID } from 'node:crypto';
import type { RouterRoute } from 'hono/types';
import { expect, test } from 'vitest';
import { membersOf } from '#service/directory/members.ts';
import type { Area } from '#service/frame/area.ts';
import { API_ROOT } from '#service/frame/pipeline/router.ts';
import { forAnybody, forEveryMember, requires, signedIn } from '#service/frame/route.ts';
import { samplePerson } from '#service/sample/people.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { startTestService, type TestService } from '#service/testing/test-service.ts';

const COMPANY_PARAMETER = ':organizationId';
/** `use` on one of these would mark the routes of all areas that follow. */
const SHARED_PATHS = /^\/api\/v1(\/live|\/product)?(\/organizations\/:organizationId)?\/\*$/;

const WITHOUT_SESSION = 'put `signedIn` before its handler, or `forAnybody` if it is meant so';
const WITHOUT_TOKEN = 'let `signedIn` come first';
const OF_OTHER_COMPANY = 'hang it on the `company` plane';
const WITHOUT_RIGHT =
  'put `requires(…)` before its handler, or `forEveryMember` if it needs no right or decides itself';

test('every route turns away whom it is not marked to let in', async () => {
  expect(await unguardedRoutes(await startTestService())).toEqual([]);
});

test('a careless route is found, and its careful neighbours are not', async () => {
  const careless: Area = {
    name: 'careless',
    // The three marked GET routes are the careful neighbours; the other three each lack something.
    mount({ api, company }) {
      const answer = () => Response.json({});
      api.get('/probe/open', answer);
      api.get('/probe/meant', forAnybody, answer);
      api.post(`/probe/${COMPANY_PARAMETER}`, signedIn, answer);
      company.put('/probe/:id{[0-9]+}', answer);
      company.get('/probe/:id{[0-9]+}', requires('files.read'), answer);
      company.get('/probe/mine', forEveryMember, answer);
    },
  };
  const faults = await unguardedRoutes(await startTestService(careless));
  // The POST route gives two faults, because a signed-in stranger and a member without rights are
  // tried separately. The open GET gives one: after the first failure the rest is skipped.
  expect(faults.filter((fault) => fault.includes('/probe/'))).toEqual([
    expect.stringMatching(/^GET .*open answers 200 without a session/),
    expect.stringMatching(/^POST .* answers 200 for another company/),
    expect.stringMatching(/^POST .* answers 200 without any right/),
    expect.stringMatching(/^PUT .* answers 200 without any right/),
  ]);
});

/** One sentence for each fault: the route, whom it let in, and what to do. */
async function unguardedRoutes(service: TestService): Promise<string[]> {
  const { nobody, owner, tokenless, rightless } = await callersOf(service);
  // Looks at the layers themselves, before a request is sent: a mark on a shared path would make
  // the routes below it seem marked.
  const faults = service.routes
    .filter((layer) => isMark(layer) && SHARED_PATHS.test(layer.path))
    .map(({ path }) => `A mark on ${path} would open other areas' routes: put it on each route`);

  for (const route of endpointsOf(service.routes)) {
    // Marks are recognized as the same function object, so a wrapped copy would not count.
    const has = (handler: unknown) =>
      service.routes.some((layer) => layer.handler === handler && covers(layer, route));
    // Meant for everybody, so there is nobody to refuse. With `signedIn` beside it the route is
    // tried like the others.
    if (has(forAnybody) && !has(signedIn)) continue;

    const expectRefusal = async (caller: Caller, expected: number, advice: string) => {
      const status = await statusOf(route, caller);
      if (status === expected) return true;
      faults.push(`${route.method} ${route.path} answers ${status} ${caller.who}: ${advice}`);
      return false;
    };
    // Whoever needs no session would pass the later checks for the same reason, so one fault is
    // enough.
    if (!(await expectRefusal(nobody, 401, WITHOUT_SESSION))) continue;
    if (route.method !== 'GET') await expectRefusal(tokenless, 403, WITHOUT_TOKEN);
    // The last two callers differ by company and by role, which says nothing about a route outside
    // a company.
    if (!route.path.includes(COMPANY_PARAMETER)) continue;
    await expectRefusal(owner, 403, OF_OTHER_COMPANY);
    if (!has(forEveryMember)) await expectRefusal(rightless, 403, WITHOUT_RIGHT);
  }
  return faults;
}

interface Caller {
  who: string;
  client: TestClient;
  organizationId: string;
}

async function callersOf(service: TestService) {
  const { organizationId } = service;
  // A sign-in of its own, because the header is taken from this client while `owner` below must
  // keep it.
  const tokenless = await service.signIn('owner');
  tokenless.headers.delete('X-CSRF-Token');
  // The role is changed before this person signs in below, so the session is opened with a role
  // that carries no rights.
  await service.store.transaction(() =>
    membersOf(service).update(samplePerson('restricted').memberId, { role: 'no such role' }),
  );
  // The owner asks for a company that exists, so the refusal tested is about not belonging to it
  // and not about an unknown id.
  const other = await service.visitor().post<{ organizationId: string }>('product/auth/signup', {
    name: 'Zaid Amin',
    email: 'zaid@acme.example',
    password: randomUUID(),
    companyName: 'Acme',
    locale: 'en',
    country: 'AE',
    baseCurrency: 'USD',
  });
  const [owner, rightless] = [await service.signIn('owner'), await service.signIn('restricted')];
  return {
    nobody: { who: 'without a session', client: service.visitor(), organizationId },
    tokenless: { who: 'without a CSRF token', client: tokenless, organizationId },
    owner: { who: 'for another company', client: owner, organizationId: other.organizationId },
    rightless: { who: 'without any right', client: rightless, organizationId },
  };
}

/** The router lists every middleware and handler; a route is a method and a path. */
function endpointsOf(layers: readonly RouterRoute[]): RouterRoute[] {
  // A layer for all methods counts as an endpoint if its handler takes fewer than two parameters:
  // without `next` it cannot pass a request on.
  const endpoints = layers.filter(
    ({ method, path, handler }) =>
      path.startsWith(API_ROOT) && (method !== 'ALL' || handler.length < 2),
  );
  // A mark and the handler behind it are separate layers with the same method and path; the Map
  // makes one route of them.
  return [...new Map(endpoints.map((route) => [route.method + route.path, route])).values()];
}

function isMark({ handler }: RouterRoute): boolean {
  return handler === forAnybody || handler === forEveryMember;
}

function covers(layer: RouterRoute, route: RouterRoute): boolean {
  if (layer.method !== 'ALL' && layer.method !== route.method) return false;
  const isAbove = layer.path.endsWith('/*') && `${route.path}/`.startsWith(layer.path.slice(0, -1));
  return isAbove || layer.path === route.path;
}

async function statusOf(route: RouterRoute, { client, organizationId }: Caller): Promise<number> {
  // The company goes in first; otherwise the second replacement would put an invented value in its
  // place. `:id{[0-9]+}` becomes `1`, a plain `:id` a random UUID.
  const path = route.path
    .replace(COMPANY_PARAMETER, organizationId)
    .replace(/:\w+(?:\{(.+?)\}(?=\/|$))?\??|\*/g, (_all, pattern = '.+') => exampleOf(pattern));
  const method = route.method === 'ALL' ? 'POST' : route.method;
  const answer = await client.send(path, { method, ...(method !== 'GET' && { body: '{}' }) });
  // Only the status is wanted. Cancelling ends a body that might otherwise go on streaming.
  await answer.body?.cancel();
  return answer.status;
}

function exampleOf(pattern: string): string {
  // Words in the pattern serve as guesses: `logo|photo` is met by `logo`, and `.+\.png` by
  // `x.png`, after the UUID, `1` and `png` have failed.
  const words = pattern.match(/[\w-]+/g) ?? [];
  const candidates = [randomUUID(), '1', ...words, ...words.map((word) => `x.${word}`)];
  return candidates.find((value) => new RegExp(`^(?:${pattern})$`).test(value)) ?? 'x';
}
