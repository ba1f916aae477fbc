import { z } from 'zod';
import { handToHolder, linkGoogle } from '#service/areas/accounts/account-holder.ts';
import { accept, acceptableInvitation } from '#service/areas/members/invitations.ts';
import {
  type Account,
  accountsIn,
  createAccount,
  findAccountByEmail,
} from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { membershipsOf } from '#service/directory/members.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { LocalPath, pathWith } from '#service/web/local-path.ts';

export const Purpose = z.discriminatedUnion('intent', [
  z.object({ intent: z.enum(['signin', 'signup']), next: LocalPath.optional().catch(undefined) }),
  z.object({
    intent: z.literal('invitation'),
    organizationId: z.string().toLowerCase(),
    token: z.string(),
  }),
]);

export const DesktopCaller = z.object({
  code_challenge: z.string().regex(/^[\w-]{43}$/),
  state: z.string().regex(/^[\w-]{16,128}$/),
  port: z.coerce.number().int().min(1024).max(65535),
});

export interface GoogleAttempt {
  purpose: z.infer<typeof Purpose>;
  /** Present when the desktop application waits for the outcome on a loopback port. */
  desktop?: z.infer<typeof DesktopCaller>;
}

export interface GoogleIdentity {
  email: string;
  name: string;
}

export type GoogleOutcome = { accountId: string; next?: string } | { error: string };

/** Refusals become an outcome, since a person in a browser is waiting for a page. */
export function outcomeOf(
  context: ServiceContext,
  purpose: GoogleAttempt['purpose'],
  identity: GoogleIdentity,
): GoogleOutcome {
  try {
    if (purpose.intent === 'invitation') return join(context, purpose, identity);
    const account =
      purpose.intent === 'signup' ? accountFor(context, identity) : knownAccount(context, identity);
    if (!account) return { error: 'GOOGLE_NO_ACCOUNT' };
    const hasLostPassword = admit(context, account, identity);
    const [home] = hasLostPassword ? membershipsOf(context, account.id) : [];
    return {
      accountId: account.id,
      next: home ? pathToPassword(home, purpose.next) : purpose.next,
    };
  } catch (failure) {
    if (failure instanceof Refusal) return { error: failure.code };
    throw failure;
  }
}

/**
 * It is set there at once: on their next device, people would look for a mistake of their own. The
 * page offers what they came for afterwards.
 */
function pathToPassword(
  { company, member }: ReturnType<typeof membershipsOf>[number],
  wanted?: string,
): string {
  const home = `/app/${company.slug}`;
  if (!member.onboarded) return `${home}/welcome?next=password`;
  const settings = `${home}/settings?section=access&linked=google`;
  return wanted ? pathWith(settings, 'next', wanted) : settings;
}

function join(
  context: ServiceContext,
  link: { organizationId: string; token: string },
  identity: GoogleIdentity,
): GoogleOutcome {
  const invitation = acceptableInvitation(context, link, identity.email);
  const account = accountFor(context, identity);
  const hasLostPassword = admit(context, account, identity);
  accept({ ...context, organizationId: link.organizationId }, invitation, account.id);
  const { slug } = companiesIn(context).get(link.organizationId);
  const next = hasLostPassword ? '?next=password' : '';
  return { accountId: account.id, next: `/app/${slug}/welcome${next}` };
}

/** The account that an identity is linked to, or may open because of its address. */
export function knownAccount(
  context: ServiceContext,
  { email }: Pick<GoogleIdentity, 'email'>,
): Account | undefined {
  const [linked] = accountsIn(context).where({ googleEmail: email });
  return linked ?? accountOfAddress(context, email);
}

/** Who owns an address keeps Google out by linking another identity, or by disconnecting it. */
function accountOfAddress(context: ServiceContext, email: string): Account | undefined {
  const account = findAccountByEmail(context, email);
  if (account?.addressProven && (account.googleEmail || account.googleDisconnected))
    return undefined;
  return account;
}

function accountFor(context: ServiceContext, identity: GoogleIdentity): Account {
  const { email, name } = identity;
  const isNew = { email, name, passwordHash: null, googleEmail: email, addressProven: true };
  return knownAccount(context, identity) ?? createAccount(context, isNew);
}

/**
 * Google has proven the address: whoever signed up under it without a proof is out from now on. Says
 * whether a password ended by that.
 */
function admit(context: ServiceContext, account: Account, { email }: GoogleIdentity): boolean {
  const isUnproven = account.email === email && !account.addressProven;
  if (isUnproven) handToHolder(context, account.id, null);
  linkGoogle(context, account.id, email);
  return isUnproven && account.passwordHash !== null;
}
