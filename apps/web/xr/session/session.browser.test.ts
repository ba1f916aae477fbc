/*
 * Drives the whole XR session with an emulated headset on a test engine: the tests move sticks,
 * controllers and head, then read the figure's position, the store's phase and the scene. Input
 * takes effect some frames later, so they wait through `change()`, `frames()` or `expect.poll`.
 * Entering leads first into the lobby, which is why `seesOffice()` comes before checks that need
 * the office.
 */
import { expect, test, vi } from 'vitest';
import { createTestOffice } from '#rules/office/test-office.ts';
import { mountTestEngine, startTestEngine } from '#world/engine/testing/test-engine.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { wearHeadset } from './testing/wear-headset.ts';

const phase = () => xrStore.getState().phase;

test('walking, turning and jumping, but never through a wall', async () => {
  const office = await startTestEngine();
  const { frames, inside } = office;
  const headset = await wearHeadset(office);
  const { experience, change } = headset;
  const player = inside.player() ?? expect.unreachable();
  // Three frames pass after the change, so a push followed by one back to zero counts as held and
  // then let go.
  const push = (hand: 'left' | 'right', x: number, y: number) =>
    change(({ controllers }) => controllers[hand]?.updateAxes('thumbstick', x, y));
  await headset.enter();
  await headset.seesOffice();
  expect(experience.head).toEqual({
    position: { x: 1.5, y: expect.closeTo(1.6), z: -1.5 },
    forward: { x: expect.closeTo(0), y: 0, z: expect.closeTo(1) },
  });

  // Ahead is the meeting room's glass front, with its door to the right.
  await push('left', 0, -1);
  // The walk starts at z = -1.5. The stick stays forward for 40 more frames, yet z remains below
  // 0, so it is the wall that stops the figure and not the end of the push.
  await expect.poll(() => player.position.z).toBeGreaterThan(-0.5);
  await frames(40);
  expect(player.position.z).toBeLessThan(0);
  await push('left', 0, 0);

  xrStore.getState().setComfort({ turnMode: 'snap', snapAngle: 45 });
  const before = experience.head?.position;
  await push('right', 1, 0);
  // Held for several frames, the stick turns the view once: 45 degrees from straight ahead gives a
  // sine and cosine of √½.
  await frames(5);
  expect(experience.head).toEqual({
    position: { x: expect.closeTo(before?.x ?? 0), y: expect.closeTo(1.6), z: expect.any(Number) },
    forward: { x: expect.closeTo(Math.SQRT1_2), y: 0, z: expect.closeTo(Math.SQRT1_2) },
  });
  await push('right', 0, 0);
  // Three more turns of 45 degrees make 180 with the first. The stick returns to the middle
  // between them because holding it does not turn again.
  for (let turn = 0; turn < 3; turn++) {
    await push('right', 1, 0);
    await push('right', 0, 0);
  }

  // Now the wearer looks back to the south, and points at the floor there.
  const start = { ...player.position };
  // The sine of half the angle is about 0.38, so this tips the controller some 45 degrees
  // downwards.
  await change(({ controllers }) => controllers.right?.quaternion.set(-0.38, 0, 0, 0.92));
  // Pushing forward aims, and letting go jumps.
  await push('right', 0, -1);
  await push('right', 0, 0);
  await expect.poll(() => player.position.z).toBeLessThan(start.z - 0.5);
  expect(experience.networkMovement()?.animation).toBe('run');

  // Lost in the middle of aiming, a controller makes nobody jump.
  const { x, z } = player.position;
  await push('right', 0, -1);
  await change(({ controllers }) => {
    if (controllers.right) controllers.right.connected = false;
  });
  await frames(5);
  expect(player.position).toMatchObject({ x: expect.closeTo(x), z: expect.closeTo(z) });

  // Real steps lead out of the office, but the figure stays inside.
  await change(({ position }) => position.set(0, 1.6, -20));
  expect(player.position.z).toBeGreaterThan(-5);
});

test('in and out again: by the wearer, by the headset, with nothing left behind', async () => {
  const office = await startTestEngine();
  const { inside, frames, canvas } = office;
  const headset = await wearHeadset(office);
  const scene = inside.scene();
  const { width } = canvas;
  const inventory = () =>
    [scene.meshes, scene.materials, scene.textures, scene.transformNodes].map((all) => all.length);

  await headset.enter();
  expect(await headset.experience.enter()).toBe(false);
  await headset.seesOffice();
  headset.device.updateVisibilityState('visible-blurred');
  await expect.poll(phase).toBe('paused');
  headset.device.updateVisibilityState('visible');
  await expect.poll(phase).toBe('active');
  headset.experience.exit('/mail');
  await expect.poll(phase).toBe('idle');
  await frames(3);
  // Counted after the first visit and not before it: what one visit leaves for good is allowed,
  // what piles up with a further visit is not.
  const afterFirst = inventory();
  expect(scene.activeCamera).toBe(inside.desktopCamera());
  expect(canvas.width).toBe(width);

  await headset.enter();
  await headset.seesOffice();
  // Again on the floor, and where they were.
  expect(headset.experience.head?.position).toEqual({ x: 1.5, y: expect.closeTo(1.6), z: -1.5 });
  // Ended from the headset's side, so `onEnded` gets no path, unlike with `exit('/mail')` above.
  await headset.device.activeSession?.end();
  await expect.poll(phase).toBe('idle');
  await frames(3);
  expect(headset.onEnded.mock.calls).toEqual([['/mail'], [undefined]]);
  expect(inventory()).toEqual(afterFirst);
  expect(scene.meshes.filter(({ name }) => name.startsWith('xr:'))).toEqual([]);

  await headset.enter();
  inside.engine.onContextLostObservable.notifyObservers(inside.engine);
  await expect.poll(phase).toBe('idle');
  expect(xrStore.getState().failure).toBe('context_lost');
});

test('the lobby waits for an office that opens only later', async () => {
  const office = mountTestEngine();
  const headset = await wearHeadset(office);
  const scene = office.inside.scene();
  await headset.enter();
  await office.frames(2);
  expect(scene.getMeshByName('xr:lobby-dome')?.isEnabled()).toBe(true);
  expect(headset.experience.networkMovement()).toBeNull();
  headset.experience.panelContext?.actions.openPanel('menu');
  // The y of the up vector is the cosine of the lean: 1 when upright, about 0.84 at the 33 degrees
  // of the menu's placement.
  const lean = () => headset.experience.uiHost?.mesh('menu')?.up.y;
  const leanInLobby = lean() ?? expect.unreachable();
  await office.engine.start(createTestOffice({ worldId: crypto.randomUUID() }));
  expect(worldUiStore.getState()).toMatchObject({ error: null, loading: 100 });
  await headset.seesOffice();
  expect(headset.experience.head?.position).toMatchObject({ x: 1.5, z: -1.5 });
  expect(leanInLobby).toBeLessThan(0.9);
  expect(lean()).toBeCloseTo(leanInLobby);
  expect(scene.activeCamera?.name).toBe('webxr');
});

test('a refusal is told and can be tried again; the page closes in the middle of VR', async () => {
  const office = await startTestEngine();
  const headset = await wearHeadset(office);
  const system = navigator.xr ?? expect.unreachable();
  const request = vi.spyOn(system, 'requestSession');
  // Holds for one call; later ones reach the real method through the spy.
  request.mockRejectedValueOnce(new DOMException('No', 'NotAllowedError'));
  expect(await headset.experience.enter()).toBe(false);
  expect(xrStore.getState()).toMatchObject({ phase: 'failed', failure: 'not_allowed' });

  // The platform agrees, but then knows no place to stand in.
  request.mockImplementationOnce(async (...wanted) => {
    // This calls the spy again, but the one-time replacement is already used up, so the real
    // method answers.
    const session = await system.requestSession(...wanted);
    vi.spyOn(session, 'requestReferenceSpace').mockRejectedValue(new Error('No space'));
    return session;
  });
  expect(await headset.experience.enter()).toBe(false);
  expect(phase()).toBe('failed');
  // The session was granted before the failure, so it has to be ended as well.
  await expect.poll(() => headset.device.activeSession).toBeUndefined();

  await headset.enter();
  await headset.seesOffice();
  // The engine goes, not the experience: the session must end with it, without sending the page
  // anywhere through `onEnded`.
  office.engine.dispose();
  await expect.poll(() => headset.device.activeSession).toBeUndefined();
  expect(headset.onEnded).not.toHaveBeenCalled();
  // Or the next page's way into VR would stay closed.
  expect(phase()).toBe('idle');
});
