/*
 * Only sent and in_progress count as under way, and any role but approver gets the signing text.
 */
import type { EnvelopeSummary, MyAction } from '#contracts/sign/sign.ts';

export function isUnderWay({ status }: Pick<EnvelopeSummary, 'status'>): boolean {
  return status === 'sent' || status === 'in_progress';
}

export function reviewTextKey({ role }: MyAction) {
  return role === 'approver' ? 'reviewAndApprove' : 'reviewAndSign';
}
