/*
 * Turns the delivery status of an invitation e-mail into labels, a tone, a note and the answer
 * whether it is still moving. Outside values go through normalizeDeliveryStatus first, and the
 * other functions rely on its narrow type. They judge by a coarser class, not by the status
 * itself.
 */
import type { Tone } from '#core/kit/styles/tone.ts';
import type { DictionaryKey } from '#core/texts/dictionary.ts';

export const DELIVERY_STATUS_LABELS = {
  manual: 'emailManual',
  queued: 'emailQueued',
  sending: 'emailSending',
  sent: 'emailSent',
  delivered: 'emailDelivered',
  failed: 'emailFailed',
  bounced: 'emailBounced',
  complained: 'emailComplained',
  suppressed: 'emailSuppressed',
} as const satisfies Record<string, DictionaryKey>;

export type DeliveryStatus = keyof typeof DELIVERY_STATUS_LABELS;

/**
 * Folds statuses that are treated alike: sending counts as queued, and complained and suppressed
 * count as failed. A new label needs an entry here too, or the type check fails.
 */
const DELIVERY_STATUS_CLASS = {
  manual: 'manual',
  queued: 'queued',
  sending: 'queued',
  sent: 'sent',
  delivered: 'delivered',
  failed: 'failed',
  bounced: 'bounced',
  complained: 'failed',
  suppressed: 'failed',
} as const satisfies Record<DeliveryStatus, string>;

export const DELIVERY_REASON_LABELS: Partial<Record<string, DictionaryKey>> = {
  sandbox_recipient: 'emailReasonSandboxRecipient',
  permission: 'emailReasonPermission',
  rejected: 'emailReasonRejected',
  bounced: 'emailReasonBounced',
  complained: 'emailReasonComplained',
  suppressed: 'emailReasonSuppressed',
  not_configured: 'emailReasonNotConfigured',
  provider: 'emailReasonProvider',
};

/** Whatever is not known to be mailed must be passed on by hand. */
export function normalizeDeliveryStatus(status: string | undefined): DeliveryStatus {
  // The own-property test keeps inherited names such as "toString" from passing as a status.
  return status && Object.hasOwn(DELIVERY_STATUS_LABELS, status)
    ? (status as DeliveryStatus)
    : 'manual';
}

/**
 * Anything neither manual nor failed is a success here, even while it is still queued.
 */
export function deliveryTone(status: DeliveryStatus): Tone {
  if (status === 'manual') return 'warning';
  return hasFailed(status) ? 'danger' : 'success';
}

export function isDeliveryInFlight(status: DeliveryStatus): boolean {
  return DELIVERY_STATUS_CLASS[status] === 'queued';
}

/**
 * Stamps are compared as text, so they need one format in which text order is time order. An equal
 * or missing stamp is not newer, while a present one beats a missing one.
 */
export function isNewerStamp(stamp: string | undefined, other: string | undefined): boolean {
  return !!stamp && (!other || stamp > other);
}

export function issuedDeliveryNote(
  status: string | undefined,
  t: (key: DictionaryKey) => string,
): string {
  const known = normalizeDeliveryStatus(status);
  if (known === 'manual') return t('deliveryManualNote');
  return t(hasFailed(known) ? 'inviteEmailFailed' : 'inviteEmailQueued');
}

function hasFailed(status: DeliveryStatus): boolean {
  return ['failed', 'bounced'].includes(DELIVERY_STATUS_CLASS[status]);
}
