/*
 * Tells members the state of communications and lets administrators change the meeting policy. A
 * change is checked against the version the administrator saw, then saved, then carried over to
 * recordings, transcripts and the audit log, and after the commit to the media rooms.
 */
import { COMMUNICATIONS_CALLS } from '#contracts/communications/communications-calls.ts';
import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import {
  meetingPolicyOf,
  mostInMeeting,
  saveMeetingPolicy,
} from '#service/areas/meetings/meeting-policy.ts';
import { JOIN_PERMISSION } from '#service/areas/meetings/meetings.ts';
import {
  planRecordingsAnew,
  recordingsOlderThan,
} from '#service/areas/meetings/recordings/recordings.ts';
import { planTranscriptsAnew } from '#service/areas/meetings/recordings/transcripts.ts';
import { capabilitiesOf } from '#service/areas/meetings/who-may-record.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen, withVersion } from '#service/frame/versions.ts';
import { logSettings } from '#service/records/audit.ts';

export function servePolicies({ company }: AreaHost): void {
  const serve = serving(company, COMMUNICATIONS_CALLS);
  const toRead = requires('communications.read', 'communications.admin', JOIN_PERMISSION);

  serve('GET communications/status', toRead, (c) => {
    const policy = meetingPolicyOf(c.var);
    // `policyVersion` is computed from the policy in the same way as when a change is saved, so it
    // can be compared there. `reason` depends on encryption alone: `e2ee_required` gives
    // `encryption_policy`, another value gives `ok`.
    return {
      enabled: true,
      provider: 'Velkari',
      policy,
      policyVersion: withVersion(policy).version,
      recordingConfigured: true,
      transcriptionConfigured: true,
      capabilities: capabilitiesOf(c.var),
      mostPeople: mostInMeeting(c.var),
      reason: policy.encryption === 'e2ee_required' ? 'encryption_policy' : 'ok',
      health: 'available',
    };
  });

  serve(
    'GET communications/policy/older',
    requires('communications.admin'),
    (c, { input: { days } }) => ({ count: recordingsOlderThan(c.var, Number(days)) }),
  );

  serve('POST communications/policy', requires('communications.admin'), (c, { input, seen }) => {
    // Must be read before saving: it is compared with what the administrator saw, and later logged
    // as the old value.
    const before = meetingPolicyOf(c.var);
    refuseUnseen(withVersion(before), seen);
    saveMeetingPolicy(c.var, input);
    // Both plans are made after the save, so that they can go by the new policy.
    planRecordingsAnew(c.var);
    planTranscriptsAnew(c.var);
    logSettings(c.var, 'communications.policy.updated', 'communications:policy', before, input);
    // Meetings under way follow it at once.
    c.var.store.afterCommit(() => mediaRoomsOf(c.var).reviewAll());
    return input;
  });
}
