import type { Sender, SendingDomain } from '#contracts/mail/sending/sending.ts';

export interface ReadinessItem {
  key: 'domain' | 'sender' | 'dmarc' | 'unsubscribe';
  /** What is not required is recommended. */
  required: boolean;
  met: boolean;
}

/** What a company needs before it can send. Tracking domains carry links only, and never count. */
export function readinessItems(
  allDomains: readonly SendingDomain[],
  senders: readonly Sender[],
): ReadinessItem[] {
  const domains = allDomains.filter(({ kind }) => kind !== 'tracking');
  const ready = domains.filter(({ setupPhase }) => setupPhase === 'ready');
  const judged = ready.length > 0 ? ready : domains;
  return [
    { key: 'domain', required: true, met: ready.length > 0 },
    { key: 'sender', required: true, met: senders.some(({ status }) => status === 'verified') },
    { key: 'dmarc', required: false, met: judged.some(({ dmarc }) => dmarc.present) },
    // The service adds the link itself.
    { key: 'unsubscribe', required: true, met: true },
  ];
}

export function isReadyToSend(items: readonly ReadinessItem[]): boolean {
  return items.every(({ met, required }) => met || !required);
}
