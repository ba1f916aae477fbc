import { expect, test } from 'vitest';
import { membersOf, saveMember } from '#service/directory/members.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

test.each([{ role: 'finance' }, { status: 'removed' as const }])(
  'the heartbeat repeats the choice until the member gets %o',
  async (change) => {
    const service = await startTestService();
    const agent = await service.signIn('support');
    const beat = () => agent.post(`${COMPANY}/support/agents/me/heartbeat`);
    expect(await beat()).toEqual({ status: 'offline', chosenStatus: 'offline' });
    await agent.post(`${COMPANY}/support/agents/me`, { status: 'online' });
    expect(await beat()).toEqual({ status: 'online', chosenStatus: 'online' });

    saveMember(service, { ...membersOf(service).get(samplePerson('support').memberId), ...change });
    await expect(beat()).rejects.toMatchObject({ status: 403 });
  },
);

test('the stream tells of its own company, and ends with the session', async () => {
  const service = await startTestService();
  const agent = await service.signIn('support');
  const stream = await agent.send(`${COMPANY}/support/stream`);
  const announce = (organizationId: string, conversationId: string) =>
    service.store.transaction(() =>
      service.events.emit('supportChanged', {
        organizationId,
        change: { conversationId, reason: 'status' },
      }),
    );
  await announce('another company', 'theirs');
  await announce(service.organizationId, 'ours');
  await agent.post('product/auth/logout');
  await announce(service.organizationId, 'late');
  expect((await stream.text()).match(/theirs|ours|late/g)).toEqual(['ours']);
});
