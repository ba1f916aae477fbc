/*
 * Derives what the panel says about a recipient from plain envelope data, without state or side
 * effects. Small predicates answer who signs by link, who is awaited and who can be reminded.
 * `trackOf` builds a three-step track, whose first step combines delivery state, turn and failure.
 */
import type { Envelope, EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { isDeliveryProblem } from '#rules/sign/delivery-problems.ts';

export interface TrackPoint {
  label: 'tl_sent' | 'tl_delivered' | 'tl_failed' | 'tl_viewed' | 'tl_signed' | 'tl_declined';
  isDone: boolean;
  tone?: 'danger';
  at: string | null;
}

export function signsByLink({ internal, identity }: EnvelopeRecipient): boolean {
  return !internal && !identity?.inPerson;
}

export function isAwaited({ role, status }: EnvelopeRecipient): boolean {
  return status === 'active' && role !== 'cc';
}

/** Reminders reach nobody who is gone: the sender says who takes over. */
export function canBeReminded({ delivery }: EnvelopeRecipient): boolean {
  return delivery.reason !== 'left_company';
}

export function recipientHasDeliveryProblem(recipient: EnvelopeRecipient): boolean {
  return !!recipient.delivery.reason && wasNotReached(recipient);
}

/**
 * The last step is either declined or signed, and a decline date wins if both dates exist.
 */
export function trackOf(
  envelope: Pick<Envelope, 'sentAt'>,
  recipient: EnvelopeRecipient,
): TrackPoint[] {
  const { viewedAt, declinedAt, completedAt } = recipient;
  return [
    sentPoint(envelope, recipient),
    point('tl_viewed', viewedAt),
    declinedAt
      ? { ...point('tl_declined', declinedAt), tone: 'danger' }
      : point('tl_signed', completedAt),
  ];
}

function sentPoint({ sentAt }: Pick<Envelope, 'sentAt'>, recipient: EnvelopeRecipient): TrackPoint {
  const { status, delivery } = recipient;
  // A failure that names no reason gets no banner, but it is not "Sent" either.
  if (
    recipientHasDeliveryProblem(recipient) ||
    (signsByLink(recipient) && wasNotReached(recipient))
  )
    return { label: 'tl_failed', isDone: true, tone: 'danger', at: delivery.at };
  // Before their turn, recipients must not inherit the envelope's sending time, or the step would
  // look done.
  const hadTurn = status !== 'created' && status !== 'waiting';
  // Example: an active recipient with no delivery time takes `sentAt`; a waiting one gets null and
  // `isDone` false.
  const sent = point('tl_sent', delivery.at ?? (hadTurn ? sentAt : null));
  return delivery.state === 'delivered'
    ? { ...sent, label: 'tl_delivered', at: delivery.at }
    : sent;
}

/**
 * Once someone has completed or declined, an earlier delivery failure no longer counts.
 */
function wasNotReached({ role, status, delivery }: EnvelopeRecipient): boolean {
  const isFinished = status === 'completed' || status === 'declined';
  return role !== 'cc' && !isFinished && isDeliveryProblem(delivery.state, delivery.reason);
}

function point(label: TrackPoint['label'], at: string | null): TrackPoint {
  return { label, isDone: !!at, at };
}
