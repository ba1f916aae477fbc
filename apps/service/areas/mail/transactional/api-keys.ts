/*
 * Manages the keys with which programs call the mail service for a company. A key is made once and
 * given out with its secret; after that only its digest is kept, and `companyOfKey` finds the key
 * again by digesting what a request brings. Since all companies share one collection, each
 * function here sets or checks the organization itself. `keyView` keeps the digest and the
 * organization out of the answers.
 */
import { randomUUID } from 'node:crypto';
import {
  MAIL_API_KEY_PREFIX,
  type MailApiKey,
  type MailApiKeyScope,
} from '#contracts/mail/sending/transactional.ts';
import { MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { bearerOf } from '#service/frame/credentials.ts';
import { forbidden, notFound, unauthenticated } from '#service/frame/refusals.ts';
import { digest, randomSecret } from '#service/frame/secrets.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';
import { sharedCollection } from '#service/store/collection.ts';

/**
 * The prefix and six characters of the secret, enough to tell keys apart in a list.
 */
const VISIBLE_LENGTH = MAIL_API_KEY_PREFIX.length + 6;

interface StoredKey extends MailApiKey {
  organizationId: string;
  createdAt: string;
  /** The key itself is never stored. */
  digest: string;
}

/** Above the companies: the key is all that a caller brings. */
const keysIn = sharedCollection<StoredKey>('mail-api-keys', {
  indexes: [['digest'], ['organizationId', 'createdAt']],
});
/**
 * Each key may make 600 calls a minute.
 */
const calls = defineTryLimit({ tries: 600, withinMs: MINUTE_MS });

export function apiKeysOf(company: CompanyContext): MailApiKey[] {
  const { organizationId } = company;
  const newest = { orderBy: 'createdAt', descending: true } as const;
  return keysIn(company).where({ organizationId }, newest).map(keyView);
}

/** Gives the secret, which nobody can ask for again. */
export function createApiKey(
  company: CompanyContext,
  { name, scopes }: Pick<MailApiKey, 'name' | 'scopes'>,
): MailApiKey & { secret: string } {
  const secret = MAIL_API_KEY_PREFIX + randomSecret();
  const key = keysIn(company).save({
    id: randomUUID(),
    organizationId: company.organizationId,
    name,
    scopes: [...new Set(scopes)],
    prefix: secret.slice(0, VISIBLE_LENGTH),
    digest: digest(secret),
    createdAt: timestamp(company.clock),
    lastUsedAt: null,
    revokedAt: null,
  });
  return { ...keyView(key), secret };
}

export function revokeApiKey(company: CompanyContext, id: string): MailApiKey {
  const key = keysIn(company).get(id);
  // A key of another company is answered as not found, which does not give away that it exists.
  if (key.organizationId !== company.organizationId) throw notFound();
  // Revoking again keeps the first time. The record stays, so the key can still be listed.
  const revokedAt = key.revokedAt ?? timestamp(company.clock);
  return keyView(keysIn(company).update(id, { revokedAt }));
}

/** The company whose key the request carries, if the key may do this. */
export function companyOfKey(
  context: ServiceContext,
  request: Request,
  scope: MailApiKeyScope,
): CompanyContext {
  const [key] = keysIn(context).where({ digest: digest(bearerOf(request) ?? '') });
  // Unknown and revoked keys get the same answer.
  if (!key || key.revokedAt) throw unauthenticated();
  // Counted before the scope is checked, so a call that is then forbidden uses up a try as well.
  calls.count(context, key.id);
  if (!key.scopes.includes(scope)) throw forbidden(`This key lacks the scope ${scope}.`);
  // Reached only by a call that was let through, so refused ones leave `lastUsedAt` alone.
  keysIn(context).update(key.id, { lastUsedAt: timestamp(context.clock) });
  // The context of the service becomes that of the key's company, and code behind it works on that
  // company's records.
  return { ...context, organizationId: key.organizationId };
}

function keyView({ id, name, prefix, scopes, lastUsedAt, revokedAt }: StoredKey): MailApiKey {
  return { id, name, prefix, scopes, lastUsedAt, revokedAt };
}
