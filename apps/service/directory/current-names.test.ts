/*
 * Starts a service with sample data, renames somebody and checks that the records holding a copy
 * of the name follow. The first test renames two people through changeAccount, the second an AI
 * Employee through the owner's calls. Both compare the names found before and after, and advance
 * the clock in between, because the records are rewritten only then.
 */
import { expect, test } from 'vitest';
import type { AiAdminCalls } from '#contracts/assistant/ai-admin-calls.ts';
import type { AiEmployee } from '#contracts/assistant/ai-employees.ts';
import { draftFromEmployee, updatePayload } from '#rules/assistant/employee-draft-rules.ts';
import { meetingsOf } from '#service/areas/meetings/meetings.ts';
import { conversationsOf, messagesOf, ticketsOf } from '#service/areas/support/desk-records.ts';
import { commentsOf } from '#service/areas/work/work-records.ts';
import { sampleId } from '#service/sample/ids.ts';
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
    // Sets fold repeats together, so an old name left behind on one of these records shows up as a
    // second entry.
    return {
      agent: new Set(people.flatMap((one) => (one?.userId === agent.accountId ? one.name : []))),
      manager: new Set(seats.flatMap(({ id, name }) => (id === manager.accountId ? name : []))),
    };
  };
  // This also proves that the sample data names both of them: with no such record a set would be
  // empty and the later check would mean little.
  expect(shown()).toEqual({ agent: new Set([agent.name]), manager: new Set([manager.name]) });
  await service.store.transaction(() => {
    changeAccount(service, agent.accountId, { name: 'Priya Shah' });
    changeAccount(service, manager.accountId, { name: 'Sarah Malik' });
  });
  // keepNamesCurrent rewrites the records from `clock.after(0)`, so the old names stand until this
  // clock moves.
  await service.clock.advance(10);
  expect(shown()).toEqual({ agent: new Set(['Priya Shah']), manager: new Set(['Sarah Malik']) });
});

test('an AI Employee with another name has it on what it holds and has written', async () => {
  const service = await startTestService();
  const owner = (await service.signIn('owner')).calls<AiAdminCalls>();
  const id = sampleId('ai noor');
  // An assignee carries the AI Employee's id as `id`, an author as `agentId`; the renaming has to
  // match both.
  const shown = () =>
    new Set([
      ...conversationsOf(service)
        .where({})
        .flatMap(({ assignee }) => (assignee?.id === id ? assignee.name : [])),
      ...messagesOf(service)
        .where({})
        .flatMap(({ author }) => (author.agentId === id ? author.name : [])),
    ]);
  const noor = (await owner('GET ailune/employees/:id')(id)) as AiEmployee;
  expect(shown()).toEqual(new Set([noor.name]));
  const job = { ...draftFromEmployee(noor), name: 'Salma' };
  await owner('PATCH ailune/employees/:id')(id, updatePayload(job, noor));
  await service.clock.advance(10);
  expect(shown()).toEqual(new Set(['Salma']));
});
