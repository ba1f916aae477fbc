/*
 * Follows one support session through its whole life, with one person opening it and another
 * taking it. The steps build on each other: the session goes from `waiting` to `assigned`, to
 * `active` once the agent joins, and to `ended`.
 */
import { expect, test } from 'vitest';
import type { CommunicationsCalls } from '#contracts/communications/communications-calls.ts';
import type { MeetingCalls } from '#contracts/communications/meeting-calls.ts';
import { startTestService } from '#service/testing/test-service.ts';

test('another agent takes a support session, can let the customer in, and ends it for good', async () => {
  const { signIn } = await startTestService();
  const opener = (await signIn('manager')).calls<CommunicationsCalls>();
  const agent = (await signIn('support')).calls<CommunicationsCalls & MeetingCalls>();
  const { id, meetingId, status } = await opener('POST communications/support')({ title: 'Lamp' });
  // A function because it is called twice: the first call must succeed, and the last must fail
  // once the session is over.
  const accept = () => agent('POST communications/support/:id/accept')(id);
  expect([status, (await accept()).status]).toEqual(['waiting', 'assigned']);

  expect(await agent('POST communications/meetings/:id/join')(meetingId)).toMatchObject({
    meeting: { self: { role: 'co_host' } },
  });
  expect(await opener('GET communications/support')()).toMatchObject([
    { name: 'Lamp', status: 'active' },
  ]);
  expect(await agent('POST communications/support/:id/end')(id)).toMatchObject({ status: 'ended' });
  await expect(accept()).rejects.toMatchObject({ code: 'MEETING_ENDED' });
});
