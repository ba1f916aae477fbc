import type { Context } from 'hono';
import { linkGoogle } from '#service/areas/accounts/account-holder.ts';
import { type ConsentQuestion, defineConsent } from '#service/areas/consent/consent.ts';
import { type Account, accountsIn } from '#service/directory/accounts.ts';
import { membershipsOf } from '#service/directory/members.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { findSession } from '#service/frame/credentials.ts';
import { API_ROOT } from '#service/frame/pipeline/router.ts';
import type { PublicEnv } from '#service/frame/route.ts';
import { LocalPath, pathWith } from '#service/web/local-path.ts';
import { knownAccount } from './google-attempt.ts';

export const LINK_ANSWER_PATH = '/product/auth/google/link';

const consent = defineConsent<{ sessionId: string; next: string }>('google-link');

/** Adds Google to the account that is signed in. Both steps give where the browser goes next. */
export function beginLink(c: Context<PublicEnv>, question: ConsentQuestion): string {
  const session = findSession(c.var, c.req.raw);
  if (!session) return '/sign-in?error=AUTHENTICATION_REQUIRED';
  const purpose = { sessionId: session.id, next: LocalPath.catch('/').parse(c.req.query('next')) };
  return consent.begin(c.var, purpose, { ...question, answerPath: API_ROOT + LINK_ANSWER_PATH });
}

export function finishLink(c: Context<PublicEnv>): string {
  const answer = consent.finish(c.var, c.req.query());
  const session = findSession(c.var, c.req.raw);
  if (!answer || answer.purpose.sessionId !== session?.id) return '/sign-in?error=GOOGLE_FAILED';
  const back = (name: string, value: string) => pathWith(answer.purpose.next, name, value);
  if (!answer.account) return back('error', 'GOOGLE_CANCELLED');
  const email = answer.account.id;
  const holder = knownAccount(c.var, { email });
  const isForeign = holder !== undefined && holder.id !== session.accountId;
  if (isForeign && !isUnused(c.var, holder)) return back('error', 'GOOGLE_ALREADY_LINKED');
  // Linking asks for no proof. If it replaced an identity, any open session could take the account.
  const { googleEmail } = accountsIn(c.var).get(session.accountId);
  if (googleEmail && googleEmail !== email) return back('error', 'GOOGLE_FAILED');
  if (isForeign) accountsIn(c.var).update(holder.id, { googleEmail: null });
  linkGoogle(c.var, session.accountId, email);
  return back('linked', 'google');
}

/** Made by a press on Google where somebody looked for their own account, and never in a company. */
function isUnused(context: ServiceContext, { id, passwordHash, lastOrganizationId }: Account) {
  return !passwordHash && !lastOrganizationId && membershipsOf(context, id).length === 0;
}
