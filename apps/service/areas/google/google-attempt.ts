import { z } from 'zod';
import { accept, acceptableInvitation } from '#service/areas/members/invitations.ts';
import {
  type Account,
  accountsIn,
  createAccount,
  findAccountByEmail,
} from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { LocalPath } from '#service/web/local-path.ts';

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
    noteIdentity(context, account.id, identity);
    return { accountId: account.id, next: purpose.next };
  } catch (failure) {
    if (failure instanceof Refusal) return { error: failure.code };
    throw failure;
  }
}

function join(
  context: ServiceContext,
  link: { organizationId: string; token: string },
  identity: GoogleIdentity,
): GoogleOutcome {
  const invitation = acceptableInvitation(context, link, identity.email);
  const { id: accountId } = accountFor(context, identity);
  accept({ ...context, organizationId: link.organizationId }, invitation, accountId);
  noteIdentity(context, accountId, identity);
  const { slug } = companiesIn(context).get(link.organizationId);
  return { accountId, next: `/app/${slug}/welcome` };
}

/** The same address is enough only for an account that has never linked or disconnected one. */
export function knownAccount(
  context: ServiceContext,
  { email }: Pick<GoogleIdentity, 'email'>,
): Account | undefined {
  const [linked] = accountsIn(context).where({ googleEmail: email });
  const namesake = findAccountByEmail(context, email);
  return linked ?? (namesake?.googleEmail === undefined ? namesake : undefined);
}

function accountFor(context: ServiceContext, identity: GoogleIdentity): Account {
  return (
    knownAccount(context, identity) ?? createAccount(context, { ...identity, passwordHash: null })
  );
}

function noteIdentity(context: ServiceContext, accountId: string, { email }: GoogleIdentity): void {
  accountsIn(context).update(accountId, { googleEmail: email });
}
