import type { Sender } from '#contracts/mail/sending.ts';
import type { CompanyContext } from '#service/frame/context.ts';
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
