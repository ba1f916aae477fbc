import { createMiddleware } from 'hono/factory';
import type { ZodType } from 'zod';
import type { Permission } from '#contracts/accounts/session.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { permissionsOf, requireMember } from '#service/directory/members.ts';
import type { AccountContext, MemberContext, ServiceContext } from './context.ts';
import { authenticate } from './credentials.ts';
import { forbidden, Refusal } from './refusals.ts';

/** What the server knows of a request's sender. Headers are what they say of themselves. */
export interface Connection {
  address?: string | undefined;
  /** Only in tests. */
  border?: Border | undefined;
}

/** Stands between the page and the service, and holds both to the contracts. */
export interface Border {
  /** What is left of a query or body; refuses what the contract doesn't know. */
  take(route: string, schema: ZodType | undefined, sent: unknown): unknown;
  /** What is left of an answer. */
  give(route: string, answer: unknown): unknown;
  /** What is left of a refusal; any other failure stays as it is. */
  refuse(failure: unknown): unknown;
  /** What is left of a live frame's payload or of an event's data. */
  tell(name: string, told: object): object;
}

/** Routes that anybody may call. */
export type PublicEnv = { Bindings: Connection; Variables: ServiceContext };
/** Routes behind `signedIn`. */
export type AccountEnv = { Bindings: Connection; Variables: AccountContext };
/** Routes of a company: the caller is signed in and one of its members. */
export type ServiceEnv = { Bindings: Connection; Variables: MemberContext };

/** Asks for a session and, where a cookie carries it and something changes, the CSRF token. */
export const signedIn = createMiddleware<AccountEnv>(async (c, next) => {
  const { session, account } = authenticate(c.var, c.req.raw);
  c.set('session', session);
  c.set('account', account);
  c.set('border', c.env.border);
  await next();
});

export const memberOfCompany = createMiddleware<ServiceEnv>(async (c, next) => {
  const organizationId = c.req.param('organizationId') ?? '';
  const member = requireMember({ ...c.var, organizationId }, c.var.account.id);
  c.set('organizationId', organizationId);
  c.set('company', companiesIn(c.var).get(organizationId));
  c.set('member', member);
  c.set('permissions', new Set(permissionsOf(c.var, member)));
  await next();
});

// The two marks do nothing. They say that no guard was forgotten, to the reader and to
// `tests/house/routes.test.ts`, which calls every unmarked route as somebody who has no business there.

/** Needs no session: it is public, or checks a token of its own. */
export const forAnybody = createMiddleware((_c, next) => next());

/** Needs no right of its own: it serves every member, or decides by the input or the record. */
export const forEveryMember = createMiddleware((_c, next) => next());

/** Any one of the permissions is enough; use it twice to ask for two. */
export function requires(...anyOf: Permission[]) {
  return createMiddleware<ServiceEnv>(async (c, next) => {
    demand(c.var, ...anyOf);
    await next();
  });
}

/** Any one of the modules is enough. */
export function requiresModule(...anyOf: string[]) {
  return createMiddleware<ServiceEnv>(async (c, next) => {
    if (!c.var.company.modules.some((module) => anyOf.includes(module))) {
      throw new Refusal(403, 'MODULE_UNAVAILABLE', 'This company does not have that module.');
    }
    await next();
  });
}

export function may(caller: Pick<MemberContext, 'permissions'>, ...anyOf: Permission[]): boolean {
  return anyOf.some((permission) => caller.permissions.has(permission));
}

/** `requires`, for a permission that depends on the input or the record. */
export function demand(caller: Pick<MemberContext, 'permissions'>, ...anyOf: Permission[]): void {
  if (!may(caller, ...anyOf)) throw forbidden();
}
