/*
 * Keeps trials in a shared collection, each under the digest of its token. startSandbox creates
 * one and clears out those that have expired, requireSandbox finds a live one, and shown reduces
 * it to what a visitor may see.
 */
import type { ClaimedCompany, Sandbox, StartedSandbox } from '#contracts/accounts/instant.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { digest, randomSecret } from '#service/frame/secrets.ts';
import { sharedCollection } from '#service/store/collection.ts';

export const SANDBOX_LIFETIME_MS = 14 * DAY_MS;

export interface StoredSandbox {
  /** The token's digest: the token itself is never stored. */
  id: string;
  expiresAt: number;
  choices: Omit<Sandbox, 'claimed'>;
  /**
   * Absent until the sandbox is claimed; its presence blocks further changes.
   */
  claim?: { accountId: string; company: ClaimedCompany };
}

export const sandboxesIn = sharedCollection<StoredSandbox>('sandboxes');

export function startSandbox(
  context: ServiceContext,
  choices: StoredSandbox['choices'],
): StartedSandbox {
  const sandboxes = sandboxesIn(context);
  const now = context.clock.now();
  // Expired sandboxes are removed only when a new one starts, so requireSandbox must check the
  // expiry itself.
  for (const { id } of sandboxes.where({ expiresAt: { upTo: now } })) sandboxes.remove(id);
  const token = randomSecret();
  const expiresAt = now + SANDBOX_LIFETIME_MS;
  // The only place that hands out the plain token.
  return { token, sandbox: shown(sandboxes.save({ id: digest(token), expiresAt, choices })) };
}

export function requireSandbox(context: ServiceContext, id: string | undefined): StoredSandbox {
  const stored = id ? sandboxesIn(context).find(id) : undefined;
  // Unknown and expired sandboxes get one answer. The moment of expiry itself already counts as
  // expired.
  if (!stored || stored.expiresAt <= context.clock.now()) {
    throw new Refusal(401, 'SANDBOX_EXPIRED', 'This trial has ended.');
  }
  return stored;
}

export function shown({ choices, claim }: StoredSandbox): Sandbox {
  return { ...choices, claimed: claim !== undefined };
}

export function alreadyClaimed(): Refusal {
  return conflict('SANDBOX_CLAIMED', 'This trial has become a company.');
}
