/*
 * Moves an account to a new address in two steps: start demands proof and mails a code to that
 * address, confirm redeems the code and writes the change. In between, one pending change per
 * account waits in memory. Both reading the state and redeeming go through findPending, which
 * decides whether it still holds.
 */
import { randomInt } from 'node:crypto';
import { EMAIL_CODE_LENGTH, type EmailChangeState } from '#contracts/accounts/account.ts';
import { ACCOUNT_CALLS } from '#contracts/accounts/account-calls.ts';
import type { Language } from '#contracts/language.ts';
import { changeAccount, findAccountByEmail } from '#service/directory/accounts.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { HOUR_MS, hasPassed, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { AccountContext } from '#service/frame/context.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { signedIn } from '#service/frame/route.ts';
import { isSameSecret } from '#service/frame/secrets.ts';
import { serving } from '#service/frame/serving.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { mailAddressChanged, mailAddressCode } from './account-mails.ts';
import { demandProof } from './password-again.ts';
import { revokeResetLinks } from './reset-links.ts';

const CODE_LIFETIME_MS = 15 * MINUTE_MS;
const CODE_ATTEMPTS = 5;

interface PendingChange {
  email: string;
  code: string;
  locale: Language;
  /** The password that allowed it, as stored: a new one ends the change. */
  provenBy: string | null;
  attemptsLeft: number;
  expiresAt: string;
}

/** By account. In memory: a refused request is undone in the store, and its try must still count. */
const pendingIn = keptInMemory(() => new Map<string, PendingChange>());
const codeRequests = defineTryLimit({ tries: 5, withinMs: HOUR_MS });

export function serveEmailChange(product: AreaHost['api']): void {
  const serve = serving(product, ACCOUNT_CALLS);

  serve('GET auth/email', signedIn, (c) => stateOf(c.var));

  serve('POST auth/email/start', signedIn, (c, { input }) => {
    demandProof(c.var, input.currentPassword);
    demandFree(c.var, input.newEmail);
    // Counted after the two checks, so a wrong password or a taken address does not use up one of
    // the five codes an hour.
    codeRequests.count(c.var, c.var.account.id);
    sendCode(c.var, input.newEmail, input.locale);
    return stateOf(c.var);
  });

  serve('POST auth/email/confirm', signedIn, (c, { input }) => {
    const { email, locale } = redeem(c.var, input.code);
    // Checked again, as somebody may have taken the address since the start. The code is already
    // spent by then, so a refusal here means starting over.
    demandFree(c.var, email);
    changeAccount(c.var, c.var.account.id, { email, addressProven: true });
    revokeResetLinks(c.var, c.var.account.id);
    // Needs c.var.account to hold the former address still, after the change has been written.
    mailAddressChanged(c.var, c.var.account.email, { email, locale });
    return { email };
  });

  serve('POST auth/email/cancel', signedIn, (c) => {
    pendingIn(c.var).delete(c.var.account.id);
    return stateOf(c.var);
  });
}

function demandFree(caller: AccountContext, email: string): void {
  if (findAccountByEmail(caller, email)) throw conflict('EMAIL_TAKEN', 'This address is in use.');
}

function sendCode(caller: AccountContext, email: string, locale: Language): void {
  // randomInt leaves out its upper bound, so six digits give 0 to 999999. Padding turns 42 into
  // '000042'.
  const code = String(randomInt(10 ** EMAIL_CODE_LENGTH)).padStart(EMAIL_CODE_LENGTH, '0');
  const expiresAt = timestamp(caller.clock, CODE_LIFETIME_MS);
  // Replaces an earlier change: its code stops working, and the tries start at five again.
  pendingIn(caller).set(caller.account.id, {
    email,
    code,
    locale,
    expiresAt,
    provenBy: caller.account.passwordHash,
    attemptsLeft: CODE_ATTEMPTS,
  });
  mailAddressCode(caller, { email, code, locale });
}

function redeem(caller: AccountContext, code: string): PendingChange {
  const pending = findPending(caller);
  if (pending && isSameSecret(code, pending.code)) {
    // Removed on success, so a code works once.
    pendingIn(caller).delete(caller.account.id);
    return pending;
  }
  // Lowers the count in the stored object itself, as findPending returns no copy. The first wrong
  // code leaves 4 and is called invalid; the fifth leaves 0 and gets the same answer as an expired
  // or absent change.
  if (pending) pending.attemptsLeft--;
  if (pending?.attemptsLeft) throw new Refusal(400, 'EMAIL_CODE_INVALID', 'The code is wrong.');
  throw new Refusal(400, 'EMAIL_CODE_EXPIRED', 'Ask for a new code.');
}

function findPending(caller: AccountContext): PendingChange | undefined {
  const pending = pendingIn(caller).get(caller.account.id);
  // Covers a missing change too, since undefined equals neither a hash nor null. An account
  // without a password has null on both sides and passes.
  if (pending?.provenBy !== caller.account.passwordHash) return undefined;
  return pending.attemptsLeft && !hasPassed(caller.clock, pending.expiresAt) ? pending : undefined;
}

function stateOf(caller: AccountContext): EmailChangeState {
  const pending = findPending(caller);
  return {
    email: caller.account.email,
    pending: pending ? { email: pending.email, attemptsLeft: pending.attemptsLeft } : null,
  };
}
