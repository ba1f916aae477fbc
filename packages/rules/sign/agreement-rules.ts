import type { EnvelopeStatus, EnvelopeSummary, MyAction } from '#contracts/sign/sign.ts';

const ENDED_EARLY: readonly EnvelopeStatus[] = ['declined', 'expired', 'voided'];

export function isUnderWay({ status }: Pick<EnvelopeSummary, 'status'>): boolean {
  return status === 'sent' || status === 'in_progress';
}

/** Who had not acted when the request ended is no longer awaited, whatever their status still says. */
export function hasLostTurn(
  { status }: Pick<EnvelopeSummary, 'status'>,
  recipientStatus: string,
): boolean {
  return (
    ENDED_EARLY.includes(status) && (recipientStatus === 'active' || recipientStatus === 'waiting')
  );
}

export function reviewTextKey({ role }: MyAction) {
  return role === 'approver' ? 'reviewAndApprove' : 'reviewAndSign';
}
