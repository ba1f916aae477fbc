/*
 * Checks the requests that leave the data layer and what it makes of the answers, with only fetch
 * replaced. Each test names the answers it needs by the end of their path, and every request is
 * noted with its path and body. Whatever has no answer gets status 500, which is how the tests
 * stage a failing service.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { todayIso } from '#contracts/calendar-days.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { xrData } from './xr-data.ts';

const sent: { path: string; body: unknown }[] = [];

beforeEach(() => {
  // Emptied in place, since the fake fetch writes into this same array.
  sent.length = 0;
});

/** Each answer by the end of its path; anything else fails. */
function serve(answers: Record<string, unknown>): void {
  vi.stubGlobal('fetch', async (url: string, { body }: RequestInit = {}) => {
    // Noted before the answer is chosen, so failed requests appear as well. A request without a
    // body is noted as null.
    sent.push({
      path: url.replace('/api/v1/organizations/acme/', ''),
      body: JSON.parse(`${body ?? null}`),
    });
    const [, answer] = Object.entries(answers).find(([path]) => url.endsWith(path)) ?? [];
    return answer ? Response.json(answer) : Response.json({ error: {} }, { status: 500 });
  });
}

const people = { items: [{ userId: 'lena', memberId: 'm1' }] };

test.each([
  {
    whose: 'one who is found',
    answers: { assignees: people },
    dueToday: true,
    fields: { dueOn: todayIso(), assignee: { type: 'member', memberId: 'm1' } },
  },
  { whose: 'nobody found', answers: { assignees: { items: [] } }, dueToday: false, fields: {} },
  { whose: 'nobody, as the list fails', answers: {}, dueToday: false, fields: {} },
])('a quick task belongs to $whose', async ({ answers, dueToday, fields }) => {
  serve({ ...answers, tasks: { id: 't' } });
  await xrData.createQuickTask('acme', ' Call Omar ', 'lena', dueToday);
  // The last request is the task itself; the one for the assignees went before it.
  expect(sent.at(-1)?.body).toEqual({ name: 'Call Omar', priority: 'normal', ...fields });
});

test('a message whose answer was lost is the same one when it is sent again', async () => {
  serve({});
  const send = () => xrData.send('acme', 'team', 'On my way').catch(() => null);
  await send();
  serve({ messages: { id: 'm' } });
  await send();
  // The second send succeeded, so this third one is a new message, though its text is the same.
  await send();
  const [first, again, next] = sent.map(({ body }) => (body as { clientId: string }).clientId);
  expect(again).toBe(first);
  expect(next).not.toBe(first);
});

test('a week of the calendar ends on the same weekday, though clocks change in it', async () => {
  serve({ '': { meetings: [], leave: [] } });
  // Months count from 0, so this is 26 March. Seven days on is 2 April, and one day more on each
  // side gives 25 March to 3 April.
  await xrData.calendar('acme', new Date(2026, 2, 26), 7);
  expect(sent[0]?.path).toBe('company/calendar/events?from=2026-03-25&to=2026-04-03');
});

test('whoever must wait for the host is connected to nothing yet', async () => {
  const connect = vi.spyOn(meetingMedia, 'connect');
  serve({ join: { waiting: true } });
  expect(await xrData.joinMeeting('acme', 'plan')).toBe('waiting');
  // The meeting is remembered even though the member is not in it yet.
  expect(communicationsPanelStore.getState().requestedMeetingId).toBe('plan');
  expect(connect).not.toHaveBeenCalled();
});
