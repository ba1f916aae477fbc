import type { SignDeliveryView } from '#contracts/sign/administration.ts';
import { allSenders } from '#service/areas/mail/senders.ts';
import { deliverySettings } from '#service/areas/sign/sign-settings.ts';
import type { CompanyContext } from '#service/frame/context.ts';

const PRODUCT_ADDRESS = 'sign@velkari.example';

/** The company's own senders, which it sets up for its marketing mail. */
export function sendersToChooseFrom(company: CompanyContext): SignDeliveryView['senders'] {
  return allSenders(company).map(({ id, email, status, reason }) => {
    const missing = reason === 'domain_pending' ? 'domain' : 'sender';
    const isReady = status === 'verified';
    return { id, email, ready: isReady, missing: isReady ? [] : [missing] };
  });
}

/** The product's address also serves while the chosen sender is not ready, or is gone. */
export function effectiveFromOf(company: CompanyContext): SignDeliveryView['effectiveFrom'] {
  const { senderId } = deliverySettings.of(company);
  if (!senderId) return { address: PRODUCT_ADDRESS, fallbackReason: null };
  const chosen = sendersToChooseFrom(company).find(({ id }) => id === senderId);
  if (chosen?.ready) return { address: chosen.email, fallbackReason: null };
  return { address: PRODUCT_ADDRESS, fallbackReason: 'SENDER_NOT_READY' };
}
