/*
 * Takes the wearer through a lost network, leaving VR, taken seats, bare hands and the headset's
 * own menu. The helpers read position, notices and connection from `headsetMode.inspect()` and act
 * through the controllers or the windows. Rooms are recognised by where she stands, so the signs
 * and limits of x and z below depend on the layout of the sample office. Colleagues see the rest,
 * on their own pages or in the frames sent to them.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { pressButtonInVr, pressInVr, wearInOffice } from '#tests/support/headset/in-headset.ts';
import { button, plateOf } from '#tests/support/in-office.ts';
import { prepareOffice } from './stage.ts';
import { LAYLA } from './steps.ts';

const { computer, url, loseNetwork } = prepareOffice({ page: 'tests/pages/headset-app.ts' });

/** In the headset's own page, which shows nothing of the office outside VR. */
async function wear(page: Page): Promise<Page> {
  await wearInOffice(page, url(`/xr?world=${SAMPLE_STUDIO_ID}`));
  return page;
}

/**
 * Fails the test when there is no headset mode, so callers get figures and need not deal with
 * undefined.
 */
async function inspect(page: Page) {
  const figures = await page.evaluate(() => headsetMode?.inspect());
  return figures ?? expect.unreachable();
}

async function standsAt(page: Page): Promise<{ x: number; z: number; seated: boolean }> {
  return (await inspect(page)).player ?? expect.unreachable();
}

const isTold = (page: Page, notice: string) =>
  page.waitForFunction((text) => headsetMode?.inspect()?.toast === text, notice);

/**
 * The stick stays where it is put until it is set again, so one push keeps her walking. Hand and
 * value are passed as an argument because the function runs in the page.
 */
const push = (page: Page, hand: 'left' | 'right', y: number) =>
  page.evaluate(([of, by]) => headset.controllers[of]?.updateAxes('thumbstick', 0, by), [
    hand,
    y,
  ] as const);

/**
 * Needs the menu to be up already, and works with controllers and with bare hands alike.
 */
async function goToRoom(page: Page, id: string): Promise<void> {
  await pressInVr(page, 'menu', 'open:more');
  await pressInVr(page, 'launcher', 'open:places');
  await pressInVr(page, 'places', `room:${id}`);
}

test('a long outage is told, and over as soon as the network is back', async () => {
  const layla = await wear(await computer('owner'));
  const start = await standsAt(layla);
  await loseNetwork(layla, async () => {
    await isTold(layla, 'Connection lost — reconnecting');
    // Staying offline until the connection counts as `failed` is what makes the outage long; a
    // short one would end while it is still reconnecting.
    await layla.waitForFunction(() => headsetMode?.inspect()?.connection === 'failed');
  });
  await isTold(layla, 'Connected');
  await push(layla, 'left', 1);
  // Being told is not enough, she has to move again too: from z 5, for instance, to below 4.
  await expect.poll(async () => (await standsAt(layla)).z).toBeLessThan(start.z - 1);
});

test('nobody hears Layla any more once she has left VR', async () => {
  const [layla, colleague] = await Promise.all([computer('owner'), computer('employee')]);
  await colleague.goto(url('/sample/studio'));
  await wear(layla);
  await pressButtonInVr(layla, 'left', 'x-button');
  await plateOf(colleague, LAYLA.name, 'Speaking').waitFor();
  await layla.evaluate(() => headset.activeSession?.end());
  // The microphone is not pressed a second time, so leaving VR alone has to silence her.
  await plateOf(colleague, LAYLA.name, 'Online').waitFor();
});

test('Layla goes to a colleague at his desk, and with bare hands away from her own chair', async () => {
  const yusuf = await computer('employee');
  await yusuf.goto(url('/sample/studio?room=open-area'));
  await button(yusuf, /Sit down/).click();
  // He must be seated before Layla looks for a chair, since she is expected to get another one
  // than his.
  await button(yusuf, /Stand up/).waitFor();

  const layla = await wear(await computer('owner'));
  await pressButtonInVr(layla, 'left', 'y-button');
  await pressInVr(layla, 'menu', 'open:people');
  // The id behind `walk:` is not known beforehand, so it is taken from the controls that the
  // people window has drawn, once there is one.
  const goTo = await layla.waitForFunction(() => {
    const { hits = [] } = headsetMode?.uiHost?.mesh('people') ?? {};
    return hits.find(({ id }) => id.startsWith('walk:'))?.id;
  });
  await pressInVr(layla, 'people', String(await goTo.jsonValue()));
  await expect.poll(async () => (await standsAt(layla)).x).toBeLessThan(0);

  await goToRoom(layla, 'open-area');
  await expect.poll(async () => (await standsAt(layla)).z).toBeLessThan(0);
  await pressButtonInVr(layla, 'right', 'a-button');
  // His chair is taken, so hers is the next one.
  await expect.poll(async () => (await standsAt(layla)).seated).toBe(true);

  await goToRoom(layla, 'meeting');
  await expect.poll(async () => (await standsAt(layla)).x).toBeGreaterThan(1);
  // At once, while others still see her run there.
  await pressButtonInVr(layla, 'right', 'a-button');
  await expect.poll(async () => (await standsAt(layla)).seated).toBe(true);
  // The dock comes before her, where the way to stand up is offered as well.
  await pressButtonInVr(layla, 'left', 'y-button');
  // The first press puts away the dock that has been open since the start, and the second brings
  // it up again where she now sits.
  await pressButtonInVr(layla, 'left', 'y-button');
  await layla.evaluate(() => {
    headset.primaryInputMode = 'hand';
  });
  await goToRoom(layla, 'open-area');
  // Going to another room has to get her out of the chair, as bare hands have no A button. With no
  // decimal places, x may be up to half a unit off: between -3 and -2.
  await expect
    .poll(() => standsAt(layla))
    .toMatchObject({ x: expect.closeTo(-2.5, 0), seated: false });
});

test('while Layla looks at the menu of her headset, colleagues see her stand', async () => {
  const layla = await computer('owner');
  const sent: string[] = [];
  // Set up before the page is opened, because the socket is created while it loads.
  layla.on('websocket', (socket) =>
    socket.on('framesent', ({ payload }) => sent.push(String(payload))),
  );
  await wear(layla);
  // Takes the latest movement frame and cuts the animation out of its text, so
  // `"animation":"walk"` gives `walk`. Without such a frame it gives undefined, and the poll goes
  // on.
  const gait = () =>
    sent.findLast((frame) => frame.includes('player.movement'))?.match(/"animation":"(\w+)"/)?.[1];
  await push(layla, 'left', 1);
  await expect.poll(gait).toBe('walk');
  // The stick is still pushed, so `idle` can come only from the headset's menu taking over and not
  // from letting go.
  await layla.evaluate(() => headset.updateVisibilityState('visible-blurred'));
  await expect.poll(gait).toBe('idle');
});
