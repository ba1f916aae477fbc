/*
 * Runs four journeys in which the owner's page enters VR and works the windows shown there, while
 * a colleague acts through the service or an ordinary page. A press names a window and a control
 * in it, such as `menu` and `open:work`. What came of it is read either from the service or from
 * the page's own `headsetMode`. Windows are reached through the menu, which has to be brought up
 * first with the controller's button or the one at the wrist, so the order of presses matters.
 * Effects arrive later than the press, which is why most outcomes are polled.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { ChatCalls } from '#contracts/communications/chat-calls.ts';
import type { MeetingCalls } from '#contracts/communications/meeting-calls.ts';
import { TEST_OFFICE } from '#rules/office/test-office.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { publishedWorld } from '#service/areas/worlds/worlds.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import {
  dragInVr,
  pressButtonInVr,
  pressFloorInVr,
  pressInVr,
  typeInVr,
  wearInOffice,
} from '#tests/support/headset/in-headset.ts';
import { seesPlace } from '#tests/support/in-office.ts';
import { clientOf, pageApiIn } from '#tests/support/sign-in.ts';
import { workApi } from '#work/model/work-api.ts';
import { press } from '../meetings/steps.ts';
import { prepareOffice } from './stage.ts';

const { app, url, computer, company } = prepareOffice({
  page: 'tests/pages/headset-app.ts',
  strictness: 'specified',
});

/**
 * This id names the button to press in the build window and also picks out the desks in the
 * published snapshot, so both must stay the same asset.
 */
const DESK = 'VK-DK-003';

/**
 * The page is signed in as the owner, so what is done in VR counts for that account. The building
 * journey passes another path, since the default one does not allow building.
 */
async function enterOffice(path = '/sample/studio'): Promise<Page> {
  const page = await computer('owner');
  await wearInOffice(page, url(path));
  return page;
}

/**
 * One press flips the dock, so a second would put it away again. The journeys here press once, on
 * a page newly entered.
 */
const toggleDock = (page: Page) => pressButtonInVr(page, 'left', 'y-button');

test('Layla completes a task, answers in Arabic and joins a meeting, all in her headset', async () => {
  // The client is a second sign-in to the same account. It lets the test ask the service what
  // became of a press without trusting what the headset shows.
  const [layla, client] = await Promise.all([enterOffice(), clientOf(app().origin, 'owner')]);
  await toggleDock(layla);

  const work = workApi(SAMPLE_COMPANY_ID, pageApiIn(client));
  // Read before anything is pressed, because the count of completed tasks is compared with this
  // start.
  const { today, counts } = await work.my();
  // A task in progress is one `move` away from completed, so the single press below has to raise
  // the count by exactly one: from 2 to 3, say.
  const task = today.find(({ status }) => status === 'in_progress');
  if (!task) return expect.unreachable();
  await pressInVr(layla, 'menu', 'open:work');
  await pressInVr(layla, 'work', `move:${task.id}`);
  const completed = async () => (await work.my()).counts.completedToday;
  await expect.poll(completed).toBe(counts.completedToday + 1);

  await pressInVr(layla, 'menu', 'open:more');
  await pressInVr(layla, 'launcher', 'open:settings');
  await pressInVr(layla, 'settings', 'tab:display');
  // Controls are found by ids such as `chat:` and `reply`, not by their labels, so the presses
  // that follow are the same in Arabic as in English.
  await pressInVr(layla, 'settings', 'language:ar');
  const chat = client.calls<ChatCalls>();
  const [first] = await chat('GET communications/conversations')();
  if (!first) return expect.unreachable();
  await pressInVr(layla, 'menu', 'open:messages');
  await pressInVr(layla, 'messages', `chat:${first.id}`);
  await pressInVr(layla, 'messages', 'reply');
  await typeInVr(layla, 'تمام');
  // Looks the conversation up by its id each time, so it does not matter where the list puts it
  // once the reply has arrived.
  const lastMessage = async () => {
    const conversations = await chat('GET communications/conversations')();
    return conversations.find(({ id }) => id === first.id)?.lastMessage?.body;
  };
  await expect.poll(lastMessage).toBe('تمام');

  // Somebody else has to host, since the journey is about asking to be let in and being admitted.
  const host = (await clientOf(app().origin, 'manager')).calls<MeetingCalls>();
  // Under way in the office, it is open to whoever asks to be let in.
  const place = { worldId: SAMPLE_STUDIO_ID, roomId: TEST_OFFICE.meetingRoomId };
  const meeting = await host('POST communications/meetings')({ title: 'Marble samples', ...place });
  await host('POST communications/meetings/:id/join')(meeting.id);
  // Gives undefined until Layla is among the participants. That matches none of the expectations
  // below, so the polls simply go on.
  const attendee = async () => {
    const { participants } = await host('GET communications/meetings/:id')(meeting.id);
    return participants?.find(({ id }) => id === samplePerson('owner').accountId);
  };
  await pressInVr(layla, 'menu', 'open:meetings');
  await pressInVr(layla, 'meetings', `join:${meeting.id}`);
  // The host can admit her once her request has reached the service, so this wait must stand
  // between her press and the `admit` action.
  await expect.poll(attendee).toMatchObject({ admission: 'waiting' });
  const participantId = samplePerson('owner').accountId;
  await host('POST communications/meetings/:id/action')(meeting.id, {
    action: 'admit',
    participantId,
  });
  await expect.poll(attendee).toMatchObject({ present: true });
  await pressInVr(layla, 'meetings', 'leave');
  // Leaving keeps her in the list of participants with `present` false; a poll that found no entry
  // would fail here.
  await expect.poll(attendee).toMatchObject({ present: false });
});

test('Layla furnishes the office from inside, and publishes it for everybody', async () => {
  // The office's own page lets nobody build in the headset.
  const layla = await enterOffice(`/xr?world=${SAMPLE_STUDIO_ID}`);
  // Counts in the published world, not in what the headset is editing, so a desk that is placed
  // but not yet published does not show up here.
  const desks = () =>
    publishedWorld(company(), SAMPLE_STUDIO_ID).snapshot.entities.filter(
      ({ assetId }) => assetId === DESK,
    ).length;
  const before = desks();
  await toggleDock(layla);
  await pressInVr(layla, 'menu', 'open:more');
  await pressInVr(layla, 'launcher', 'open:build');
  await pressInVr(layla, 'build', `asset:${DESK}`);
  // The desk goes one unit from where she stands, along negative z: a player at x 2, z 3 presses
  // the floor at x 2, z 2. Without a known position, both fall back to 0.
  const { x = 0, z = 0 } = (await layla.evaluate(() => headsetMode?.inspect()?.player)) ?? {};
  await pressFloorInVr(layla, x, z - 1);
  // Publishing must wait for this notice, or it could go out before the desk is part of the
  // office.
  await expect.poll(() => layla.evaluate(() => headsetMode?.inspect()?.toast)).toBe('Placed');
  await pressInVr(layla, 'build', 'tool:publish');
  await expect.poll(desks).toBe(before + 1);
  await pressInVr(layla, 'build', 'tool:done');
});

test('Layla watches the screen that a colleague shares, until it ends', async () => {
  const [layla, sarah] = await Promise.all([enterOffice(), computer('manager')]);
  await sarah.goto(url('/sample/studio?room=meeting'));
  await seesPlace(sarah, 'Meeting Room');
  await sarah.locator('.velkari-room-hint').click();
  await press(sarah, 'New meeting');
  await sarah.getByLabel('Title').fill('Lighting review');
  await press(sarah, 'Start now');
  // The meeting was started on Sarah's page, which does not give its id. The service is asked for
  // it by title, because the headset's join button is named after the id.
  const host = (await clientOf(app().origin, 'manager')).calls<MeetingCalls>();
  const meetings = await host('GET communications/meetings')();
  const id = meetings.find(({ title }) => title === 'Lighting review')?.id;

  await toggleDock(layla);
  await pressInVr(layla, 'menu', 'open:meetings');
  await pressInVr(layla, 'meetings', `join:${id}`);
  // Layla's join only asks to be let in, so the shared screen can be opened in her headset after
  // this.
  await press(sarah, 'Admit');
  await press(sarah, 'Share screen');
  await pressInVr(layla, 'meetings', 'screen');
  // A width that is missing or 0 keeps the wait going, so it ends when the video has a real size
  // and not as soon as its window opens.
  await layla.waitForFunction(() => headsetMode?.inspect()?.screenVideo?.width);
  // The same button ends the sharing, and the window in the headset then has to close without a
  // press from Layla.
  await press(sarah, 'Share screen');
  // Compared with `false` itself, so that an undefined answer, as when `headsetMode` is gone, does
  // not pass for a closed window.
  await layla.waitForFunction(() => headsetMode?.uiHost?.isOpen('screen') === false);
});

test('with bare hands Layla calls Ailune, and moves, shrinks and closes windows', async () => {
  const layla = await enterOffice();
  await layla.evaluate(() => {
    headset.primaryInputMode = 'hand';
    // She looks at her left palm, above which the dock's button floats.
    headset.hands.left?.position.set(-0.1, 1.3, -0.3);
    // Half a turn about the z axis, which turns the hand over: z is the sine of 90°, so 1, and w
    // its cosine, so 0.
    headset.hands.left?.quaternion.set(0, 0, 1, 0);
  });
  // Bare hands have no Y button, so the menu is brought up from the wrist instead.
  await pressInVr(layla, 'wrist', 'toggle');
  // Nothing is done in this window. It is opened to show at the end that closing another one
  // leaves it alone.
  await pressInVr(layla, 'menu', 'open:work');
  await pressInVr(layla, 'menu', 'open:more');
  await pressInVr(layla, 'launcher', 'open:ailune');
  await pressInVr(layla, 'ailune', 'talk');
  // The test's microphone beeps, which the office's own page tells as well.
  await layla.getByText('Hears you').waitFor();
  await pressInVr(layla, 'ailune', 'end');

  // Reads place and size in one go, so that both belong to the same moment.
  const standing = () =>
    layla.evaluate(() => {
      const { uiHost } = headsetMode ?? {};
      return { x: uiHost?.positionOf('ailune')?.x ?? 0, scale: uiHost?.scaleOf('ailune') };
    });
  const { x } = await standing();
  await pressInVr(layla, 'bar:ailune', '__smaller');
  await dragInVr(layla, 'bar:ailune', '__drag', 0.4);
  // One decimal place means within 0.05: a window that began at x 0.5 has to end between 0.85 and
  // 0.95. The scale has to be exactly 0.9 after one press of `__smaller`.
  expect(await standing()).toEqual({ x: expect.closeTo(x + 0.4, 1), scale: 0.9 });
  await pressInVr(layla, 'bar:ailune', '__close');
  await layla.waitForFunction(() => headsetMode?.uiHost?.isOpen('ailune') === false);
  expect(await layla.evaluate(() => headsetMode?.uiHost?.isOpen('work'))).toBe(true);
});
