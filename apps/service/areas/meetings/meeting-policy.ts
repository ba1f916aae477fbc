/*
 * Keeps one meeting policy for each company and answers what follows from it, such as whether
 * calls may be used and how many people a meeting holds.
 */
import { MOST_CONNECTED_DIRECTLY } from '#contracts/communications/meeting-limits.ts';
import {
  DEFAULT_MEETING_POLICY,
  type MeetingPolicy,
} from '#contracts/communications/meeting-policy.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

/**
 * With a fixed id, saving replaces the earlier policy instead of adding a second one.
 */
const POLICY_ID = 'policy';

const policiesOf = companyCollection<{ id: string; policy: MeetingPolicy }>('meeting-policies');

/** Chat follows it too, for read receipts and for how long messages are kept. */
export function meetingPolicyOf(company: CompanyContext): MeetingPolicy {
  // A company that has saved no policy gets the default, so callers need not handle a missing one.
  return policiesOf(company).find(POLICY_ID)?.policy ?? DEFAULT_MEETING_POLICY;
}

export function saveMeetingPolicy(company: CompanyContext, policy: MeetingPolicy): void {
  policiesOf(company).save({ id: POLICY_ID, policy });
}

export function demandUsable(company: CompanyContext): void {
  if (meetingPolicyOf(company).encryption !== 'e2ee_required') return;
  throw conflict('ENCRYPTION_POLICY', 'These calls are not encrypted from end to end.');
}

/** With the host, whose place is kept free. */
export function mostInMeeting(company: CompanyContext): number {
  // The lower limit wins: if the policy allowed 50 and direct connections 8, the result would be
  // 8.
  return Math.min(meetingPolicyOf(company).maxParticipants, MOST_CONNECTED_DIRECTLY);
}
