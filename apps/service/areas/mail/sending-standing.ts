import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

interface SendingStanding {
  /** `sandbox`: the provider delivers to verified addresses only. */
  provider: 'production' | 'sandbox';
  /** Velkari has stopped this company's mail, and may say why. */
  suspension: { reason: string | null } | null;
}

const STANDING_ID = 'standing';
const storedOf = companyCollection<SendingStanding & { id: string }>('mail/standing');

/** Whether a company may send at all: decided by whoever runs Velkari, not by its members. */
export function sendingStandingOf(company: CompanyContext): SendingStanding {
  return storedOf(company).find(STANDING_ID) ?? { provider: 'production', suspension: null };
}

export function setSendingStanding(company: CompanyContext, standing: SendingStanding): void {
  storedOf(company).save({ ...standing, id: STANDING_ID });
}
