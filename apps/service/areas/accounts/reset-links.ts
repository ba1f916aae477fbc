/*
 * Issues the tokens behind password reset links, each bound to an account id and good for 30
 * minutes, and withdraws all those of one account at once.
 */
import type { Account } from '#service/directory/accounts.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { defineTokens } from '#service/frame/tokens.ts';

export const resetLinks = defineTokens<Account['id']>('reset', { lifetimeMs: 30 * MINUTE_MS });

export function revokeResetLinks(context: ServiceContext, accountId: string): void {
  resetLinks.revokeWhere(context, (holder) => holder === accountId);
}
