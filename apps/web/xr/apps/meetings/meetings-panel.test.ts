/*
 * Tests the meetings panel without a canvas or a service: calls on xrData are replaced by spies,
 * time passes through the seconds given to tick, and the connection is set directly in the store.
 * Most of the tests begin in the waiting room and then vary what the service answers. The last one
 * checks the order and the choice of meetings by itself.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { Meeting, MeetingDetail } from '#contracts/communications/meetings.ts';
import { pendingAnswer } from '#core/async/testing/pending-answer.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { xrData } from '#xr/xr-data.ts';
import { joinableMeetings } from './meeting-rows.ts';
import { XrMeetingsPanel } from './meetings-panel.ts';

const context = testPanelContext();

/**
 * Replaces the three service calls. The list answers with nothing from the start, while each test
 * decides what joining and asking give.
 */
function service() {
  const asked = vi.spyOn(xrData, 'meeting');
  const joined = vi.spyOn(xrData, 'joinMeeting');
  const listed = vi.spyOn(xrData, 'meetings').mockResolvedValue([]);
  return {
    joined,
    listed,
    asked,
    // Fields given by the test win over the active status, which is how a meeting that has ended
    // is made.
    answers(fields: Partial<MeetingDetail>) {
      asked.mockResolvedValue({ status: 'active', ...fields } as MeetingDetail);
    },
  };
}

/**
 * Has already joined once, so the counts in the tests start at 1. The next join will be let in.
 */
async function panelInWaitingRoom() {
  const calls = service();
  calls.joined.mockResolvedValue('waiting');
  const panel = new XrMeetingsPanel();
  await panel.join(context, 'weekly');
  expect(panel.waiting).toBe('weekly');
  calls.joined.mockResolvedValue('joined');
  return { panel, ...calls };
}

// The store is shared by all tests here, and one of them leaves it connected, which would keep
// later ones from joining.
beforeEach(() => communicationsPanelStore.setState({ connection: 'idle' }));

test('once the host admits the wearer, they are in the call without another press', async () => {
  const { panel, joined, listed, asked, answers } = await panelInWaitingRoom();
  answers({ self: { role: 'participant', admission: 'waiting' } });
  // Just under the interval of 3.5 seconds, so nothing may be asked yet; the next 0.2 bring it to
  // 3.6.
  panel.tick(context, 3.4);
  expect(asked).not.toHaveBeenCalled();
  panel.tick(context, 0.2);
  await expect.poll(() => asked).toHaveBeenCalledTimes(1);
  answers({ self: { role: 'participant', admission: 'admitted' } });
  // Far beyond the list's interval as well, so the untouched list shows that it is not reloaded
  // while someone waits.
  panel.tick(context, 60);
  await expect.poll(() => joined).toHaveBeenCalledTimes(2);
  expect(panel.waiting).toBeNull();
  expect(listed).not.toHaveBeenCalled();
});

test.each<Partial<MeetingDetail>>([
  { self: { role: 'participant', admission: 'denied' } },
  { status: 'ended' },
  { status: 'cancelled' },
])('the waiting room closes on %j', async (fields) => {
  const { panel, joined, answers } = await panelInWaitingRoom();
  answers(fields);
  panel.tick(context, 4);
  await expect.poll(() => panel.waiting).toBeNull();
  // The one call is the helper's own; being refused must not lead to another join.
  expect(joined).toHaveBeenCalledTimes(1);
});

test('who has left the waiting room is not taken into the call by a late answer', async () => {
  const { panel, joined, asked } = await panelInWaitingRoom();
  const late = pendingAnswer<MeetingDetail>();
  asked.mockReturnValue(late.promise);
  panel.tick(context, 4);
  // Leaves while the answer is still under way. The panel has to notice that the meeting it asked
  // about is no longer the one being waited for.
  panel.waiting = null;
  late.resolve({
    status: 'active',
    self: { role: 'participant', admission: 'admitted' },
  } as MeetingDetail);
  await late.promise;
  // The answer passes through a catch before the panel goes on, which takes one more turn of the
  // microtask queue. Without this the check could run too early and pass for the wrong reason.
  await Promise.resolve();
  expect(joined).toHaveBeenCalledTimes(1);
});

test('the calendar opens a meeting, but not a second one; a refusal is told', async () => {
  const { joined } = service();
  joined.mockRejectedValue(new TypeError('offline'));
  const panel = new XrMeetingsPanel();
  panel.onOpen(context, { join: 'weekly' });
  await expect.poll(() => panel.error).toBeTruthy();
  // A failed join must release the panel, or no further join could start.
  expect(panel.busy).toBe(false);
  communicationsPanelStore.setState({ connection: 'connected' });
  // The connection is no longer idle, so the count stays at the one refused attempt.
  panel.onOpen(context, { join: 'daily' });
  expect(joined).toHaveBeenCalledTimes(1);
});

test('a ringing call comes first, and what nobody came to is gone', () => {
  const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();
  const meetings = [
    { id: 'missed by all', status: 'scheduled', startsAt: inHours(-48) },
    { id: 'tomorrow', status: 'scheduled', startsAt: inHours(24) },
    { id: 'soon', status: 'scheduled', startsAt: inHours(1) },
    { id: 'going on', status: 'active', startsAt: inHours(-1) },
    {
      id: 'call',
      status: 'waiting',
      type: 'direct_call',
      callStatus: 'ringing',
      recipientId: 'me',
    },
    { id: 'ended', status: 'ended', startsAt: inHours(-1) },
  ] as Meeting[];
  const shown = joinableMeetings(meetings, 'me').map(({ id }) => id);
  // The call moves ahead of the active meeting though it stands after it in the input, and the
  // planned ones run by start time. The one planned two days ago and the ended one are dropped.
  expect(shown).toEqual(['call', 'going on', 'soon', 'tomorrow']);
});
