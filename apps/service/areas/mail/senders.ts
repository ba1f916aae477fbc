import type { Sender } from '#contracts/mail/sending/sending.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';
import { sendingDomainsOf } from './sending/domains.ts';

export interface StoredSender extends Pick<Sender, 'id' | 'name' | 'email'> {
  createdAt: string;
  /** What became of the mail that asks the address itself. It counts where no domain is proven. */
  address: 'unasked' | 'asked' | 'confirmed' | 'refused';
  /** The company's wish, which holds while the sender is verified. */
  isPreferred: boolean;
}

export const sendersOf = companyCollection<StoredSender>('mail-senders');

/** In the order in which they were added. */
export function allSenders(company: CompanyContext): Sender[] {
  const domains = new Map(
    sendingDomainsOf(company)
      .where({ kind: 'sending' })
      .map(({ domain, status }) => [domain, status]),
  );
  const stored = sendersOf(company).all();
  const senders = stored.map(({ id, name, email, address }) => {
    const domain = domains.get(domainOfAddress(email));
    return { id, name, email, isDefault: false, ...standing(address, domain) };
  });
  const verified = senders.filter(({ status }) => status === 'verified');
  const preferred = stored.find(({ isPreferred }) => isPreferred)?.id;
  const chosen = verified.find(({ id }) => id === preferred) ?? verified[0];
  if (chosen) chosen.isDefault = true;
  return senders;
}

/** Who a mail comes from: the sender that was asked for, or the default. Nobody unless verified. */
export function usableSender(company: CompanyContext, id?: string | null): Sender | undefined {
  return allSenders(company).find(
    (sender) => sender.status === 'verified' && (id ? sender.id === id : sender.isDefault),
  );
}

/** Whether the company has proven this domain, or any. */
export function hasVerifiedDomain(company: CompanyContext, domain?: string): boolean {
  return sendingDomainsOf(company).count({ kind: 'sending', domain, status: 'verified' }) > 0;
}

/** Whether the company has proven that an address is its own. */
export function isVerifiedAddress(company: CompanyContext, email: string): boolean {
  return (
    hasVerifiedDomain(company, domainOfAddress(email)) ||
    allSenders(company).some((sender) => sender.email === email && sender.status === 'verified')
  );
}

export function preferSender(company: CompanyContext, id: string | null): void {
  if (id && !usableSender(company, id))
    throw conflict('MAIL_SENDER_NOT_VERIFIED', 'Verify this sender first.');
  for (const former of sendersOf(company).where({ isPreferred: true }))
    sendersOf(company).update(former.id, { isPreferred: false });
  if (id) sendersOf(company).update(id, { isPreferred: true });
}

export function domainOfAddress(email: string): string {
  return email.slice(email.lastIndexOf('@') + 1);
}

function standing(
  address: StoredSender['address'],
  domain: string | undefined,
): Pick<Sender, 'status' | 'reason'> {
  if (domain === 'verified' || address === 'confirmed') return { status: 'verified', reason: '' };
  if (domain) return { status: 'pending', reason: 'domain_pending' };
  if (address === 'asked') return { status: 'pending', reason: 'address_pending' };
  return { status: 'failed', reason: '' };
}
