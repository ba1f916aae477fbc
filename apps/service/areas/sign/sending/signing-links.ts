import { type Language, linkIn } from '#contracts/language.ts';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { digest, randomSecret } from '#service/frame/secrets.ts';
import { sessionsIn } from '#service/frame/sessions.ts';
import { sharedCollection } from '#service/store/collection.ts';
import { keptInMemory } from '#service/store/memory.ts';

export interface Seat {
  envelopeId: string;
  recipientId: string;
}

/** Its id is the digest of a token that is stored nowhere. */
interface Pass extends Seat {
  id: string;
  organizationId: string;
}

export interface SigningLink extends Pass {
  ended: 'replaced' | 'revoked' | 'handed_on' | null;
}

export interface StoredSession extends Pass {
  /** How the person came in. All but a link have already proved who they are. */
  entry: 'link' | 'account' | 'in_person' | 'public_link';
  /** A member's own sign-in: whoever comes to the device after it has ended must not sign as them. */
  signInId?: string;
  openedAt: number;
  lastUsedAt: number;
  /** The codes that were entered in this session. */
  passed?: ('access_code' | 'authenticate')[];
  /** Who held it, once they have assigned their part to somebody else. */
  handedOnBy?: { name: string; email: string };
}

const BY_RECIPIENT = { indexes: [['recipientId']] } as const;
const linksIn = sharedCollection<SigningLink>('sign-links', BY_RECIPIENT);
export const signingSessionsIn = sharedCollection<StoredSession>('sign-sessions', BY_RECIPIENT);

/** By recipient, so that a reminder can repeat the link. */
const lastTokensIn = keptInMemory(() => new Map<string, string>());

/** The same address until `endLinks`. After a restart it is a second one; the first stays good. */
export function signingLinkFor(
  company: CompanyContext,
  envelopeId: string,
  { id: recipientId, locale }: { id: string; locale: Language },
): string {
  const known = lastTokensIn(company).get(recipientId);
  const token =
    known && linksIn(company).find(digest(known))?.ended === null ? known : randomSecret();
  const { organizationId } = company;
  linksIn(company).save({
    id: digest(token),
    organizationId,
    envelopeId,
    recipientId,
    ended: null,
  });
  company.store.afterCommit(() => lastTokensIn(company).set(recipientId, token));
  // In the fragment, which reaches no server's log.
  return linkIn(locale, `${company.origin}/sign#t=${token}`);
}

/** The sessions that were opened so far end too. */
export function endLinks(
  company: CompanyContext,
  recipientId: string,
  ended: NonNullable<SigningLink['ended']>,
): void {
  const links = linksIn(company);
  for (const link of links.where({ recipientId }))
    links.save({ ...link, ended: link.ended ?? ended });
  const sessions = signingSessionsIn(company);
  for (const { id } of sessions.where({ recipientId })) sessions.remove(id);
}

/** Says nothing about the envelope, which may have been closed since. */
export function readLink(context: ServiceContext, token: string): SigningLink {
  const link = linksIn(context).find(digest(token));
  if (!link) throw new Refusal(404, 'SIGN_LINK_INVALID', 'This link is not valid.');
  if (link.ended === 'replaced')
    throw new Refusal(410, 'SIGN_LINK_REPLACED', 'This link was renewed.');
  if (link.ended === 'revoked')
    throw new Refusal(410, 'SIGN_LINK_REVOKED', 'This link was withdrawn.');
  if (link.ended === 'handed_on')
    throw new Refusal(410, 'SIGN_LINK_HANDED_ON', 'Its holder assigned the request to another.');
  return link;
}

/** Gives the session's token. */
export function openSigningSession(
  company: CompanyContext,
  { envelopeId, recipientId }: Seat,
  entry: StoredSession['entry'],
  signInId?: string,
): string {
  const token = randomSecret();
  const now = company.clock.now();
  const { organizationId } = company;
  signingSessionsIn(company).save({
    id: digest(token),
    organizationId,
    envelopeId,
    recipientId,
    entry,
    signInId,
    openedAt: now,
    lastUsedAt: now,
  });
  return token;
}

/** Counts as activity. Refuses a session that is unknown, too old, or was left idle. */
export function resumeSigningSession(context: ServiceContext, token: string): StoredSession {
  const session = signingSessionsIn(context).find(digest(token));
  const now = context.clock.now();
  const isAlive =
    session &&
    (!session.signInId || sessionsIn(context).find(session.signInId)) &&
    now - session.openedAt < SIGN_LIMITS.sessionTtlSeconds * SECOND_MS &&
    now - session.lastUsedAt < SIGN_LIMITS.sessionIdleSeconds * SECOND_MS;
  if (!isAlive) throw sessionEnded();
  return signingSessionsIn(context).save({ ...session, lastUsedAt: now });
}

export function sessionEnded(): Refusal {
  return new Refusal(401, 'SIGN_SESSION_INVALID', 'This signing session has ended.');
}
