/*
 * Supplies the wording for visit and promotion statuses that the guest list and the guest details
 * share, and the chip that shows a visit's status.
 */
import type { VisitStatus } from '#contracts/visitors/vocabulary.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { type GuestTextKey, useGuestText } from '#entry/visitors/guest-texts.ts';
import { VISIT_STATUS_TONES } from '#entry/visitors/visit-status-tones.ts';

/**
 * As a full `Record`, this table stops compiling when `VisitStatus` gains a value without a label.
 * The promotion table below is partial, so its readers have to bring a fallback.
 */
const STATUS_LABELS: Record<VisitStatus, GuestTextKey> = {
  requested: 'statusRequested',
  approved: 'statusApproved',
  denied: 'statusDenied',
  active: 'statusActive',
  ended: 'statusEnded',
  revoked: 'statusRevoked',
};

/** An invitation that was withdrawn or ran out has none of these. */
export const PROMOTION_LABELS: Partial<Record<string, GuestTextKey>> = {
  completed: 'promotionCompleted',
  invited: 'promotionInvited',
};

export function GuestStatusChip({ status }: { status: VisitStatus }) {
  const { g } = useGuestText();
  return (
    <Chip dot tone={VISIT_STATUS_TONES[status]}>
      {g(STATUS_LABELS[status])}
    </Chip>
  );
}
