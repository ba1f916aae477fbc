/*
 * Tells what a member may capture in meetings, which takes both the personal right to record and a
 * company policy that allows it.
 */
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { meetingPolicyOf } from './meeting-policy.ts';

export function capabilitiesOf(caller: MemberContext) {
  const { recording, transcription } = meetingPolicyOf(caller);
  const mayRecord = may(caller, 'communications.meeting.record');
  return {
    recording: mayRecord && recording === 'host_only',
    transcription: mayRecord && transcription,
  };
}
