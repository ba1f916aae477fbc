/*
 * Puts one or two browser pages into a meeting and judges what a person does by what the panels
 * show and what reaches the other page as sound or picture. The owner's client plans each meeting
 * over HTTP; the pages join with the service's answer and are then driven through the meeting
 * media inside them. Checks of a panel poll, because a change takes time to reach the other page.
 * The stage clears the shared pages after each test.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';
import { expectNoSoundLeaves, expectNothingLeft, expectSound, inPage } from './probes.ts';
import { stage } from './stage.ts';

const HOST = samplePerson('owner');

/**
 * Gives a polling expectation and not the panel itself, so nothing is checked until a matcher on
 * it is awaited.
 */
const panelOf = (page: Page) => inPage(page, () => media.panel());
const toggle = (page: Page, kind: 'microphone' | 'camera' | 'screen') =>
  page.evaluate((source) => media.meetingMedia.toggle(source), kind);

/**
 * There is no waiting room, so a second person gets in without being admitted. Joining is asked
 * for inside the page, ending by the host's client.
 */
async function planMeeting() {
  const host = await signInTo(stage.app.service, 'owner');
  const meetings = `${COMPANY}/communications/meetings`;
  const { id } = await host.post<{ id: string }>(meetings, { title: 'Plan', waitingRoom: false });
  return {
    end: () => host.post(`${meetings}/${id}/action`, { action: 'end' }),
    async join(page: Page): Promise<Page> {
      await page.evaluate(
        async ({ company, path }) =>
          media.meetingMedia.connect(await media.communicationsRequest(company, path, {})),
        { company: SAMPLE_COMPANY_ID, path: `meetings/${id}/join` },
      );
      return page;
    },
  };
}

/**
 * Returns once sound has arrived in both directions, so a later silence is the doing of the test.
 */
async function twoInAMeeting() {
  const meeting = await planMeeting();
  const host = await meeting.join(await stage.pageOf('owner'));
  const other = await meeting.join(await stage.pageOf('employee'));
  await Promise.all([toggle(host, 'microphone'), toggle(other, 'microphone')]);
  await Promise.all([expectSound(host), expectSound(other)]);
  return { meeting, host, other };
}

test('people talk, show, share and react, until the service closes the room', async () => {
  const { meeting, host, other } = await twoInAMeeting();
  // The page's own person comes first in `peers`, so the second entry is the host. The array must
  // also match in length: nobody else is there.
  const seesHost = (state: object) =>
    panelOf(other).toMatchObject({ peers: [{ local: true }, state] });
  await panelOf(other).toMatchObject({ connection: 'connected', meeting: { title: 'Plan' } });
  await seesHost({ name: HOST.name, microphone: true, camera: false, speaking: true });
  expect(
    await other
      .locator(`audio[data-velkari-audio][data-velkari-identity="${HOST.accountId}"]`)
      .count(),
  ).toBe(1);

  for (const kind of ['camera', 'screen'] as const) {
    const watch = () =>
      other.evaluate(
        ({ id, source }) => media.watch((video) => media.meetingMedia.attach(id, source, video)),
        { id: HOST.accountId, source: kind },
      );
    await toggle(host, kind);
    await seesHost({ [kind]: true });
    await expect.poll(watch).toBeGreaterThan(0);
    await toggle(host, kind);
    await seesHost({ [kind]: false });
  }
  // The stopped camera and screen must be gone from what arrives, and not just from the panel.
  await inPage(other, () => media.arrivingKinds()).toEqual(['audio']);

  await toggle(host, 'microphone');
  await seesHost({ microphone: false, speaking: false });
  // This needs the other microphone to be on still: the host's hearing of it measures the time.
  await expectNoSoundLeaves(host);
  await host.evaluate(() => media.meetingMedia.reaction('🎉'));
  await inPage(other, () => media.reactionsShown).toMatchObject([
    { identity: HOST.accountId, emoji: '🎉' },
  ]);

  // The room closes while a camera and a microphone are live, so there is something to let go of.
  await toggle(other, 'camera');
  await meeting.end();
  for (const page of [host, other]) {
    await panelOf(page).toMatchObject({ connection: 'idle', peers: [], grants: null, error: null });
    await expectNothingLeft(page);
  }
});

test('devices are changed and unplugged while talking', async () => {
  const { host, other } = await twoInAMeeting();
  await host.evaluate(async () =>
    media.meetingMedia.selectDevice('audioinput', await media.deviceId('Fake Audio Input 1')),
  );
  // One entry: the device used before must have been closed.
  await inPage(host, () => media.openDevices()).toEqual(['Fake Audio Input 1']);
  await expectSound(other);
  await host.evaluate(() => media.unplug(/Input 1/));
  await inPage(host, () => media.openDevices()).toEqual(['Fake Default Audio Input']);
  await expectSound(other);

  await toggle(host, 'camera');
  await panelOf(other).toMatchObject({ peers: [{}, { camera: true }] });
  // This takes the camera and leaves the microphone, which has to stay on while the error shows.
  await host.evaluate(() => media.unplug(/fake_device/));
  await panelOf(host).toMatchObject({
    error: 'No matching device was found. Connect a microphone or camera.',
    peers: [{ microphone: true, camera: false }, {}],
  });
  await panelOf(other).toMatchObject({ peers: [{}, { camera: false }] });
});

test('a refused camera is said so, and works once it is allowed', async () => {
  const meeting = await planMeeting();
  const wary = await meeting.join(await stage.pageOf('employee', { mayCapture: false }));
  await toggle(wary, 'camera');
  await panelOf(wary).toMatchObject({
    connection: 'connected',
    busy: false,
    error: expect.stringContaining('permission was denied'),
    peers: [{ camera: false }],
  });
  // Permission alone retries nothing; the second toggle does, and clears the error.
  await wary.context().grantPermissions(['camera']);
  await toggle(wary, 'camera');
  await panelOf(wary).toMatchObject({ error: null, peers: [{ camera: true }] });
});

test('a meeting goes on when the network comes back, and can be left while it is away', async () => {
  const { host, other } = await twoInAMeeting();
  // New sockets are refused too, so the page stays at reconnecting until the network is mended.
  stage.cutNetwork();
  await panelOf(host).toMatchObject({ connection: 'reconnecting' });
  stage.mendNetwork();
  await panelOf(host).toMatchObject({ connection: 'connected', peers: [{ microphone: true }, {}] });
  await Promise.all([expectSound(host), expectSound(other)]);

  stage.cutNetwork();
  await panelOf(host).toMatchObject({ connection: 'reconnecting' });
  // No socket is left to say goodbye on, yet the page must let go of everything.
  await host.evaluate(() => media.meetingMedia.disconnect());
  await expectNothingLeft(host);
});
