import { expect, test } from 'vitest';
import { meetingsOf } from '#service/areas/meetings/meetings.ts';
import { conversationsOf, messagesOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { commentsOf } from '#service/areas/work/work-records.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { changeAccount } from './accounts.ts';

test('whoever has another name now has it on all that colleagues go on working with', async () => {
  const service = await startTestService();
  const [agent, manager] = [samplePerson('support'), samplePerson('manager')];
  const shown = () => {
    const people = [
      ...ticketsOf(service)
        .where({})
        .map(({ assignee }) => assignee),
      ...conversationsOf(service)
        .where({})
        .map(({ assignee }) => assignee),
      ...messagesOf(service)
        .where({})
        .map(({ author }) => author),
      ...commentsOf(service)
        .where({})
        .map(({ author }) => author),
    ];
    const seats = meetingsOf(service)
      .where({})
      .flatMap((meeting) => meeting.seats);
    return {
      agent: new Set(people.flatMap((one) => (one?.userId === agent.accountId ? one.name : []))),
      manager: new Set(seats.flatMap(({ id, name }) => (id === manager.accountId ? name : []))),
    };
  };
  expect(shown()).toEqual({ agent: new Set([agent.name]), manager: new Set([manager.name]) });
  await service.store.transaction(() => {
    changeAccount(service, agent.accountId, { name: 'Priya Shah' });
    changeAccount(service, manager.accountId, { name: 'Sarah Malik' });
  });
  await service.clock.advance(10);
  expect(shown()).toEqual({ agent: new Set(['Priya Shah']), manager: new Set(['Sarah Malik']) });
});
