/*
 * Drives real browser pages through a shared virtual office and checks who hears and sees whom as
 * they move, mute, change devices or lose the network. The helpers put a person in the office,
 * walk them to a spot and only then switch on voice, so a test starts from known distances. Steps
 * act through the `media` object inside the page, while positions are confirmed on the service's
 * side through `stage`. Because sound and connections settle with a delay, most expectations poll,
 * and a step usually waits for the previous one's effect.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { issueVoiceGrant } from '#service/areas/voice/voice-rooms.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { issueTicket } from '#service/live/connection-tickets.ts';
import { GUEST } from '#service/live/testing/live-office.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import type { Entry } from '#tests/pages/media/walker.ts';
import { installDesktop } from '#tests/support/desktop/desktop.ts';
import {
  arrivingAt,
  expectNoSoundLeaves,
  expectNothingLeft,
  expectSound,
  inPage,
  signInOn,
} from './probes.ts';
import { stage } from './stage.ts';

type Spot = [x: number, z: number];

/**
 * Account ids, because `hearing`, `speaking` and a video's `actorId` identify people by them.
 */
const OWNER = samplePerson('owner').accountId;
const EMPLOYEE = samplePerson('employee').accountId;
/**
 * From HERE, BESIDE is 0.8 away and in earshot at full volume; FAR is 6 away and out of earshot.
 */
const HERE: Spot = [3, -3];
const BESIDE: Spot = [2.2, -3];
const FAR: Spot = [-3, -3];

const voiceOf = (page: Page) => inPage(page, () => media.voice());
/**
 * The function runs in the browser and cannot see this scope, so the flag travels as an argument.
 */
const setMuted = (page: Page, on: boolean) =>
  page.evaluate((muted) => media.spatialVoice.setMuted(muted), on);

/** Each leg begins when the service has seen the one before, so none looks too fast to it. */
async function walk(page: Page, ...way: Spot[]): Promise<void> {
  for (const [x, z] of way) {
    const sessionId = await page.evaluate((spot) => media.walkTo(spot), { x, z });
    // Until the service knows the session, `find` gives undefined, which fails the match and is
    // simply polled again.
    await expect.poll(() => stage.office.find(sessionId)?.state.position).toMatchObject({ x, z });
  }
}

async function enter(page: Page, spot: Spot, visit?: Entry['visit']): Promise<Page> {
  const office = { organizationId: SAMPLE_COMPANY_ID, worldId: SAMPLE_STUDIO_ID };
  // Without a visit the key is left out altogether.
  await page.evaluate((entry) => media.enter(entry), { ...office, ...(visit && { visit }) });
  await inPage(page, () => media.live().connection).toBe('connected');
  await walk(page, spot);
  // Voice comes last, so it starts from the requested spot and not from wherever entering placed
  // the person.
  await page.evaluate(() => media.spatialVoice.enable({ publish: true }));
  return page;
}

async function enterAsGuest(spot: Spot): Promise<Page> {
  return enter(await stage.pageOf('guest'), spot, {
    ticket: issueTicket(stage.company, SAMPLE_STUDIO_ID, GUEST),
    grant: issueVoiceGrant(stage.company, SAMPLE_STUDIO_ID, GUEST),
  });
}

async function twoTalking(): Promise<[Page, Page]> {
  const owner = await enter(await stage.pageOf('owner'), HERE);
  const employee = await enter(await stage.pageOf('employee'), BESIDE);
  // Waiting for sound both ways means a later silence is a change and not a slow start.
  await Promise.all([expectSound(owner), expectSound(employee)]);
  return [owner, employee];
}

test('two who meet hear each other until a wall or distance parts them; a third gets nothing', async () => {
  const owner = await enter(await stage.pageOf('owner'), HERE);
  const third = await enterAsGuest([-5, 3]);
  const employee = await enter(await stage.pageOf('employee'), FAR);
  // Voice is enabled but stays idle, since the employee is 6 away and the guest further still.
  await voiceOf(owner).toMatchObject({ enabled: true, connection: 'idle', hearing: [] });

  await walk(employee, [0.5, -3]);
  await Promise.all([expectSound(owner), expectSound(employee)]);
  await voiceOf(owner).toMatchObject({ connection: 'connected', hearing: [EMPLOYEE] });
  // The speakers are polled in turn, so they need not be speaking at the same moment.
  for (const speaker of [OWNER, EMPLOYEE]) {
    await voiceOf(owner).toMatchObject({ speaking: { [speaker]: true } });
  }
  const volume = () => document.querySelector<HTMLAudioElement>('[data-velkari-voice]')?.volume;
  // At 2.5 apart the volume is about a quarter, within 0.05; at 0.8 it is about full.
  await inPage(owner, volume).toBeCloseTo(0.25, 1);
  await walk(employee, BESIDE);
  await inPage(owner, volume).toBeCloseTo(1, 1);

  // The two end only 1.2 apart, nearer than the 2.5 that carried sound before, so it is the wall
  // that silences them and not distance.
  await walk(owner, [3, -0.6], [3, 0.6]);
  await walk(employee, [3, -0.6]);
  for (const page of [owner, employee]) {
    await voiceOf(page).toMatchObject({ connection: 'idle', hearing: [], speaking: {} });
    await arrivingAt(page).toEqual([]);
  }
  await walk(employee, [3.4, 0.6]);
  await expectSound(owner);
  await walk(owner, [3, -0.6], HERE);
  // They are 2.4 apart on the same side again; the connection must be back before walking off can
  // show that it closes.
  await walk(employee, [3, -0.6]);
  await voiceOf(owner).toMatchObject({ hearing: [EMPLOYEE] });
  await walk(employee, FAR);
  // Being alone also releases the microphone, not just the incoming sound.
  await inPage(owner, () => [media.arrivingKinds(), media.openDevices()]).toEqual([[], []]);
  // Read once, not polled: the count must already be zero after everything above.
  expect(await third.evaluate(() => media.connectionsMade())).toBe(0);
});

test('from a muted person no sound leaves, and two muted people hold no room', async () => {
  const [owner, employee] = await twoTalking();
  // Shows that packets did flow, so their absence after muting means something.
  await inPage(owner, () => media.soundPacketsSent()).toBeGreaterThan(0);
  await setMuted(owner, true);
  await expectNoSoundLeaves(owner);
  // An exact list: the owner drops out while the employee is still marked as speaking.
  await inPage(employee, () => Object.keys(media.voice().speaking)).toEqual([EMPLOYEE]);
  await setMuted(owner, false);
  await expectSound(employee);

  await Promise.all([setMuted(owner, true), setMuted(employee, true)]);
  // `hearing` still names the neighbour although the connection is idle, so it follows who is in
  // earshot and not whether a room is open.
  await voiceOf(owner).toMatchObject({ connection: 'idle', hearing: [EMPLOYEE] });
  await setMuted(employee, false);
  await expectNoSoundLeaves(owner);
  expect(await owner.evaluate(() => media.openDevices())).toEqual([]);
});

test('a camera outlives the room, a call pauses everything, and leaving leaves nothing', async () => {
  const [owner, employee] = await twoTalking();
  const watchFirst = () =>
    media.watch((video) =>
      media.spatialVoice.attachVideo(media.voice().videos[0]?.id ?? '', video),
    );
  await owner.evaluate(() => media.spatialVoice.setCamera(true));
  await inPage(owner, watchFirst).toBe(640);
  await walk(employee, FAR);
  // The camera stays on with nobody near, and the employee receives it on return without another
  // `setCamera`.
  await voiceOf(owner).toMatchObject({ connection: 'idle', camera: true });
  await walk(employee, BESIDE);
  await voiceOf(employee).toMatchObject({
    videos: [{ actorId: OWNER, kind: 'camera', local: false }],
  });
  await inPage(employee, watchFirst).toBeGreaterThan(0);

  await owner.evaluate(() => media.spatialVoice.setPrivate(true));
  // Going private switches the camera off, and the null error tells this apart from a failure.
  await voiceOf(owner).toMatchObject({ context: 'private', camera: false, mediaError: null });
  await voiceOf(employee).toMatchObject({ hearing: [], videos: [] });
  await owner.evaluate(() => media.spatialVoice.setPrivate(false));
  await owner.evaluate(() => media.spatialVoice.setScreen(true));
  // Arrays must match in length, so the single screen entry also shows that the camera did not
  // come back after the private spell.
  await voiceOf(employee).toMatchObject({ videos: [{ kind: 'screen' }] });
  await expectSound(owner);

  for (const page of [owner, employee]) {
    await page.evaluate(() => media.leave());
    await expectNothingLeft(page);
  }
});

// The three stand in a row at x = 3, 0.5 and -2. Neighbours are 2.5 apart and hear each other; the
// two ends are 5 apart and must not.
test('in one room each gets only what their neighbours send, and a guest only voice', async () => {
  const end = await enter(await stage.pageOf('owner'), HERE);
  const middle = await enter(await stage.pageOf('employee'), [0.5, -3]);
  const guest = await enterAsGuest([-2, -3]);
  for (const page of [guest, middle]) await page.evaluate(() => media.spatialVoice.setCamera(true));
  await voiceOf(guest).toMatchObject({ camera: false, mediaError: 'camera_not_allowed' });
  // Two voices and no picture: the end never turned a camera on and the guest's was refused.
  await arrivingAt(middle).toEqual(['audio', 'audio']);
  await arrivingAt(end).toEqual(['audio', 'video']);
  await expectSound(guest);
  // The middle's camera is on and reaches the other end, yet the guest receives only the voice.
  await arrivingAt(guest).toEqual(['audio']);
  await voiceOf(guest).toMatchObject({ hearing: [EMPLOYEE], videos: [] });

  await end.evaluate(() => media.leave());
  await arrivingAt(middle).toEqual(['audio']);
  await expectSound(middle);
});

test('the microphone follows the choice, survives an unplugging, and says when none is left', async () => {
  const [owner, employee] = await twoTalking();
  // The exact list shows the former microphone was closed, and the employee's side proves that
  // sound still flows from the new one.
  const expectTalkingInto = async (label: string) => {
    await inPage(owner, () => media.openDevices()).toEqual([label]);
    await expectSound(employee);
  };
  await owner.evaluate(async () =>
    media.preferences().setDevice('audioinput', await media.deviceId('Fake Audio Input 2')),
  );
  await expectTalkingInto('Fake Audio Input 2');
  await owner.evaluate(() => media.unplug(/Input 2/));
  await expectTalkingInto('Fake Default Audio Input');
  // Null plugs everything back in. The earlier choice returns without being set again, so the
  // fallback did not overwrite it.
  await owner.evaluate(() => media.unplug(null));
  await expectTalkingInto('Fake Audio Input 2');

  // The pattern matches both microphone labels, leaving no fallback. The owner is muted but stays
  // connected and can still listen.
  await owner.evaluate(() => media.unplug(/Audio Input/));
  await voiceOf(owner).toMatchObject({
    muted: true,
    error: 'mic_missing',
    connection: 'connected',
  });
  await owner.evaluate(() => media.unplug(null));
  // Losing the last microphone muted the owner, so here, unlike after the fallback, an explicit
  // unmute is needed.
  await setMuted(owner, false);
  await expectTalkingInto('Fake Audio Input 2');
  await voiceOf(owner).toMatchObject({ muted: false, error: null });
});

test('a refused microphone leaves one listening, and works once it is allowed', async () => {
  const owner = await enter(await stage.pageOf('owner'), HERE);
  const wary = await enter(await stage.pageOf('employee', { mayCapture: false }), BESIDE);
  // The owner's voice arrives although this page may not capture any sound itself.
  await expectSound(wary);
  await voiceOf(wary).toMatchObject({ muted: true, error: 'mic_denied', connection: 'connected' });
  await wary.context().grantPermissions(['microphone']);
  // Granting permission comes first; unmuting then opens the microphone and clears the error.
  await setMuted(wary, false);
  await expectSound(owner);
  await voiceOf(wary).toMatchObject({ muted: false, error: null });
});

test('voice stops with the network and comes back with it', async () => {
  const [owner, employee] = await twoTalking();
  stage.cutNetwork();
  // `enabled` survives the cut, which is why sound returns below without another call to `enable`.
  await voiceOf(owner).toMatchObject({ enabled: true, connection: 'idle', hearing: [] });
  await arrivingAt(owner).toEqual([]);
  stage.mendNetwork();
  await Promise.all([expectSound(owner), expectSound(employee)]);
});

test('the desktop application talks from its own origin, and hangs up before it quits', async () => {
  const employee = await enter(await stage.pageOf('employee'), BESIDE);
  const { page } = await (await installDesktop(stage.app, { has3d: false })).start();
  // Confirms the page is not served from the application's own origin, so the talk that follows
  // really crosses origins.
  expect(page.url()).not.toContain(stage.app.origin);
  await signInOn(page, 'owner');
  await enter(page, HERE);
  await Promise.all([expectSound(page), expectSound(employee)]);
  await page.evaluate(() => media.closeMeetingMedia());
  // The page is still open and has not left the office, so the employee's list empties because of
  // the hang-up alone.
  await voiceOf(employee).toMatchObject({ hearing: [] });
});
