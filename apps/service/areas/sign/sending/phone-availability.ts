/*
 * Tells for each phone channel whether it can be used, by turning WhatsApp's obstacle into a flag
 * and a reason.
 */
import type { ChannelAvailability } from '#contracts/sign/draft-calls.ts';
import type { LinkChannel } from '#contracts/sign/identity.ts';
import { whatsappObstacle } from '#service/areas/sign/sending/whatsapp.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** Text messages go to the outbox and need no setting up. */
export function phoneAvailabilityOf(
  company: CompanyContext,
): Record<LinkChannel, ChannelAvailability> {
  // Null means that nothing stands in the way; a value such as 'no_channel' is handed on as the
  // reason.
  const reason = whatsappObstacle(company);
  return {
    sms: { available: true, reason: null, sandbox: false },
    whatsapp: { available: reason === null, reason },
  };
}
