/*
 * Rings through the service's API as the signed-in caller, so the caller needs no open page; the
 * invitation goes by account id.
 */
import type { MeetingCalls } from '#contracts/communications/meeting-calls.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { clientOf } from '#tests/support/sign-in.ts';

/** One sample person rings another. */
export async function ring(origin: string, from: SampleKey, to: SampleKey, title = 'Hi') {
  const call = (await clientOf(origin, from)).calls<MeetingCalls>();
  const invitees = [samplePerson(to).accountId];
  await call('POST communications/meetings')({ type: 'direct_call', title, invitees });
}
