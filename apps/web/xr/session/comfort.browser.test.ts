/*
 * Plays a wearer in a running test office through an emulated headset, to check that pauses,
 * teleports, walls and doors neither move nor blind them wrongly. Each test calls enter() for an
 * office and headset, then changes the device and reads the player's position, the darkness of the
 * view or the session's phase. Effects that need time are polled or given a number of frames.
 */
import { expect, test } from 'vitest';
import { startTestEngine } from '#world/engine/testing/test-engine.ts';
import { xrStore } from '#world/state/xr-store.ts';
import { wearHeadset } from './testing/wear-headset.ts';

/** The wearer stands at the entrance of the test office and looks north, at the meeting room. */
async function enter() {
  const office = await startTestEngine();
  const headset = await wearHeadset(office);
  const { experience, change } = headset;
  await headset.enter();
  await headset.seesOffice();
  return {
    ...headset,
    office,
    player: office.inside.player() ?? expect.unreachable(),
    darkness: () => experience.inspect()?.darkness,
    push: (hand: 'left' | 'right', x: number, y: number) =>
      change(({ controllers }) => controllers[hand]?.updateAxes('thumbstick', x, y)),
    // Waits until the store has followed the device, so that a test does not act in the old phase.
    // Blurred counts as paused.
    async see(state: 'visible' | 'visible-blurred') {
      await change((device) => device.updateVisibilityState(state));
      const phase = state === 'visible' ? 'active' : 'paused';
      await expect.poll(() => xrStore.getState().phase).toBe(phase);
    },
  };
}

test('a pause ends every movement', async () => {
  const { experience, office, player, change, push, see } = await enter();
  const gait = () => experience.networkMovement()?.animation;
  await push('left', 0, 1);
  await expect.poll(gait).toBe('walk');
  await see('visible-blurred');
  // Read without polling and with the stick still pushed: the pause itself has to stop the walk.
  expect(gait()).toBe('idle');
  await push('left', 0, 0);
  const { z } = player.position;
  await see('visible');
  await office.frames(5);
  expect(player.position.z).toBeCloseTo(z);

  player.teleport({ x: 1.5, y: 0, z: -3.5 }, 'ground');
  // Pitches the right controller about 45 degrees down, so that its ray meets the floor ahead.
  await change(({ controllers }) => controllers.right?.quaternion.set(-0.38, 0, 0, 0.92));
  await push('right', 0, -1);
  expect(experience.inspect()?.teleport).toMatchObject({ ok: true });
  await see('visible-blurred');
  // Letting the stick go during the pause must not carry out the teleport that was aimed before
  // it; z stays at -3.5 below.
  await push('right', 0, 0);
  await see('visible');
  await office.frames(10);
  expect(player.position.z).toBeCloseTo(-3.5);
});

test('who puts the headset on again elsewhere in the room stands where they were, and sees', async () => {
  const { experience, player, change, see, darkness } = await enter();
  // A copy, so that later movement of the player cannot change the value compared with.
  const start = { ...player.position };
  const isBack = () => {
    const { x, z } = experience.head?.position ?? expect.unreachable();
    // One decimal allows 5 cm of difference. Height is left out, since only the place on the floor
    // has to be restored.
    expect({ x, z }).toEqual({ x: expect.closeTo(start.x, 1), z: expect.closeTo(start.z, 1) });
    expect(darkness()).toBe(0);
  };
  await see('visible-blurred');
  await change(({ position }) => position.set(1.5, 1.6, -2.5));
  await see('visible');
  await change(() => {});
  isBack();

  // Behind the wall on their own feet, they come back by a press of the right stick.
  await change(({ position }) => position.set(1.5, 1.6, -6));
  expect(darkness()).toBe(1);
  await change(({ controllers }) => controllers.right?.updateButtonValue('thumbstick', 1));
  await change(() => {});
  expect(darkness()).toBe(0);
});

test('who leans on a closed door is put back twice, and walks on after letting go', async () => {
  const { office, player, push } = await enter();
  const back = { x: 1.5, y: 0, z: -1.5 };
  // Waits until the player has walked past z -1.6, then teleports them back to -1.5. If walking is
  // blocked, the poll times out and the test fails.
  const putBack = async () => {
    await expect.poll(() => player.position.z).toBeLessThan(-1.6);
    player.teleport(back, 'ground');
  };
  await push('left', 0, 1);
  await putBack();
  await putBack();
  // The stick is still held forward here. After the second return it must no longer move the
  // player, even over 20 frames.
  await office.frames(20);
  expect(player.position.z).toBeCloseTo(back.z);
  // Letting go and pushing again has to bring walking back, which the third putBack proves.
  await push('left', 0, 0);
  await push('left', 0, 1);
  await putBack();
});

test('walls darken the view, but not the chair that one leans over, sits on and leaves', async () => {
  const { experience, office, player, change, darkness } = await enter();
  player.teleport({ x: -1.8, y: 0, z: -0.45 }, 'ground');
  await office.frames(30);
  expect(darkness()).toBe(0);
  await change(({ position }) => position.set(0, 1.6, -0.7));
  expect(player.position.z).toBeLessThan(-0.3);
  expect(darkness()).toBe(0);
  await change(({ controllers }) => controllers.right?.updateButtonValue('a-button', 1));
  expect(player.seated).toBe(true);
  await office.frames(30);
  expect(darkness()).toBe(0);
  // Called while seated: walking off also has to end the sitting, as the check below confirms.
  expect(experience.panelContext?.actions.walkTo({ x: 1.5, y: 0, z: -3 }, 'ground')).toBe(true);
  await expect.poll(() => player.position.z).toBeLessThan(-2);
  expect(player.seated).toBe(false);

  player.teleport({ x: 1.5, y: 0, z: -0.45 }, 'ground');
  await office.frames(30);
  await change(({ position }) => position.set(0, 1.6, -1.4));
  // The counterpart to the zeros above: leaning into a wall does darken the view fully, so those
  // zeros do not come from a fade that never works.
  expect(darkness()).toBe(1);
});
