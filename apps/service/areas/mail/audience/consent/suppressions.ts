import { randomUUID } from 'node:crypto';
import { LASTING_REASONS, type Suppression } from '#contracts/mail/audience/contacts.ts';
import { addressOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

/** One for each address, in small letters. */
export const suppressionsOf = companyCollection<Suppression>('mail/suppressions', {
  indexes: [['email'], ['createdAt']],
});

export function findSuppression(company: CompanyContext, email: string): Suppression | undefined {
  return suppressionsOf(company).where({ email: addressOf(email) })[0];
}

/**
 * One reason stands for each address. A bounce or a complaint takes the place of any other and never
 * gives it up; unsubscribing, which people can undo themselves, takes the place only of what a list
 * had said of them.
 */
export function suppress(
  company: CompanyContext,
  entry: Pick<Suppression, 'email' | 'reason' | 'source' | 'note' | 'isFromFile'>,
): Suppression {
  const earlier = findSuppression(company, entry.email);
  const isWeaker = entry.reason === 'unsubscribe' && !earlier?.isFromFile;
  if (earlier && (isWeaker || LASTING_REASONS.has(earlier.reason))) return earlier;
  const createdAt = timestamp(company.clock);
  const email = addressOf(entry.email);
  return suppressionsOf(company).save({
    ...entry,
    id: earlier?.id ?? randomUUID(),
    email,
    createdAt,
  });
}

export function liftSuppression(company: CompanyContext, id: string): void {
  if (LASTING_REASONS.has(suppressionsOf(company).get(id).reason)) {
    throw conflict('MAIL_SUPPRESSION_LASTING', 'Bounces and complaints stay on the list.');
  }
  suppressionsOf(company).remove(id);
}
