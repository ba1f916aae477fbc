import { sharedCollection } from '#service/store/collection.ts';
import type { ServiceContext } from './context.ts';
import { digest, randomSecret } from './secrets.ts';

type TokenContext = Pick<ServiceContext, 'store' | 'clock'>;

interface StoredToken<Grant> {
  /** The token's digest: the token itself is never stored. */
  id: string;
  expiresAt: number;
  grant: Grant;
}

/** A kind of secret that stands for a `Grant` until it is taken or runs out. */
export function defineTokens<Grant>(name: string, form: { lifetimeMs: number; prefix?: string }) {
  const tokensIn = sharedCollection<StoredToken<Grant>>(`tokens/${name}`);

  /** The lifetime counts from now, or from a later time at which it is first needed. */
  function issue(context: TokenContext, grant: Grant, neededAt = 0): string {
    sweep(context);
    const token = (form.prefix ?? '') + randomSecret();
    const expiresAt = Math.max(context.clock.now(), neededAt) + form.lifetimeMs;
    tokensIn(context).save({ id: digest(token), expiresAt, grant });
    return token;
  }

  function peek(context: TokenContext, token: string): Grant | undefined {
    const stored = tokensIn(context).find(digest(token));
    return stored && context.clock.now() < stored.expiresAt ? stored.grant : undefined;
  }

  /** Uses the token up, unless the request fails afterwards and is undone. */
  function take(context: TokenContext, token: string): Grant | undefined {
    const grant = peek(context, token);
    tokensIn(context).remove(digest(token));
    return grant;
  }

  function revokeWhere(context: TokenContext, isRevoked: (grant: Grant) => boolean): void {
    removeWhere(context, (stored) => isRevoked(stored.grant));
  }

  function sweep(context: TokenContext): void {
    removeWhere(context, (stored) => stored.expiresAt <= context.clock.now());
  }

  function removeWhere(context: TokenContext, goes: (stored: StoredToken<Grant>) => boolean): void {
    const tokens = tokensIn(context);
    for (const stored of tokens.all().filter(goes)) tokens.remove(stored.id);
  }

  return { issue, peek, take, revokeWhere };
}
