import { randomUUID } from 'node:crypto';
import { sharedCollection } from '#service/store/collection.ts';
import { DAY_MS, timestamp } from './clock.ts';
import type { ServiceContext } from './context.ts';

export const SESSION_LIFETIME_MS = 30 * DAY_MS;

export interface SignInProof {
  /** Google vouched for the person as this very session began. */
  viaGoogle?: boolean;
  /** A member approved this headset from another device. */
  headset?: { pairingId: string; label: string };
}

/** One sign-in. Its cookie or tokens count only as long as this record stands. */
export interface Session extends SignInProof {
  id: string;
  accountId: string;
  client: 'browser' | 'desktop';
  createdAt: string;
  /** What the desktop application said of itself when it was last given tokens. */
  device?: { label: string | null; version: string | null; seenAt: string };
}

export const sessionsIn = sharedCollection<Session>('sessions');

export function openSession(
  context: ServiceContext,
  accountId: string,
  client: Session['client'],
  proof: SignInProof = {},
): Session {
  const createdAt = timestamp(context.clock);
  return sessionsIn(context).save({ id: randomUUID(), accountId, client, createdAt, ...proof });
}

/** Counted from the sign-in: renewing a token does not lengthen the session. */
export function findOpenSession(
  context: ServiceContext,
  id: string | undefined,
): Session | undefined {
  const session = id ? sessionsIn(context).find(id) : undefined;
  if (!session) return undefined;
  const ageMs = context.clock.now() - Date.parse(session.createdAt);
  return ageMs < SESSION_LIFETIME_MS ? session : undefined;
}

export function endSession(context: ServiceContext, { id, accountId }: Session): void {
  sessionsIn(context).remove(id);
  context.events.emit('sessionEnded', { sessionId: id, accountId });
}

export function endAllSessions(context: ServiceContext, accountId: string): void {
  for (const session of sessionsIn(context).where({ accountId })) endSession(context, session);
}
